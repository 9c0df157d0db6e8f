#include "framework/kernel/execution_queue.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"

namespace Brumbold::Execution {

void ExecutionQueue::Enqueue(std::shared_ptr<IExecutable> execution) {
  const std::lock_guard lock(mutex_);
  if (isShutDown_) {
    throw engine::InvalidOperationError(
        "Execution Queue has been shutdown and will no longer process the queue");
  }
  executionQueue_.push_back(std::move(execution));
}

void ExecutionQueue::Remove(const std::shared_ptr<IExecutable>& execution) {
  const std::lock_guard lock(mutex_);
  if (!isShutDown_) {
    removedSet_.insert(execution);
  }
}

void ExecutionQueue::Process() {
  std::vector<std::shared_ptr<IExecutable>> batch;
  std::unordered_set<std::shared_ptr<IExecutable>> removed;
  {
    const std::lock_guard lock(mutex_);
    if (executionQueue_.empty()) {
      return;
    }
    batch.swap(executionQueue_);
    removed.swap(removedSet_);
  }
  // The mutex is unlocked now, because the entries may use this queue. Remove no longer affects
  // this batch.
  for (const std::shared_ptr<IExecutable>& execution : batch) {
    if (!removed.contains(execution)) {
      engine::CatchAndLog(nullptr, [&execution] { execution->Execute(); });
    }
  }
}

void ExecutionQueue::Shutdown() {
  // Declare these before the lock, so that the entries are destroyed after the mutex is released.
  // Their destructors may call this queue.
  std::vector<std::shared_ptr<IExecutable>> dropped;
  std::unordered_set<std::shared_ptr<IExecutable>> removed;
  const std::lock_guard lock(mutex_);
  isShutDown_ = true;
  dropped.swap(executionQueue_);
  removed.swap(removedSet_);
}

}  // namespace Brumbold::Execution
