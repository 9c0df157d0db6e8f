#include "framework/kernel/async_executor_collection.h"

#include <utility>

#include "framework/kernel/engine_async_execution.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/update_executor.h"

namespace Brumbold::Execution {

AsyncExecutorCollection::AsyncExecutorCollection()
    : executionHandler_(
          Hierarchy::HierarchyHelper::GetChildOfBrumboldRoot<EngineAsyncExecution>()) {
}

std::shared_ptr<IAsyncExecutor> AsyncExecutorCollection::DeferExecution(
    std::function<void()> action, UpdateType updateType) {
  const std::shared_ptr<UpdateExecutor> executor =
      UpdateExecutor::Create(UpdateDelegate([action = std::move(action)] {
                               action();
                               return UpdateState::Finished;
                             }),
                             updateType);
  StartExecutor(executor);
  return executor;
}

void AsyncExecutorCollection::Reset() {
  if (const std::shared_ptr<Executors> executors = executors_) {
    for (const std::shared_ptr<IAsyncExecutor>& executor : *executors) {
      executor->Cancel();
    }
    executors_ = nullptr;
  }
}

void AsyncExecutorCollection::Dispose() {
  Reset();
  executionHandler_ = nullptr;
}

}  // namespace Brumbold::Execution
