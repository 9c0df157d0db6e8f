#include "framework/kernel/async_executor_collection.h"

#include <utility>

#include "engine/base/logger.h"
#include "framework/kernel/engine_async_execution.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/update_executor.h"

namespace Brumbold::Execution {

AsyncExecutorCollection::AsyncExecutorCollection()
    : executionHandler_(
          Hierarchy::HierarchyHelper::GetChildOfBrumboldRoot<EngineAsyncExecution>()) {
}

AsyncExecutorCollection::~AsyncExecutorCollection() {
  // Cancel the running executors (asynchronous tasks), because they may use this collection's
  // owner, which is being destroyed, too. If executionHandler_ is already destroyed, no executor
  // runs any more.
  if (executionHandler_) {
    Dispose();
  }
}

std::shared_ptr<IAsyncExecutor> AsyncExecutorCollection::DeferExecution(
    std::function<void()> action, UpdateType updateType) {
  UpdateDelegate runOnce([action = std::move(action)] {
    action();
    return UpdateState::Finished;
  });
  const std::shared_ptr<UpdateExecutor> executor =
      UpdateExecutor::Create(std::move(runOnce), updateType);
  StartExecutor(executor);
  return executor;
}

void AsyncExecutorCollection::Reset() {
  // Clear the member first. Executors that a cancel callback starts go into a new set, so that the
  // loop below doesn't cancel them.
  const std::shared_ptr<Executors> executors = std::exchange(executors_, nullptr);
  if (executors == nullptr) {
    return;
  }
  for (const std::shared_ptr<IAsyncExecutor>& executor : *executors) {
    // If a cancel callback throws, the other executors must still be cancelled.
    engine::CatchAndLog(executionHandler_, [&executor] { executor->Dispose(); });
  }
}

void AsyncExecutorCollection::Dispose() {
  // Without the handler, cancel callbacks can't start new executors.
  executionHandler_ = nullptr;
  Reset();
}

}  // namespace Brumbold::Execution
