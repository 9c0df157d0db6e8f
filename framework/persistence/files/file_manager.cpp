#include "framework/persistence/files/file_manager.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"

namespace Brumbold::Io {

using Path::SystemPath;

FileManager::Handle FileManager::WriteFile(const SystemPath& path, Bytes data,
                                           DefaultAsynchronousOperation<> asynchronousOperation,
                                           PersistDeactivate persistDeactivate) {
  const auto operation = CreateOperation(std::move(asynchronousOperation), persistDeactivate);
  // The reference stays valid, because Start keeps the operation alive until the work is done.
  Start(operation,
        [&target = *operation, path, data = std::move(data)] { Write(target, path, data); });
  return operation;
}

FileManager::Handle FileManager::ReadFile(const SystemPath& path,
                                          DefaultAsynchronousOperation<Bytes> asynchronousOperation,
                                          PersistDeactivate persistDeactivate) {
  return Read<Bytes>(path, std::move(asynchronousOperation), persistDeactivate,
                     [](Bytes contents) { return contents; });
}

void FileManager::OnRegister() {
  Manager::OnRegister();
  executionManager_ = GetInitialiser()->AcquireManager<Execution::ExecutionManager>();
}

void FileManager::Start(const std::shared_ptr<BaseOperation>& operation,
                        std::function<void()> work) {
  engine::GetService<engine::ThreadPool>().Post([operation, work = std::move(work)] {
    try {
      work();
    } catch (...) {
      operation->HandleException(std::current_exception());
    }
    operation->Enqueue();
  });
}

void FileManager::Write(Operation<>& operation, const SystemPath& path,
                        std::span<const std::uint8_t> contents) {
  // HandleCompletion returns false if the operation was cancelled. The old contents then stay.
  engine::WriteFileAtomically(SystemPath::Manipulator::GetAsString(path), contents,
                              [&operation] { return operation.HandleCompletion(); });
}

bool FileManager::BaseOperation::IsAbandoned() const {
  const OperationState state = currentState_;
  return state == OperationState::Cancelled || state == OperationState::Released;
}

bool FileManager::BaseOperation::SetState(OperationState state) {
  const std::lock_guard lock(recursiveMutex_);
  if (IsAbandoned()) {
    return false;
  }
  currentState_ = state;
  return true;
}

void FileManager::BaseOperation::HandleError(std::shared_ptr<Error::IError> error) {
  error_ = std::move(error);
  SetState(OperationState::Failed);
}

void FileManager::BaseOperation::HandleException(std::exception_ptr exception) {
  exception_ = std::move(exception);
  SetState(OperationState::Exception);
}

void FileManager::BaseOperation::Enqueue() {
  // Hold the lock from the check until the operation is queued. Otherwise, an operation that is
  // cancelled in between would stay in the queue.
  const std::lock_guard lock(recursiveMutex_);
  const std::shared_ptr<Execution::ExecutionQueue> executionQueue = executionQueue_.lock();
  if (IsAbandoned() || executionQueue == nullptr) {
    return;
  }
  try {
    executionQueue->Enqueue(shared_from_this());
  } catch (const engine::InvalidOperationError&) {
    // The queue has been shut down, so nobody is left to receive the result.
  }
}

bool FileManager::BaseOperation::Cancel() {
  // Hold the lock until OnCancel has returned. Otherwise, OnShutdown could destroy the callbacks on
  // another thread while they run.
  const std::lock_guard lock(recursiveMutex_);
  if (currentState_ == OperationState::Done || IsAbandoned()) {
    return false;
  }
  SetState(OperationState::Cancelled);
  if (const auto executionQueue = executionQueue_.lock()) {
    executionQueue->Remove(shared_from_this());
  }
  GetFailureOperation().OnCancel();
  return true;
}

void FileManager::BaseOperation::Execute() {
  std::unique_lock lock(recursiveMutex_);
  if (IsAbandoned()) {
    // The callback of an earlier queue entry has just cancelled this operation.
    return;
  }
  const OperationState outcome = currentState_;
  SetState(OperationState::Done);
  lock.unlock();

  switch (outcome) {
    case OperationState::Complete:
      DeliverCompletion();
      break;
    case OperationState::Failed:
      GetFailureOperation().OnFailed(error_);
      break;
    case OperationState::Exception:
      GetFailureOperation().OnException(exception_);
      break;
    default:
      throw engine::InvalidOperationError("Operation is in an unexpected state: " +
                                          engine::GetEnumerationName(outcome));
  }
  // If the callback has shut down the manager, the manager has already released this operation.
  if (const engine::Ref<FileManager> manager = GetManager()) {
    manager->ReleaseManagedObject(*this);
  }
}

void FileManager::BaseOperation::OnShutdown() {
  {
    const std::lock_guard lock(recursiveMutex_);
    Cancel();
    currentState_ = OperationState::Released;
  }
  ReleaseCallbacks();
  ManagedObject::OnShutdown();
}

}  // namespace Brumbold::Io
