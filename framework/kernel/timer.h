#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/event.h"
#include "engine/text/time_span.h"
#include "engine/type/type.h"
#include "framework/kernel/handle.h"
#include "framework/time/monotonic_time.h"

// Timers know when they expire, but don't check the time themselves. A scheduler must start them
// through BaseTimer::Manipulator, and call HandleTimerExpiry when their expiry time has passed.
// This project has no scheduler, so only tests use timers.
namespace Brumbold::Timing {

class ITimer : public IHandle {
 public:
  virtual MonotonicTime GetExpiryTime() const = 0;
  virtual engine::TimeSpan GetDuration() const = 0;
  // Negative once the timer has expired.
  virtual engine::TimeSpan GetTimeRemaining() const = 0;
};

template <typename TTimer>
class ITimerCallbacks {
 public:
  virtual ~ITimerCallbacks() = default;

  virtual engine::Event<TTimer&>& OnExpiry() = 0;
  virtual engine::Event<TTimer&>& OnCancel() = 0;
};

namespace Timer {

// What a timer does after it has expired: restart with a new expiry time, or finish. No timer uses
// Updating.
enum class TimerState { Updating = 0, Restarting = 1, Finished = 2 };

class BaseTimer : public ITimer {
 public:
  ENGINE_BASES(BaseTimer);

  // For schedulers only.
  struct Manipulator {
    static void StartTimer(BaseTimer& timer) { timer.Start(); }
    static TimerState HandleTimerExpiry(BaseTimer& timer) { return timer.HandleExpiry(); }
  };

  engine::TimeSpan GetDuration() const override { return duration_; }
  MonotonicTime GetExpiryTime() const override { return expiryTime_; }
  engine::TimeSpan GetTimeRemaining() const override;
  // The elapsed time divided by the duration. Greater than 1 after the expiry.
  float GetNormalizedTime() const;

  virtual std::string ToString() const;

 protected:
  explicit BaseTimer(engine::TimeSpan duration) : duration_(duration) {}

  virtual void Start();
  virtual TimerState HandleExpiry() = 0;
  virtual void SetExpiryTime(MonotonicTime expiryTime) { expiryTime_ = expiryTime; }

  // Starts the next period at the scheduled expiry time instead of now, so that delays don't add
  // up.
  void StartNextPeriod();

 private:
  MonotonicTime startTime_ = MonotonicTime::Now();
  MonotonicTime expiryTime_ = startTime_;
  engine::TimeSpan duration_;
};

template <typename TTimer>
class TimerCallbacks : public ITimerCallbacks<TTimer> {
 public:
  using Callback = std::function<void(TTimer&)>;

  // Either callback may be empty.
  explicit TimerCallbacks(Callback onExpiry = nullptr, Callback onCancel = nullptr) {
    AddTo(onExpiry_, std::move(onExpiry));
    AddTo(onCancel_, std::move(onCancel));
  }

  engine::Event<TTimer&>& OnExpiry() override { return onExpiry_; }
  engine::Event<TTimer&>& OnCancel() override { return onCancel_; }

 protected:
  static void AddTo(engine::Event<TTimer&>& event, Callback callback) {
    if (callback) {
      event.Add(std::move(callback));
    }
  }

 private:
  template <typename, typename>
  friend class CallbackTimer;

  engine::EventSource<TTimer&> onExpiry_;
  engine::EventSource<TTimer&> onCancel_;
};

// Base of the timers that have callbacks. TTimer is the derived class, which the callbacks receive.
template <typename TTimer, typename TCallbacks = TimerCallbacks<TTimer>>
class CallbackTimer : public BaseTimer {
 public:
  ENGINE_BASES(CallbackTimer, BaseTimer);

  using Callbacks = TCallbacks;

  Callbacks& GetCallbacks() { return callbacks_; }

  // Calls the cancel callbacks, but doesn't remove the timer from its scheduler.
  bool Cancel() override {
    callbacks_.onCancel_.Raise(Self());
    return true;
  }

 protected:
  CallbackTimer(engine::TimeSpan duration, Callbacks callbacks)
      : BaseTimer(duration), callbacks_(std::move(callbacks)) {}

  TimerState HandleExpiry() override {
    callbacks_.onExpiry_.Raise(Self());
    return TimerState::Finished;
  }

 private:
  TTimer& Self() { return static_cast<TTimer&>(*this); }

  Callbacks callbacks_;
};

class OneShotTimer final : public CallbackTimer<OneShotTimer> {
 public:
  ENGINE_BASES(OneShotTimer, CallbackTimer<OneShotTimer>);

  OneShotTimer(engine::TimeSpan duration, Callbacks callbacks)
      : CallbackTimer(duration, std::move(callbacks)) {}
};

class InfiniteRepeatTimer final : public CallbackTimer<InfiniteRepeatTimer> {
 public:
  ENGINE_BASES(InfiniteRepeatTimer, CallbackTimer<InfiniteRepeatTimer>);

  InfiniteRepeatTimer(engine::TimeSpan duration, Callbacks callbacks)
      : CallbackTimer(duration, std::move(callbacks)) {}

 protected:
  TimerState HandleExpiry() override;
};

class FiniteRepeatTimer;

class FiniteRepeatTimerCallbacks final : public TimerCallbacks<FiniteRepeatTimer> {
 public:
  explicit FiniteRepeatTimerCallbacks(Callback onExpiry = nullptr, Callback onComplete = nullptr,
                                      Callback onCancel = nullptr)
      : TimerCallbacks(std::move(onExpiry), std::move(onCancel)) {
    AddTo(onComplete_, std::move(onComplete));
  }

  // Raised when the timer has expired for the last time.
  engine::Event<FiniteRepeatTimer&>& OnComplete() { return onComplete_; }

 private:
  friend class FiniteRepeatTimer;

  engine::EventSource<FiniteRepeatTimer&> onComplete_;
};

// Expires once, and then again for the given number of repeats.
class FiniteRepeatTimer final
    : public CallbackTimer<FiniteRepeatTimer, FiniteRepeatTimerCallbacks> {
 public:
  ENGINE_BASES(FiniteRepeatTimer, CallbackTimer<FiniteRepeatTimer, FiniteRepeatTimerCallbacks>);

  FiniteRepeatTimer(engine::TimeSpan duration, int numRepeats, Callbacks callbacks)
      : CallbackTimer(duration, std::move(callbacks)),
        numRepeats_(numRepeats),
        repeatsRemaining_(numRepeats) {}

  int GetNumRepeats() const { return numRepeats_; }
  int GetRepeatsRemaining() const { return repeatsRemaining_; }

 protected:
  TimerState HandleExpiry() override;

 private:
  int numRepeats_;
  int repeatsRemaining_;
};

// A timer that measures game time, which stops while the game is paused. It starts when it is
// created, not when Manipulator::StartTimer is called.
class UpdateDependentTimer final : public CallbackTimer<UpdateDependentTimer> {
 public:
  ENGINE_BASES(UpdateDependentTimer, CallbackTimer<UpdateDependentTimer>);

  UpdateDependentTimer(engine::TimeSpan duration, Callbacks callbacks);

  engine::TimeSpan GetTimeRemaining() const override;
  // Assumes that the game continues at normal speed.
  MonotonicTime GetExpiryTime() const override;

  bool IsPaused() const { return isPaused_; }
  void PauseTimer(bool pause);

 private:
  double timeStarted_;
  bool isPaused_ = false;
  engine::TimeSpan timeRemainingOnPause_;
  double timeOnPause_ = 0;
  double totalTimePaused_ = 0;
};

}  // namespace Timer

}  // namespace Brumbold::Timing
