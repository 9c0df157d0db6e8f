#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/text/date_time.h"
#include "framework/base/relative_path.h"
#include "framework/kernel/asset_handle.h"
#include "framework/kernel/engine_behaviour.h"
#include "framework/kernel/managed.h"
#include "framework/kernel/notification_listener.h"
#include "framework/kernel/scene_interface.h"

namespace Brumbold {

namespace Hierarchy {
class ManagerRoot;
}

// A long-lived service of the system: one component on its own scene object below the manager root.
// Only a scene's initialiser creates managers, by acquiring them; those that the next scene's
// initialiser does not acquire again are shut down and destroyed.
//
// The hooks run in this order: initialise (once), register (in every scene), activate, the three
// asset hooks; then deactivate when the next scene takes over, and shutdown at the end. An override
// calls the hook that it overrides.
class BaseManager : public EngineBehaviour, public NotificationManagement::INotificationListener {
 public:
  ENGINE_BASES(BaseManager, EngineBehaviour);

  // The initialiser of the scene that acquired the manager last; empty after the shut-down.
  const engine::Ref<Hierarchy::Initialiser>& GetInitialiser() const { return initialiser_; }

  virtual void OnInitialise() {}
  // Acquires the managers that this one depends on. Those that it has only acquired when it was
  // initialised end with that scene, unless the next one's initialiser acquires them too.
  virtual void OnRegister() {}
  virtual void OnActivate(bool firstActivation);
  virtual void OnDeactivate();
  virtual void OnShutdown();

  // The phases of a scene's loading. Whatever the manager loads beneath the handle is waited for.
  virtual void OnLoadSceneAssets(
      const std::shared_ptr<AssetManagement::IAssetHandle>& /*parentHandle*/) {}
  virtual void OnAssetSceneLoaded(
      const std::shared_ptr<SceneManagement::IScene>& /*scene*/,
      const std::shared_ptr<AssetManagement::IAssetHandle>& /*parentHandle*/) {}
  // The scene is empty when it could not be loaded.
  virtual void OnAssetLoadingComplete(const std::shared_ptr<SceneManagement::IScene>& /*scene*/) {}

  // Called when the manager is paused or resumed, by the application or by the change of scenes.
  virtual void OnPause(bool /*paused*/) {}

  engine::DateTime GetEpoch() const;
  double GetRealEpochSeconds() const;
  std::int64_t GetEpochSeconds() const;

  // Takes over an object. Ordinary managed objects are disposed whenever the manager deactivates,
  // persistent ones when it shuts down. Nothing happens for an empty argument.
  template <typename TObject>
  void RegisterManagedObject(const std::shared_ptr<TObject>& managedObject);
  template <typename TBehaviour>
  void RegisterManagedBehaviour(const engine::Ref<TBehaviour>& managedBehaviour);
  template <typename TAsset>
  void RegisterManagedDataAsset(const engine::Ref<TAsset>& managedAsset);

  template <typename TObject, typename... Arguments>
  std::shared_ptr<TObject> CreateManagedObject(Arguments&&... arguments);

  // Disposes the object and forgets it.
  void ReleaseManagedObject(IManaged& managed);
  void PersistManagedObject(IManaged& managed);

  // Ordinary objects first, then the persistent ones.
  template <typename TManaged>
  std::vector<TManaged*> GetManagedObjects() const;
  void ForEachManaged(const std::function<void(IManaged&)>& action) const;
  int GetManagedCount() const;

  void OnApplicationPause(bool paused) override;
  void OnApplicationQuit() override;

 protected:
  // The manager's configuration, "ManagerAssets/" and the name of its class in lower case.
  Io::Path::RelativePath GetAssetPath() const;
  // Empty when there is none.
  template <typename TAsset>
  engine::Ref<TAsset> LoadAsset() const {
    return engine::GetService<engine::ResourceLibrary>().Load<TAsset>(
        Io::Path::BasePath::Manipulator::GetAsString(GetAssetPath()));
  }

  // Raises an invalid-operation error once the manager has been shut down.
  void ValidateManager() const;

 private:
  friend class Hierarchy::ManagerRoot;

  using ManagedObjects = std::vector<ManagedReference>;

  template <typename TManaged>
  void Register(ManagedReference reference, TManaged& managed);
  void DisposeAll(ManagedObjects& objects);
  static void Forget(ManagedObjects& objects, const IManaged& managed);
  void SetPaused(bool paused);

  engine::Ref<Hierarchy::Initialiser> initialiser_;
  ManagedObjects managedObjectMap_;
  ManagedObjects persistentManagedObjectMap_;
  bool previousPauseState_ = false;
};

template <typename TManaged>
void BaseManager::Register(ManagedReference reference, TManaged& managed) {
  using TManager = typename TManaged::ManagerType;
  TManager* manager = dynamic_cast<TManager*>(this);
  if (manager == nullptr) {
    throw engine::InvalidCastError("The manager is not of the class that the object belongs to.");
  }
  // An object that has a manager, this one or another, stays with it: its hook refuses.
  if (!managed.GetManager()) {
    managedObjectMap_.push_back(std::move(reference));
  }
  managed.OnInitialise(engine::Ref<TManager>(manager));
}

template <typename TObject>
void BaseManager::RegisterManagedObject(const std::shared_ptr<TObject>& managedObject) {
  if (managedObject != nullptr) {
    Register(ManagedReference(managedObject), *managedObject);
  }
}

template <typename TBehaviour>
void BaseManager::RegisterManagedBehaviour(const engine::Ref<TBehaviour>& managedBehaviour) {
  if (managedBehaviour) {
    Register(ManagedReference(managedBehaviour), *managedBehaviour);
  }
}

template <typename TAsset>
void BaseManager::RegisterManagedDataAsset(const engine::Ref<TAsset>& managedAsset) {
  if (managedAsset) {
    Register(ManagedReference(managedAsset), *managedAsset);
  }
}

template <typename TObject, typename... Arguments>
std::shared_ptr<TObject> BaseManager::CreateManagedObject(Arguments&&... arguments) {
  const std::shared_ptr<TObject> created =
      std::make_shared<TObject>(std::forward<Arguments>(arguments)...);
  RegisterManagedObject(created);
  return created;
}

template <typename TManaged>
std::vector<TManaged*> BaseManager::GetManagedObjects() const {
  std::vector<TManaged*> found;
  ForEachManaged([&found](IManaged& managed) {
    if (TManaged* match = dynamic_cast<TManaged*>(&managed)) {
      found.push_back(match);
    }
  });
  return found;
}

}  // namespace Brumbold
