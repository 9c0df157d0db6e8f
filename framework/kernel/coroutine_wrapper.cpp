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
