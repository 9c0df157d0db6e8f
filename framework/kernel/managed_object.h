#pragma once

#include "engine/base/errors.h"
#include "framework/kernel/managed.h"
#include "framework/kernel/notification_listener.h"
#include "framework/kernel/object_wrapper.h"

namespace Brumbold {

// Base of ManagedObject, ManagedBehaviour and ManagedDataAsset. Gives them access to the owning
// manager and, through the manager, to notifications. When the object leaves the manager, its
// subscriptions end.
template <typename TManager>
class ManagedBase : public IManagedBy<TManager>,
                    public NotificationManagement::INotificationListener,
                    public NotificationManagement::NotificationForwarder {
 public:
  engine::Ref<TManager> GetManager() const override { return manager_; }
  engine::Ref<Hierarchy::Initialiser> GetInitialiser() const override {
    return manager_->GetInitialiser();
  }

  void OnInitialise(const engine::Ref<TManager>& ownerManager) override {
    if (manager_) {
      throw engine::InvalidOperationError("Object has already been registered with a manager");
    }
    manager_ = ownerManager;
  }

 protected:
  NotificationManagement::IListenAndNotify& GetNotificationBus() override { return *manager_; }

  void DetachFromManager() {
    if (manager_) {
      // A manager that has been shut down has no initialiser, and can no longer reach the
      // notification bus.
      if (manager_->GetInitialiser()) {
        this->StopListener(*this);
      }
      manager_ = nullptr;
    }
  }

 private:
  engine::Ref<TManager> manager_;
};

// Base of objects that belong to a manager and are neither components nor data assets. They can use
// updates and notifications until they are disposed.
template <typename TManager>
class ManagedObject : public ManagedBase<TManager>, public EngineWrapper::WrappedObject {
 public:
  void OnInitialise(const engine::Ref<TManager>& ownerManager) override {
    ManagedBase<TManager>::OnInitialise(ownerManager);
    this->CreateWrapper();
  }
  void OnShutdown() override {
    this->DisposeWrapper();
    this->DetachFromManager();
  }
  void Dispose() override { OnShutdown(); }
};

}  // namespace Brumbold
