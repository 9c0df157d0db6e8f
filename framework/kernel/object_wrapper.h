#pragma once

#include <array>
#include <memory>

#include "framework/kernel/async_executor_collection.h"
#include "framework/kernel/update_executor.h"

namespace Brumbold::EngineWrapper {

// What an object of the framework offers for its updates, whatever kind of object it is.
class IObjectWrapperEvents {
 public:
  virtual ~IObjectWrapperEvents() = default;

  virtual Execution::AsyncExecutorCollection& GetAsynchronousExecutors() = 0;
  virtual void Reset() = 0;

  // An object registers for the passes that it wants to take part in and overrides just their
  // handlers; the base handlers raise an invalid-operation error.
  virtual bool IsRegisteredForUpdate(Execution::UpdateType updateType) const = 0;
  virtual void RegisterForUpdate(Execution::UpdateType updateType) = 0;
  virtual void UnregisterForUpdate(Execution::UpdateType updateType) = 0;
  virtual Execution::UpdateState OnUpdate();
  virtual Execution::UpdateState OnLateUpdate();
  virtual Execution::UpdateState OnFixedUpdate();
};

// Does the work behind IObjectWrapperEvents for the object that owns it.
class ObjectWrapper {
 public:
  explicit ObjectWrapper(IObjectWrapperEvents& owner) : owner_(owner) {}

  Execution::AsyncExecutorCollection& GetAsynchronousExecutors();

  // Both cancel all executors and with them all registrations.
  void Reset();
  void Dispose();

  bool IsRegisteredForUpdate(Execution::UpdateType updateType) const;
  // Raises a duplicate-key error for a pass that the object is registered for.
  std::shared_ptr<Execution::UpdateExecutor> RegisterForUpdate(Execution::UpdateType updateType);
  // Raises a key-not-found error for a pass that the object is not registered for.
  void UnregisterForUpdate(Execution::UpdateType updateType);

 private:
  using Registrations = std::array<std::shared_ptr<Execution::UpdateExecutor>, 3>;

  Execution::UpdateDelegate GetHandler(Execution::UpdateType updateType) const;

  IObjectWrapperEvents& owner_;
  std::unique_ptr<Execution::AsyncExecutorCollection> asynchronousExecutors_;
  // The callbacks that empty them when a registration ends may outlive this wrapper.
  std::shared_ptr<Registrations> updateExecutorsByUpdateType_ = std::make_shared<Registrations>();
};

// The common half of the framework's components, data assets and managed objects: updates and
// executors from the moment when the derived class makes its wrapper until it disposes it.
class WrappedObject : public IObjectWrapperEvents {
 public:
  Execution::AsyncExecutorCollection& GetAsynchronousExecutors() override;
  void Reset() override;
  bool IsRegisteredForUpdate(Execution::UpdateType updateType) const override;
  void RegisterForUpdate(Execution::UpdateType updateType) override;
  void UnregisterForUpdate(Execution::UpdateType updateType) override;

 protected:
  void CreateWrapper();
  // Nothing happens when there is none.
  void DisposeWrapper();

 private:
  ObjectWrapper& GetWrapper() const;

  std::unique_ptr<ObjectWrapper> wrapper_;
};

}  // namespace Brumbold::EngineWrapper
