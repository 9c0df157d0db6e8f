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
  // The handlers belong to an object that is going away. Without the dispatcher nothing runs them.
  if (executionHandler_) {
    Dispose();
  }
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
  if (const std::shared_ptr<Executors> executors = std::exchange(executors_, nullptr)) {
    for (const std::shared_ptr<IAsyncExecutor>& executor : *executors) {
      // One that is just reporting its end is still among them. What a callback throws must not
      // leave the others running.
      engine::Guard(executionHandler_, [&executor] { executor->Dispose(); });
    }
  }
}

void AsyncExecutorCollection::Dispose() {
  executionHandler_ = nullptr;
  Reset();
}

}  // namespace Brumbold::Execution
