/*
 * Forwards work to the shared queue and processes that queue once per frame.
 */
#include "framework/kernel/execution_manager.h"

#include <utility>

#include "engine/type/type_builder.h"
#include "framework/kernel/frame_order.h"

namespace Brumbold::Execution {

void ExecutionManager::EnqueueExecution(std::shared_ptr<IExecutable> execution) {
  executionQueue_->Enqueue(std::move(execution));
}

void ExecutionManager::EnqueueExecution(std::function<void()> executionAction) {
  executionQueue_->Enqueue(std::make_shared<ExecutableAction>(std::move(executionAction)));
}

void ExecutionManager::RemoveExecution(const std::shared_ptr<IExecutable>& execution) {
  executionQueue_->Remove(execution);
}

void ExecutionManager::OnShutdown() {
  // From here on, EnqueueExecution throws InvalidOperationError, also while the base class shuts
  // down.
  executionQueue_->Shutdown();
  Manager::OnShutdown();
}

void ExecutionManager::OnFrame() {
  executionQueue_->Process();
}

int ExecutionManager::GetFrameOrder() const {
  // This comes after UpdateDispatchOrder (-2 against -3), so work that an Update handler enqueues
  // still runs in the same frame.
  return ExecutionQueueOrder;
}

}  // namespace Brumbold::Execution
