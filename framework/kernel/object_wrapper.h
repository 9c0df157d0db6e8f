#pragma once

#include <array>
#include <memory>

#include "framework/kernel/async_executor_collection.h"
#include "framework/kernel/update_executor.h"

namespace Brumbold::EngineWrapper {

// The update functions that framework components, data assets and managed objects have in common.
class IObjectWrapperEvents {
 public:
  virtual ~IObjectWrapperEvents() = default;

  virtual Execution::AsyncExecutorCollection& GetAsynchronousExecutors() = 0;
  virtual void Reset() = 0;

  // An object registers for the updates that it wants, and overrides the handlers of these updates
  // only. An override must not call the base handler, which throws InvalidOperationError.
  virtual bool IsRegisteredForUpdate(Execution::UpdateType updateType) const = 0;
  virtual void RegisterForUpdate(Execution::UpdateType updateType) = 0;
  virtual void UnregisterForUpdate(Execution::UpdateType updateType) = 0;
  virtual Execution::UpdateState OnUpdate();
  virtual Execution::UpdateState OnLateUpdate();
  virtual Execution::UpdateState OnFixedUpdate();
};

// Manages the update registrations and the executors (asynchronous tasks) of its owner.
class ObjectWrapper {
 public:
  explicit ObjectWrapper(IObjectWrapperEvents& owner) : owner_(owner) {}

  Execution::AsyncExecutorCollection& GetAsynchronousExecutors();

  // Reset and Dispose cancel all executors (asynchronous tasks), including those that call the
  // update handlers.
  void Reset();
  void Dispose();

  bool IsRegisteredForUpdate(Execution::UpdateType updateType) const;
  // Throws DuplicateKeyError if the object is already registered for this type of update.
  std::shared_ptr<Execution::UpdateExecutor> RegisterForUpdate(Execution::UpdateType updateType);
  // Throws KeyNotFoundError if the object isn't registered for this type of update.
  void UnregisterForUpdate(Execution::UpdateType updateType);

 private:
  using Registrations = std::array<std::shared_ptr<Execution::UpdateExecutor>, 3>;

  Execution::UpdateDelegate GetHandler(Execution::UpdateType updateType) const;

  IObjectWrapperEvents& owner_;
  std::unique_ptr<Execution::AsyncExecutorCollection> asynchronousExecutors_;
  // When an update registration ends, a callback clears its entry here. This is a shared pointer,
  // because the callback may run after the wrapper was destroyed.
  std::shared_ptr<Registrations> updateExecutorsByUpdateType_ = std::make_shared<Registrations>();
};

// Base of the framework's components, data assets and managed objects. They can register for
// updates and start executors (asynchronous tasks) between CreateWrapper and DisposeWrapper, which
// the derived class calls.
class WrappedObject : public IObjectWrapperEvents {
 public:
  Execution::AsyncExecutorCollection& GetAsynchronousExecutors() override;
  void Reset() override;
  bool IsRegisteredForUpdate(Execution::UpdateType updateType) const override;
  void RegisterForUpdate(Execution::UpdateType updateType) override;
  void UnregisterForUpdate(Execution::UpdateType updateType) override;

 protected:
  void CreateWrapper();
  // Does nothing if there is no wrapper.
  void DisposeWrapper();

 private:
  ObjectWrapper& GetWrapper() const;

  std::unique_ptr<ObjectWrapper> wrapper_;
};

}  // namespace Brumbold::EngineWrapper
