#include "framework/kernel/manager_root.h"

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_manager.h"

namespace Brumbold::Hierarchy {

void ManagerRoot::BeginManagerAcquisition() {
  inInitialise_ = true;
  // The new scene starts without managers. AcquireManager moves those that it needs back.
  previousManagers_ = std::exchange(managerMap_, {});
  implementerListsByInterface_.clear();
  for (const engine::Ref<BaseManager>& manager : previousManagers_.GetAll()) {
    // An exception in one manager must not stop the scene change.
    engine::CatchAndLog(manager, [&manager] { manager->OnDeactivate(); });
  }
}

void ManagerRoot::EndManagerAcquisition() {
  for (const engine::Ref<BaseManager>& manager : managerMap_.GetAll()) {
    const bool firstActivation =
        std::find(newManagers_.begin(), newManagers_.end(), manager) != newManagers_.end();
    try {
      manager->OnActivate(firstActivation);
    } catch (...) {
      // The scene needs all of its managers, so it can't start.
      manager->GetInitialiser()->InitialisationException(std::current_exception());
      throw;
    }
  }
  ShutDownPreviousManagers();
  newManagers_.clear();
  inInitialise_ = false;
}

void ManagerRoot::ShutDownPreviousManagers() {
  const std::vector<engine::Ref<BaseManager>> unneededManagers = previousManagers_.GetAll();
  previousManagers_ = {};
  for (const engine::Ref<BaseManager>& manager : unneededManagers) {
    Shutdown(*manager);
  }
  // Destroy the managers only after all of them have been shut down, because OnShutdown still uses
  // other managers, such as the notification manager.
  for (const engine::Ref<BaseManager>& manager : unneededManagers) {
    HierarchyHelper::Destroy(manager->GetSceneObject());
  }
}

std::vector<engine::Ref<BaseManager>> ManagerRoot::GetMappedManagers() const {
  return managerMap_.GetAll();
}

engine::Ref<Initialiser> ManagerRoot::GetInitialiser(const engine::Scene& scene) {
  for (const engine::Ref<engine::SceneObject>& root : scene.GetRootObjects()) {
    if (const engine::Ref<Initialiser> initialiser = root->GetComponent<Initialiser>()) {
      return initialiser;
    }
  }
  return {};
}

void ManagerRoot::OnSceneLoaded(const std::shared_ptr<engine::Scene>& scene) {
  const engine::Ref<SceneManager> sceneManager = TryGetManager<SceneManager>();
  if (sceneManager && !sceneManager->IsManagedSceneLoad(scene->GetName())) {
    StartRoutine(ShutDownIfNoInitialiser(scene));
  }
}

engine::Routine ManagerRoot::ShutDownIfNoInitialiser(std::shared_ptr<engine::Scene> scene) {
  co_await engine::NextFrame();
  if (!GetInitialiser(*scene)) {
    // EndManagerAcquisition shuts down all managers that weren't acquired since
    // BeginManagerAcquisition. Here, that is all of them.
    BeginManagerAcquisition();
    EndManagerAcquisition();
    HierarchyHelper::Destroy(GetSceneObject());
  }
}

engine::Ref<BaseManager> ManagerRoot::CreateManager(const engine::Type& type) {
  const engine::Ref<engine::SceneObject> sceneObject =
      engine::GetService<engine::Scenes>().CreateObject(type.GetShortName());
  const engine::Ref<BaseManager> manager = sceneObject->AddComponent(type).As<BaseManager>();
  sceneObject->SetParent(GetSceneObject());
  newManagers_.push_back(manager);
  return manager;
}

void ManagerRoot::Shutdown(BaseManager& manager) {
  // An exception in one manager must not stop the scene change.
  engine::CatchAndLog(engine::Ref<engine::Object>(&manager), [&manager] { manager.OnShutdown(); });
  manager.SetEnabled(false);
  manager.initialiser_ = nullptr;
}

void ManagerRoot::ManagerMap::Add(std::type_index type, const engine::Ref<BaseManager>& manager) {
  ordered_.emplace_back(type, manager);
  byType_.emplace(type, manager);
}

engine::Ref<BaseManager> ManagerRoot::ManagerMap::Find(std::type_index type) const {
  const auto found = byType_.find(type);
  return found != byType_.end() ? found->second : nullptr;
}

void ManagerRoot::ManagerMap::Remove(std::type_index type) {
  std::erase_if(ordered_, [type](const auto& entry) { return entry.first == type; });
  byType_.erase(type);
}

std::vector<engine::Ref<BaseManager>> ManagerRoot::ManagerMap::GetAll() const {
  std::vector<engine::Ref<BaseManager>> managers;
  for (const auto& [type, manager] : ordered_) {
    managers.push_back(manager);
  }
  return managers;
}

}  // namespace Brumbold::Hierarchy
