#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/event.h"
#include "engine/text/time_span.h"
#include "engine/type/type.h"
#include "framework/kernel/handle.h"
#include "framework/time/monotonic_time.h"

// Timers know when they expire, but do not watch the clock: whoever schedules them starts them
// through BaseTimer::Manipulator and tells them when their expiry time has passed.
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

// The answer to an expiry. A restarting timer has a new expiry time to wait for.
enum class TimerState { Updating = 0, Restarting = 1, Finished = 2 };

class BaseTimer : public ITimer {
 public:
  ENGINE_BASES(BaseTimer);

  // What only a scheduler does.
  struct Manipulator {
    static void StartTimer(BaseTimer& timer) { timer.Start(); }
    static TimerState HandleTimerExpiry(BaseTimer& timer) { return timer.HandleExpiry(); }
  };

  engine::TimeSpan GetDuration() const override { return duration_; }
  MonotonicTime GetExpiryTime() const override { return expiryTime_; }
  engine::TimeSpan GetTimeRemaining() const override;
  // The part of the duration that has passed; above 1 after the expiry.
  float GetNormalizedTime() const;

  virtual std::string ToString() const;

 protected:
  explicit BaseTimer(engine::TimeSpan duration) : duration_(duration) {}

  virtual void Start();
  virtual TimerState HandleExpiry() = 0;
  virtual void SetExpiryTime(MonotonicTime expiryTime) { expiryTime_ = expiryTime; }

  // The next period follows on the scheduled expiry, so that lateness does not add up.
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

  // Either may be empty.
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

// TTimer is the class that derives from this one.
template <typename TTimer, typename TCallbacks = TimerCallbacks<TTimer>>
class CallbackTimer : public BaseTimer {
 public:
  ENGINE_BASES(CallbackTimer, BaseTimer);

  using Callbacks = TCallbacks;

  Callbacks& GetCallbacks() { return callbacks_; }

  // Tells the callbacks; the scheduler has to drop the timer by itself.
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

  // After the last expiry.
  engine::Event<FiniteRepeatTimer&>& OnComplete() { return onComplete_; }

 private:
  friend class FiniteRepeatTimer;

  engine::EventSource<FiniteRepeatTimer&> onComplete_;
};

// Expires once and then as often again as it has repeats.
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

// Runs on the game's time, which stands still while the game is paused. It counts from its
// creation, started or not.
class UpdateDependentTimer final : public CallbackTimer<UpdateDependentTimer> {
 public:
  ENGINE_BASES(UpdateDependentTimer, CallbackTimer<UpdateDependentTimer>);

  UpdateDependentTimer(engine::TimeSpan duration, Callbacks callbacks);

  engine::TimeSpan GetTimeRemaining() const override;
  // Where the steady clock will be if the game goes on at its normal speed.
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
