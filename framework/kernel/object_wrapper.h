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

  // Reset and Dispose cancel all executors (asynchronous tasks). This also ends all registrations
  // for updates.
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
  // The executor for each type of update, or nullptr if the object isn't registered for it.
  // Executors clear their entry when they end. They hold weak pointers to the array, because the
  // wrapper may be destroyed earlier.
  std::shared_ptr<Registrations> updateExecutorsByUpdateType_ = std::make_shared<Registrations>();
};

// Lets the framework's components, data assets and managed objects register for updates and start
// executors (asynchronous tasks). The derived class must call CreateWrapper first, and
// DisposeWrapper at the end.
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
