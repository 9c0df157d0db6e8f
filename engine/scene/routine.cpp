#include "engine/scene/routine.h"

#include <algorithm>

#include "engine/base/operation.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"

namespace engine {

namespace {

// In seconds. Waits end this much earlier, because a rounding error in the sum of many frames'
// lengths could otherwise add a frame: half a second would take 16 frames of 1/30 s instead of 15.
constexpr double roundingError = 1e-6;

}  // namespace

// Runs at the end of every routine. The returned coroutine continues next.
std::coroutine_handle<> Routine::promise_type::FinalAwaiter::await_suspend(
    std::coroutine_handle<promise_type> ended) noexcept {
  const Handle caller = ended.promise().caller;
  if (!caller) {
    // No other routine waits for this one, so return to RoutineExecution::Step.
    return std::noop_coroutine();
  }
  ended.promise().execution->innermost_ = caller;
  return caller;
}

// Runs when `caller` waits for another routine. That one is returned, and so starts at once.
std::coroutine_handle<> Routine::NestedAwaiter::await_suspend(Handle caller) {
  promise_type& promise = nested.handle_.promise();
  promise.caller = caller;
  promise.execution = caller.promise().execution;
  promise.execution->innermost_ = nested.handle_;
  return nested.handle_;
}

void Routine::NestedAwaiter::await_resume() const {
  if (nested && nested.handle_.promise().exception) {
    std::rethrow_exception(nested.handle_.promise().exception);
  }
}

void RoutineWait::await_suspend(Routine::Handle waiting) {
  const FrameTime& frameTime = GetService<FrameTime>();
  const double now = kind == Kind::Seconds ? frameTime.preciseTime : frameTime.preciseUnscaledTime;
  // With its arguments in this order, std::max turns NaN into 0.
  const double duration = std::max(0.0, seconds);
  RoutineExecution& execution = *waiting.promise().execution;
  execution.waitStartFrame_ = frameTime.frameCount;
  execution.dueTime_ = now + duration - roundingError;
  // Move this wait into the execution, where the scheduler checks whether it is over.
  execution.wait_ = std::move(*this);
}

RoutineWait NextFrame() {
  return {};
}

RoutineWait EndOfFrame() {
  return {.kind = RoutineWait::Kind::EndOfFrame};
}

RoutineWait Seconds(float seconds) {
  return {.kind = RoutineWait::Kind::Seconds, .seconds = seconds};
}

RoutineWait RealSeconds(float seconds) {
  return {.kind = RoutineWait::Kind::RealSeconds, .seconds = seconds};
}

RoutineWait Until(std::shared_ptr<const Operation> operation) {
  return {.kind = RoutineWait::Kind::Condition,
          .condition = [operation = std::move(operation)] { return operation->IsDone(); }};
}

RoutineExecution::RoutineExecution(Routine routine, const Ref<Component>& owner)
    : routine_(std::move(routine)), owner_(owner), innermost_(routine_.handle_) {
  routine_.handle_.promise().execution = this;
}

void RoutineExecution::Stop() {
  ended_ = true;
  ReleaseIfEnded();
}

void RoutineExecution::Step() {
  stepping_ = true;
  innermost_.resume();
  stepping_ = false;
  // Take the exception out of the routine, because ReleaseIfEnded destroys the routine.
  std::exception_ptr exception;
  if (routine_.handle_.done()) {
    ended_ = true;
    exception = routine_.handle_.promise().exception;
  }
  ReleaseIfEnded();
  if (exception) {
    std::rethrow_exception(exception);
  }
}

void RoutineExecution::ReleaseIfEnded() {
  // A routine that stops itself is still running. Step calls this function again afterwards.
  if (!ended_ || stepping_) {
    return;
  }
  innermost_ = nullptr;
  wait_.condition = nullptr;
  // Empty routine_ first, because the destructors of the routine's variables may call this function
  // again.
  const Routine ended = std::move(routine_);
}

}  // namespace engine
