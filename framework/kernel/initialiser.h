#pragma once

#include <exception>
#include <string>

#include "engine/base/event.h"
#include "framework/kernel/manager_root.h"

namespace Brumbold {

namespace Execution {
class ExecutionManager;
}
namespace NotificationManagement {
class NotificationManager;
}

namespace Hierarchy {

// Gives data assets access to the managers.
class IInitialiser {
 public:
  virtual ~IInitialiser() = default;

  template <typename TManager>
  engine::Ref<TManager> GetManager() const {
    return GetManagerRoot()->template GetManager<TManager>();
  }
  template <typename TManager>
  engine::Ref<TManager> TryGetManager() const {
    return GetManagerRoot()->template TryGetManager<TManager>();
  }

 protected:
  virtual const engine::Ref<ManagerRoot>& GetManagerRoot() const = 0;
};

// Starts a scene: acquires and activates the managers that the scene needs. Later, other code finds
// the managers here. Every main scene has an initialiser on one of its root objects.
class Initialiser : public EngineBehaviour,
                    public NotificationManagement::INotificationListener,
                    public IInitialiser {
 public:
  ENGINE_BASES(Initialiser, EngineBehaviour);

  // Call this only from OnInitialise of an initialiser or manager, or from a manager's OnRegister.
  template <typename TManager>
  engine::Ref<TManager> AcquireManager() {
    return managerRoot_->AcquireManager<TManager>(engine::Ref<Initialiser>(this));
  }
  template <typename TInterface>
  const std::vector<engine::Ref<TInterface>>& GetManagerImplementerList() const {
    return managerRoot_->GetManagerImplementerList<TInterface>();
  }
  bool IsInInitialise() const { return managerRoot_->IsInInitialise(); }

  const engine::Ref<Execution::ExecutionManager>& GetExecutionManager() const {
    return executionManager_;
  }
  const engine::Ref<NotificationManagement::NotificationManager>& GetNotificationManager() const {
    return notificationManager_;
  }

  // True from the activation of the scene's managers until the next scene takes over.
  bool IsActivated() const { return activated_; }
  // If a listener throws, the exception is reported, and the remaining listeners are not called.
  engine::Event<>& InitialiserHasActivated() { return initialiserHasActivated_; }
  engine::Event<>& InitialiserHasDeactivated() { return initialiserHasDeactivated_; }

  // The current step of the start-up, for error reports. Set it at the beginning of each step.
  const std::string& GetInitialisationMarker() const { return initialisationMarker_; }
  void SetInitialisationMarker(std::string marker) { initialisationMarker_ = std::move(marker); }
  void InitialisationException(const std::exception_ptr& exception);

  // GetEpoch returns 1970-01-01 UTC. GetRealEpochSeconds returns the number of seconds from that
  // date until now.
  engine::DateTime GetEpoch() const { return engine::DateTime::UnixEpoch(); }
  virtual double GetRealEpochSeconds() const;

  // Acquires the scene's managers. An override must call the base class's hook first.
  virtual void OnInitialise();
  virtual void OnActivate();
  virtual void OnDeactivate();
  virtual void OnShutdown();
  virtual void OnPause(bool /*paused*/) {}
  virtual void OnInitialisationException(const std::exception_ptr& /*exception*/,
                                         const std::string& /*marker*/) {}

  void OnCreated() override;
  // Starts the scene. An override must co_await the base class's routine.
  engine::Routine OnStartRoutine() override;
  void OnDestroyed() override;
  void OnApplicationPause(bool paused) override;
  void OnApplicationQuit() override;

 protected:
  const engine::Ref<ManagerRoot>& GetManagerRoot() const override { return managerRoot_; }
  std::vector<engine::Ref<BaseManager>> GetAcquiredManagers() const {
    return managerRoot_->GetMappedManagers();
  }

 private:
  void SetupManagers();
  // Returns the previous scene's initialiser. Empty in the first scene.
  engine::Ref<Initialiser> FindTransferInitialiser() const;

  engine::Ref<ManagerRoot> managerRoot_;
  bool activated_ = false;
  bool previousPauseState_ = false;
  engine::EventSource<> initialiserHasActivated_;
  engine::EventSource<> initialiserHasDeactivated_;
  engine::Ref<Execution::ExecutionManager> executionManager_;
  engine::Ref<NotificationManagement::NotificationManager> notificationManager_;
  std::string initialisationMarker_;
};

}  // namespace Hierarchy

}  // namespace Brumbold
