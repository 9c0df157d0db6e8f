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

// A long-lived service: a component on its own scene object below the manager root. It is created
// when an Initialiser, the component that starts a scene, first acquires it. It is destroyed when
// the next scene's Initialiser doesn't acquire it again.
//
// OnInitialise runs once, after the creation, and OnShutdown once, at the end. In each scene,
// OnRegister and OnActivate run first, then the hooks for loading assets, and OnDeactivate last.
// OnDeactivate and OnShutdown aren't called when the game quits. An override must call the base
// class's hook.
class BaseManager : public EngineBehaviour, public NotificationManagement::INotificationListener {
 public:
  ENGINE_BASES(BaseManager, EngineBehaviour);

  // The component that started the current scene. Empty after the manager's shutdown.
  const engine::Ref<Hierarchy::Initialiser>& GetInitialiser() const { return initialiser_; }

  virtual void OnInitialise() {}
  // Override this to acquire the managers that this manager depends on. Don't do that in
  // OnInitialise, because it runs only once, and managers must be acquired again in each scene.
  virtual void OnRegister() {}
  virtual void OnActivate(bool firstActivation);
  virtual void OnDeactivate();
  virtual void OnShutdown();

  // OnLoadSceneAssets, OnAssetSceneLoaded and OnAssetLoadingComplete are called in this order while
  // a scene loads its assets. If no additional scene is loaded together with the main scene, only
  // OnLoadSceneAssets is called. To make the scene wait for another load, start that load with
  // parentHandle as its parent.
  virtual void OnLoadSceneAssets(
      const std::shared_ptr<AssetManagement::IAssetHandle>& /*parentHandle*/) {}
  virtual void OnAssetSceneLoaded(
      const std::shared_ptr<SceneManagement::IScene>& /*scene*/,
      const std::shared_ptr<AssetManagement::IAssetHandle>& /*parentHandle*/) {}
  // `scene` is the additional scene that was loaded together with the main scene, or nullptr if it
  // could not be loaded.
  virtual void OnAssetLoadingComplete(const std::shared_ptr<SceneManagement::IScene>& /*scene*/) {}

  // Called when the application or a scene change pauses or resumes the manager.
  virtual void OnPause(bool /*paused*/) {}

  engine::DateTime GetEpoch() const;
  double GetRealEpochSeconds() const;
  std::int64_t GetEpochSeconds() const;

  // Makes the manager own the object. The manager disposes it when the next scene takes over. To
  // keep the object until the manager shuts down, call PersistManagedObject. Ignores an empty
  // argument.
  template <typename TObject>
  void RegisterManagedObject(const std::shared_ptr<TObject>& managedObject);
  template <typename TBehaviour>
  void RegisterManagedBehaviour(const engine::Ref<TBehaviour>& managedBehaviour);
  template <typename TAsset>
  void RegisterManagedDataAsset(const engine::Ref<TAsset>& managedAsset);

  template <typename TObject, typename... Arguments>
  std::shared_ptr<TObject> CreateManagedObject(Arguments&&... arguments);

  // ReleaseManagedObject disposes the object now. PersistManagedObject makes it persistent, so that
  // it lives until the manager shuts down.
  void ReleaseManagedObject(IManaged& managed);
  void PersistManagedObject(IManaged& managed);

  // Returns non-persistent objects first, then persistent ones.
  template <typename TManaged>
  std::vector<TManaged*> GetManagedObjects() const;
  void ForEachManaged(const std::function<void(IManaged&)>& action) const;
  int GetManagedCount() const;

  void OnApplicationPause(bool paused) override;
  void OnApplicationQuit() override;

 protected:
  // The path of the manager's configuration: "ManagerAssets/" and the lower-case name of its class.
  Io::Path::RelativePath GetAssetPath() const;
  // Loads the manager's configuration. Returns an empty reference if there is none.
  template <typename TAsset>
  engine::Ref<TAsset> LoadAsset() const {
    return engine::GetService<engine::ResourceLibrary>().Load<TAsset>(
        Io::Path::BasePath::Manipulator::GetAsString(GetAssetPath()));
  }

  // Throws InvalidOperationError if the manager has been shut down.
  void ValidateManager() const;

 private:
  friend class Hierarchy::ManagerRoot;

  using ManagedObjects = std::vector<ManagedReference>;

  template <typename TManaged>
  void Register(ManagedReference reference, TManaged& managed);
  void DisposeAll(ManagedObjects& objects);
  // Returns the references to one object. Empty if `objects` doesn't contain the object.
  static ManagedObjects FindReferences(const ManagedObjects& objects, const IManaged& managed);
  static void RemoveReferences(ManagedObjects& objects, const IManaged& managed);
  void SetPaused(bool paused);

  engine::Ref<Hierarchy::Initialiser> initialiser_;
  ManagedObjects managedObjects_;
  ManagedObjects persistentManagedObjects_;
  bool previousPauseState_ = false;
};

template <typename TManaged>
void BaseManager::Register(ManagedReference reference, TManaged& managed) {
  using TManager = typename TManaged::ManagerType;
  TManager* manager = dynamic_cast<TManager*>(this);
  if (manager == nullptr) {
    throw engine::InvalidCastError("The object belongs to another class of manager.");
  }
  // Don't add an object that already has a manager. For such an object, OnInitialise below throws.
  if (!managed.GetManager()) {
    managedObjects_.push_back(std::move(reference));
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
    if (TManaged* const match = dynamic_cast<TManaged*>(&managed)) {
      found.push_back(match);
    }
  });
  return found;
}

}  // namespace Brumbold
