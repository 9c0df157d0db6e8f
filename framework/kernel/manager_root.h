#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/errors.h"
#include "framework/kernel/base_manager.h"

namespace Brumbold::Hierarchy {

// Owns all managers. When a scene starts, its initialiser acquires the managers that the scene
// needs. Existing managers are reused, missing ones are created, and all others are shut down.
class ManagerRoot final : public EngineBehaviour {
 public:
  ENGINE_BASES(ManagerRoot, EngineBehaviour);

  // Call this when a new scene starts, before it acquires its managers. Deactivates the managers of
  // the previous scene.
  void BeginManagerAcquisition();
  // Call this only between BeginManagerAcquisition and EndManagerAcquisition. Circular dependencies
  // between managers are not allowed.
  template <typename TManager>
  engine::Ref<TManager> AcquireManager(const engine::Ref<Initialiser>& initialiser);
  // Call this after the new scene has acquired its managers. Activates them in the order in which
  // they were added, then shuts down the previous scene's managers that were not acquired again.
  void EndManagerAcquisition();

  bool IsInInitialise() const { return inInitialise_; }

  // Finds a manager by the exact class that it was acquired as, not by a base class.
  template <typename TManager>
  engine::Ref<TManager> GetManager() const;
  template <typename TManager>
  engine::Ref<TManager> TryGetManager() const;

  // Returns the managers that implement TInterface. Don't call this while a scene is still
  // acquiring its managers: the list is cached for the whole scene, and would lack the managers
  // that are acquired later.
  template <typename TInterface>
  const std::vector<engine::Ref<TInterface>>& GetManagerImplementerList();

  std::vector<engine::Ref<BaseManager>> GetMappedManagers() const;

  // Returns the initialiser on one of the scene's root objects. Empty if there is none.
  static engine::Ref<Initialiser> GetInitialiser(const engine::Scene& scene);

  // Call this after loading a scene without the scene manager. If the scene has no initialiser,
  // nothing in it can use managers, so all managers are destroyed, together with this object. Only
  // tests call this function.
  void OnSceneLoaded(const std::shared_ptr<engine::Scene>& scene);

 private:
  // Keeps the managers in the order in which they were added.
  class ManagerMap {
   public:
    void Add(std::type_index type, const engine::Ref<BaseManager>& manager);
    engine::Ref<BaseManager> Find(std::type_index type) const;
    void Remove(std::type_index type);
    std::vector<engine::Ref<BaseManager>> GetAll() const;

   private:
    std::vector<std::pair<std::type_index, engine::Ref<BaseManager>>> ordered_;
    std::unordered_map<std::type_index, engine::Ref<BaseManager>> byType_;
  };

  engine::Ref<BaseManager> CreateManager(const engine::Type& type);
  // Removes the previous scene's managers that the new scene hasn't acquired.
  void ShutDownPreviousManagers();
  void Shutdown(BaseManager& manager);
  engine::Routine ShutDownIfNoInitialiser(std::shared_ptr<engine::Scene> scene);

  // The previous scene's managers that the new scene hasn't acquired yet.
  ManagerMap previousManagers_;
  ManagerMap managerMap_;
  // The managers that were created for the new scene.
  std::vector<engine::Ref<BaseManager>> newManagers_;
  // The results of GetManagerImplementerList. The entry for TInterface points to a
  // std::vector<engine::Ref<TInterface>>.
  std::unordered_map<std::type_index, std::shared_ptr<void>> implementerListsByInterface_;
  bool inInitialise_ = false;
};

template <typename TManager>
engine::Ref<TManager> ManagerRoot::AcquireManager(const engine::Ref<Initialiser>& initialiser) {
  if (!inInitialise_) {
    throw engine::InvalidOperationError(
        "AcquireManager may only be called from the OnInitialise method");
  }
  if (const engine::Ref<TManager> mapped = TryGetManager<TManager>()) {
    return mapped;
  }
  engine::Ref<BaseManager> manager = previousManagers_.Find(typeid(TManager));
  const bool isNew = !manager;
  if (isNew) {
    manager = CreateManager(engine::TypeOf<TManager>());
  } else {
    previousManagers_.Remove(typeid(TManager));
  }
  manager->initialiser_ = initialiser;
  if (isNew) {
    manager->OnInitialise();
  }
  // Add the manager only after OnInitialise. This way, the managers that it acquires there are
  // added first, and therefore activated first.
  managerMap_.Add(typeid(TManager), manager);
  manager->OnRegister();
  return manager.template As<TManager>();
}

template <typename TManager>
engine::Ref<TManager> ManagerRoot::GetManager() const {
  if (const engine::Ref<TManager> manager = TryGetManager<TManager>()) {
    return manager;
  }
  throw engine::KeyNotFoundError("There is no manager " +
                                 engine::TypeOf<TManager>().GetShortName() + " in this scene.");
}

template <typename TManager>
engine::Ref<TManager> ManagerRoot::TryGetManager() const {
  return managerMap_.Find(typeid(TManager)).template As<TManager>();
}

template <typename TInterface>
const std::vector<engine::Ref<TInterface>>& ManagerRoot::GetManagerImplementerList() {
  using List = std::vector<engine::Ref<TInterface>>;
  std::shared_ptr<void>& cachedList = implementerListsByInterface_[typeid(TInterface)];
  if (cachedList == nullptr) {
    const std::shared_ptr<List> list = std::make_shared<List>();
    for (const engine::Ref<BaseManager>& manager : managerMap_.GetAll()) {
      if (const engine::Ref<TInterface> implementer = manager.template As<TInterface>()) {
        list->push_back(implementer);
      }
    }
    cachedList = list;
  }
  return *static_cast<const List*>(cachedList.get());
}

}  // namespace Brumbold::Hierarchy
