#pragma once

#include <cstddef>
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/event.h"
#include "engine/text/time_span.h"
#include "framework/kernel/debug_logging.h"
#include "framework/kernel/state.h"
#include "framework/time/monotonic_time.h"

namespace Brumbold::StateManagement {

// The log categories of a state machine's owner. Can be created from the owner itself, from one
// name or from several.
class OwnerLogCategories {
 public:
  OwnerLogCategories(const IDebugLogType& owner) : names_{DebugLogging::GetLogCategory(owner)} {}
  OwnerLogCategories(std::string name) : names_{std::move(name)} {}
  OwnerLogCategories(const char* name) : names_{name} {}
  OwnerLogCategories(std::vector<std::string> names) : names_(std::move(names)) {}

  const std::vector<std::string>& GetNames() const { return names_; }

 private:
  std::vector<std::string> names_;
};

// Base of the state machines. The owner calls Update once per frame, and Dispose at the end.
template <typename TState>
class BaseStateMachine {
 public:
  // Called with the previous and the new state.
  using StateChanged = std::function<void(const TState&, const TState&)>;

  virtual ~BaseStateMachine() = default;
  BaseStateMachine(const BaseStateMachine&) = delete;
  BaseStateMachine& operator=(const BaseStateMachine&) = delete;

  // The next call of Update changes to `newState`. If several states were requested, Update enters
  // and leaves each of them in turn, and stays in the last one.
  virtual void RequestState(TState newState) { pendingStates_.push_back(std::move(newState)); }
  virtual const TState& Update() = 0;
  // The owner calls this while it draws its immediate-mode GUI.
  virtual void RenderGui() = 0;

  // Log a message under the owner's categories. This build writes nothing.
  static void DebugLog(const OwnerLogCategories& /*owner*/, std::string_view /*message*/) {}
  static void DebugLogWarning(const OwnerLogCategories& /*owner*/, std::string_view /*message*/) {}
  static void DebugLogError(const OwnerLogCategories& /*owner*/, std::string_view /*message*/) {}
  void DebugLog(std::string_view message) const { DebugLog(ownerLogCategories_, message); }
  void DebugLogWarning(std::string_view message) const {
    DebugLogWarning(ownerLogCategories_, message);
  }
  void DebugLogError(std::string_view message) const {
    DebugLogError(ownerLogCategories_, message);
  }

  // Disposes the pending states and the current one.
  virtual void Dispose() {
    ++disposeCount_;
    const std::deque<TState> pending = std::exchange(pendingStates_, {});
    for (const TState& state : pending) {
      DisposeOfState(state);
    }
    const TState current = std::exchange(currentState_, TState());
    DisposeOfState(current);
  }

  const TState& GetCurrentState() const { return currentState_; }
  bool HasPendingState() const { return !pendingStates_.empty(); }
  // Only valid while a state is pending.
  const TState& GetFirstPendingState() const { return pendingStates_.front(); }
  const TState& GetLastPendingState() const { return pendingStates_.back(); }

  // The number of updates since the current state was entered.
  int GetNumFramesInState() const { return numFramesInState_; }
  engine::TimeSpan GetTimeCurrentInState() const {
    return Timing::MonotonicTime::TimeUntilNow(stateStartTime_);
  }
  const std::vector<std::string>& GetOwnerLogCategories() const {
    return ownerLogCategories_.GetNames();
  }

  engine::Event<const TState&, const TState&>& OnStateChanged() { return onStateChanged_; }

 protected:
  explicit BaseStateMachine(OwnerLogCategories ownerLogCategories)
      : ownerLogCategories_(std::move(ownerLogCategories)) {}

  // Doesn't call onStateChanged for the initial state.
  void Setup(TState initialState, StateChanged onStateChanged) {
    EnterState(initialState);
    currentState_ = std::move(initialState);
    if (onStateChanged) {
      onStateChanged_.Add(std::move(onStateChanged));
    }
  }

  virtual void EnterState(const TState& /*stateToEnter*/) {
    numFramesInState_ = 0;
    stateStartTime_ = Timing::MonotonicTime::Now();
  }
  virtual void ExitState(const TState& /*stateToExit*/) {}
  virtual void DisposeOfState(const TState& state) = 0;

  void ApplyPendingStates() {
    if (pendingStates_.empty()) {
      ++numFramesInState_;
      return;
    }
    // If a state requests other states while it is entered or left, these wait for the next update.
    const std::size_t numChanges = pendingStates_.size();
    const int disposeCount = disposeCount_;
    for (std::size_t change = 0; change < numChanges; ++change) {
      ChangeToNextPendingState();
      const bool wasDisposed = disposeCount_ != disposeCount;
      if (wasDisposed) {
        return;
      }
    }
  }
  // Whether the machine is just leaving the current state and entering the next one.
  bool IsChanging() const { return isChanging_; }

 private:
  // If leaving or entering a state throws, still completes the change, because otherwise each
  // update would try again. Then throws the first of the exceptions.
  void ChangeToNextPendingState() {
    // Leave the next state in pendingStates_ for now, so that Dispose finds it there if the machine
    // is disposed during the change.
    const TState next = pendingStates_.front();
    const int disposeCount = disposeCount_;
    std::exception_ptr firstException;
    const auto runUnlessDisposed = [&](const auto& step) {
      const bool wasDisposed = disposeCount_ != disposeCount;
      if (wasDisposed) {
        return;
      }
      try {
        step();
      } catch (...) {
        if (firstException == nullptr) {
          firstException = std::current_exception();
        }
      }
    };
    isChanging_ = true;
    runUnlessDisposed([&] { ExitState(currentState_); });
    runUnlessDisposed([&] { EnterState(next); });
    runUnlessDisposed([&] { onStateChanged_.Raise(currentState_, next); });
    isChanging_ = false;
    runUnlessDisposed([&] {
      pendingStates_.pop_front();
      const TState previous = std::exchange(currentState_, next);
      DisposeOfState(previous);
    });
    if (firstException != nullptr) {
      std::rethrow_exception(firstException);
    }
  }

  OwnerLogCategories ownerLogCategories_;
  TState currentState_{};
  std::deque<TState> pendingStates_;
  int numFramesInState_ = 0;
  bool isChanging_ = false;
  // The number of Dispose calls. If it changes while ApplyPendingStates runs, a state or listener
  // has disposed the machine, and ApplyPendingStates stops.
  int disposeCount_ = 0;
  Timing::MonotonicTime stateStartTime_ = Timing::MonotonicTime::Now();
  engine::EventSource<const TState&, const TState&> onStateChanged_;
};

// A state machine whose states are objects with their own behaviour.
class ClassStateMachine final : public BaseStateMachine<std::shared_ptr<IState>> {
 public:
  static std::unique_ptr<ClassStateMachine> Create(OwnerLogCategories ownerLogCategories,
                                                   std::shared_ptr<IState> initialState,
                                                   StateChanged onStateChanged = nullptr);

  // Ignores the request if the current state or the last pending one can't be interrupted.
  void RequestState(std::shared_ptr<IState> newState) override;
  const std::shared_ptr<IState>& Update() override;
  void RenderGui() override;

 protected:
  void EnterState(const std::shared_ptr<IState>& stateToEnter) override;
  void ExitState(const std::shared_ptr<IState>& stateToExit) override;
  void DisposeOfState(const std::shared_ptr<IState>& state) override;

 private:
  using BaseStateMachine::BaseStateMachine;
};

// A state machine whose states are plain values. The owner implements their behaviour in the
// callbacks.
template <typename TStateEnum>
class EnumStateMachine final : public BaseStateMachine<TStateEnum> {
  using Base = BaseStateMachine<TStateEnum>;

 public:
  static std::unique_ptr<EnumStateMachine> Create(
      OwnerLogCategories ownerLogCategories, TStateEnum initialState,
      typename Base::StateChanged onStateChanged = nullptr) {
    std::unique_ptr<EnumStateMachine> machine(new EnumStateMachine(std::move(ownerLogCategories)));
    machine->Setup(initialState, std::move(onStateChanged));
    return machine;
  }

  const TStateEnum& Update() override {
    this->ApplyPendingStates();
    onUpdate_.Raise(this->GetCurrentState());
    return this->GetCurrentState();
  }
  void RenderGui() override { onRenderGui_.Raise(this->GetCurrentState()); }

  // Both events pass the current state to their listeners.
  engine::Event<TStateEnum>& OnUpdate() { return onUpdate_; }
  engine::Event<TStateEnum>& OnRenderGui() { return onRenderGui_; }

 protected:
  void DisposeOfState(const TStateEnum& /*state*/) override {}

 private:
  using Base::Base;

  engine::EventSource<TStateEnum> onUpdate_;
  engine::EventSource<TStateEnum> onRenderGui_;
};

}  // namespace Brumbold::StateManagement
