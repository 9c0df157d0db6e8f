#include "framework/kernel/update_executor.h"

#include "engine/base/errors.h"
#include "framework/base/type_helper.h"
#include "framework/kernel/engine_async_execution.h"

namespace Brumbold::Execution {

std::shared_ptr<UpdateExecutor> UpdateExecutor::Create(UpdateDelegate updateDelegate,
                                                       UpdateType updateType) {
  return Create(Callbacks(std::move(updateDelegate)), updateType);
}

std::shared_ptr<UpdateExecutor> UpdateExecutor::Create(Callbacks callbacks, UpdateType updateType) {
  return std::shared_ptr<UpdateExecutor>(new UpdateExecutor(std::move(callbacks), updateType));
}

void UpdateExecutor::BeginExecution(const engine::Ref<EngineAsyncExecution>& handler) {
  BaseExecutor::BeginExecution(handler);
  handler->AddUpdateDelegate(GetStep(), updateType_);
}

bool UpdateExecutor::Cancel() {
  if (!IsExecuting()) {
    throw engine::InvalidOperationError(
        "Cannot cancel an update-executor that isn't currently executing.");
  }
  OnCancel();
  return true;
}

void UpdateExecutor::EndExecution() {
  if (GetExecutionHandler()) {
    GetExecutionHandler()->RemoveUpdateDelegate(GetStep(), updateType_);
  }
  BaseExecutor::EndExecution();
}

std::string UpdateExecutor::GetDebugInfo() const {
  return TypeHelper::GetDebugString(callbacks_.onUpdate);
}

UpdateState UpdateExecutor::HandleUpdate() {
  const UpdateState state = callbacks_.onUpdate();
  // If the handler has cancelled this executor itself, don't end it a second time.
  if (state == UpdateState::Finished && IsExecuting()) {
    OnComplete();
  }
  return state;
}

}  // namespace Brumbold::Execution
