#pragma once

#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/platform/files.h"
#include "engine/text/text.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/asynchronous_operation.h"
#include "framework/kernel/execution_manager.h"
#include "framework/kernel/handle.h"
#include "framework/kernel/managed_object.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/files/file.h"
#include "framework/persistence/files/system_path.h"
#include "framework/persistence/values/json_dot_net_helper.h"

namespace Brumbold::Io {

// Reads and writes whole files on worker threads. The callbacks run later, on the main thread.
// Errors are reported to OnException, or to OnFailed if the file to read doesn't exist.
class FileManager final : public Manager {
 public:
  ENGINE_BASES(FileManager, Manager);

  using Bytes = std::vector<std::uint8_t>;
  using Handle = std::shared_ptr<IHandle>;

  enum class OperationState { Active, Complete, Failed, Exception, Done, Cancelled, Released };
  class BaseOperation;
  template <typename... TData>
  class Operation;

  // Creates missing folders. Replaces the file in a single step, once all data is on the disk.
  Handle WriteFile(const Path::SystemPath& path, Bytes data,
                   DefaultAsynchronousOperation<> asynchronousOperation,
                   PersistDeactivate persistDeactivate = PersistDeactivate::No);
  Handle ReadFile(const Path::SystemPath& path,
                  DefaultAsynchronousOperation<Bytes> asynchronousOperation,
                  PersistDeactivate persistDeactivate = PersistDeactivate::No);

  // WriteJsonFile and ReadJsonFile aren't cancelled when the scene changes. WriteJsonFile takes
  // jsonObject by value, because a worker thread converts it to text.
  template <typename TData>
  Handle WriteJsonFile(const Path::SystemPath& path, TData jsonObject,
                       DefaultAsynchronousOperation<> asynchronousOperation);
  template <typename TData>
  Handle ReadJsonFile(const Path::SystemPath& path,
                      DefaultAsynchronousOperation<TData> asynchronousOperation);

  void OnRegister() override;

 private:
  template <typename... TData>
  std::shared_ptr<Operation<TData...>> CreateOperation(
      DefaultAsynchronousOperation<TData...> asynchronousOperation,
      PersistDeactivate persistDeactivate);
  // Runs an operation's work on a worker thread, and then passes the operation back to the main
  // thread. Keeps the operation alive until then.
  static void Start(const std::shared_ptr<BaseOperation>& operation, std::function<void()> work);

  static void Write(Operation<>& operation, const Path::SystemPath& path,
                    std::span<const std::uint8_t> contents);
  template <typename TData>
  Handle Read(const Path::SystemPath& path,
              DefaultAsynchronousOperation<TData> asynchronousOperation,
              PersistDeactivate persistDeactivate, TData (*convert)(Bytes contents));

  engine::Ref<Execution::ExecutionManager> executionManager_;
};
ENGINE_ENUMERATION(FileManager::OperationState, Active, Complete, Failed, Exception, Done,
                   Cancelled, Released);

// One request to read or write a file. The manager, the worker thread and the main thread's queue
// share this object. The request can be cancelled until the main thread reports its outcome.
class FileManager::BaseOperation : public ManagedObject<FileManager>,
                                   public IHandle,
                                   public Execution::IExecutable,
                                   public std::enable_shared_from_this<BaseOperation> {
 public:
  explicit BaseOperation(const std::shared_ptr<Execution::ExecutionQueue>& executionQueue)
      : executionQueue_(executionQueue) {}

  OperationState GetState() const { return currentState_; }
  // Whether the operation was cancelled, or released by the manager, so that nobody waits for the
  // result.
  bool IsAbandoned() const;

  // HandleError and HandleException are called on the worker thread.
  void HandleError(std::shared_ptr<Error::IError> error);
  void HandleException(std::exception_ptr exception);
  // Passes the operation to the main thread, which delivers the result. Does nothing if the
  // operation was abandoned or the queue no longer exists.
  void Enqueue();

  bool Cancel() override;
  void Execute() override;
  void OnShutdown() override;

 protected:
  // Changes nothing and returns false if the operation was already cancelled or released.
  bool SetState(OperationState state);

  virtual void DeliverCompletion() = 0;
  virtual IAsynchronousOperationFailure& GetFailureOperation() = 0;
  virtual void ReleaseCallbacks() = 0;

 private:
  std::recursive_mutex recursiveMutex_;
  // A weak pointer, to avoid a reference cycle: the queue holds its operations, even cancelled
  // ones.
  const std::weak_ptr<Execution::ExecutionQueue> executionQueue_;
  std::shared_ptr<Error::IError> error_;
  std::exception_ptr exception_;
  std::atomic<OperationState> currentState_ = OperationState::Active;
};

template <typename... TData>
class FileManager::Operation final : public BaseOperation {
 public:
  Operation(DefaultAsynchronousOperation<TData...> asynchronousOperation,
            const std::shared_ptr<Execution::ExecutionQueue>& executionQueue)
      : BaseOperation(executionQueue), asynchronousOperation_(std::move(asynchronousOperation)) {}

  // Called on the worker thread. Returns false if the operation was cancelled or released in the
  // meantime.
  bool HandleCompletion(TData... data) {
    data_.emplace(std::move(data)...);
    return SetState(OperationState::Complete);
  }

 protected:
  void DeliverCompletion() override {
    std::apply([this](const TData&... data) { asynchronousOperation_.OnComplete(data...); },
               *data_);
  }
  IAsynchronousOperationFailure& GetFailureOperation() override { return asynchronousOperation_; }
  // Call this on the main thread, so that the callbacks and the objects that they hold are
  // destroyed there. Otherwise, the worker thread might destroy them together with the operation.
  void ReleaseCallbacks() override { asynchronousOperation_ = {}; }

 private:
  DefaultAsynchronousOperation<TData...> asynchronousOperation_;
  std::optional<std::tuple<TData...>> data_;
};

template <typename... TData>
std::shared_ptr<FileManager::Operation<TData...>> FileManager::CreateOperation(
    DefaultAsynchronousOperation<TData...> asynchronousOperation,
    PersistDeactivate persistDeactivate) {
  const auto operation = CreateManagedObject<Operation<TData...>>(
      std::move(asynchronousOperation), executionManager_->GetExecutionQueue());
  if (persistDeactivate == PersistDeactivate::Yes) {
    PersistManagedObject(*operation);
  }
  return operation;
}

template <typename TData>
FileManager::Handle FileManager::WriteJsonFile(
    const Path::SystemPath& path, TData jsonObject,
    DefaultAsynchronousOperation<> asynchronousOperation) {
  const auto operation = CreateOperation(std::move(asynchronousOperation), PersistDeactivate::Yes);
  Start(operation, [&target = *operation, path,
                    object = std::make_shared<const TData>(std::move(jsonObject))] {
    const std::string text = JsonDotNetHelper::SerialiseObject(*object, PrivateVariables::Exclude,
                                                               JsonTypeHandling::Auto);
    if (!target.IsAbandoned()) {
      Write(target, path, engine::AsBytes(text));
    }
  });
  return operation;
}

template <typename TData>
FileManager::Handle FileManager::ReadJsonFile(
    const Path::SystemPath& path, DefaultAsynchronousOperation<TData> asynchronousOperation) {
  return Read<TData>(
      path, std::move(asynchronousOperation), PersistDeactivate::Yes, [](Bytes contents) {
        return JsonDotNetHelper::DeserialiseObject<TData>(
            engine::AsText(contents), PrivateVariables::Exclude, JsonTypeHandling::Auto);
      });
}

template <typename TData>
FileManager::Handle FileManager::Read(const Path::SystemPath& path,
                                      DefaultAsynchronousOperation<TData> asynchronousOperation,
                                      PersistDeactivate persistDeactivate,
                                      TData (*convert)(Bytes contents)) {
  const auto operation = CreateOperation(std::move(asynchronousOperation), persistDeactivate);
  Start(operation, [&target = *operation, path, convert] {
    try {
      Bytes contents = File::ReadAllBytes(path);
      if (!target.IsAbandoned()) {
        target.HandleCompletion(convert(std::move(contents)));
      }
    } catch (const engine::FileNotFoundError&) {
      target.HandleError(std::make_shared<Error::ExceptionError>(std::current_exception()));
    }
  });
  return operation;
}

}  // namespace Brumbold::Io
