#pragma once

#include <functional>
#include <memory>

#include "engine/base/ref.h"
#include "framework/collections/deferred_hash_set.h"
#include "framework/kernel/async_executor.h"
#include "framework/kernel/update_type.h"

namespace Brumbold::Execution {

// The executors (asynchronous tasks) that an object has started. They are cancelled when the object
// is destroyed.
class AsyncExecutorCollection {
 public:
  AsyncExecutorCollection();
  ~AsyncExecutorCollection();
  AsyncExecutorCollection(const AsyncExecutorCollection&) = delete;
  AsyncExecutorCollection& operator=(const AsyncExecutorCollection&) = delete;

  template <typename TExecutor>
  void StartExecutor(const std::shared_ptr<TExecutor>& executor);

  // Runs `action` once, in the next update of type `updateType`. To prevent that, cancel the
  // returned executor.
  std::shared_ptr<IAsyncExecutor> DeferExecution(std::function<void()> action,
                                                 UpdateType updateType = UpdateType::Update);

  void CancelExecutor(IAsyncExecutor& executor) { executor.Cancel(); }

  // Cancels all executors. A cancel callback may start new ones, which then keep running.
  void Reset();
  // Cancels all executors. No new ones can be started afterwards.
  void Dispose();

 private:
  using Executors = Collections::Generic::DeferredHashSet<std::shared_ptr<IAsyncExecutor>>;

  engine::Ref<EngineAsyncExecution> executionHandler_;
  std::shared_ptr<Executors> executors_;
};

template <typename TExecutor>
void AsyncExecutorCollection::StartExecutor(const std::shared_ptr<TExecutor>& executor) {
  if (executors_ == nullptr) {
    executors_ = std::make_shared<Executors>();
  }
  // Use a weak pointer, because the set in `executors_` may be destroyed before the executor ends.
  const auto removeExecutor = [executors = std::weak_ptr(executors_)](TExecutor& ended,
                                                                      const auto&...) {
    if (const std::shared_ptr<Executors> lockedExecutors = executors.lock()) {
      lockedExecutors->Remove(ended.shared_from_this());
    }
  };
  auto& callbacks = executor->GetCallbacks();
  callbacks.onCancel.Add(removeExecutor);
  callbacks.onComplete.Add(removeExecutor);
  callbacks.onFailed.Add(removeExecutor);
  callbacks.onException.Add(removeExecutor);
  executors_->Add(executor);
  typename TExecutor::Manipulator{*executor}.BeginExecution(executionHandler_);
}

}  // namespace Brumbold::Execution
