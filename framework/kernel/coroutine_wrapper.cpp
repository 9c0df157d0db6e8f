#include "framework/kernel/coroutine_wrapper.h"

#include "engine/scene/routine_scheduler.h"

namespace Brumbold::Execution {

std::optional<engine::RoutineWait> CoroutineWrapper::Update() {
  if (!IsUpdating()) {
    return std::nullopt;
  }
  // Keep the routine alive, because running it may destroy this CoroutineWrapper.
  const engine::RoutineHandle execution = execution_;
  const engine::RoutineWait* const wait = engine::RoutineScheduler::Step(*execution);
  const bool hasEnded = wait == nullptr;
  // The caller only needs to know about waits that last longer than until its next call. To find
  // out whether the routine has ended, it calls IsFinished.
  if (hasEnded || wait->kind == engine::RoutineWait::Kind::NextFrame) {
    return std::nullopt;
  }
  return *wait;
}

void CoroutineWrapper::Dispose() {
  if (execution_) {
    execution_->Stop();
  }
}

}  // namespace Brumbold::Execution
