/*
 * Gives a managed scene its life cycle around an engine scene. It begins as Loading, which the
 * manager ends with MarkLoaded or Fail, and Cancel ends too. Only a Loaded scene is unloaded,
 * either at once by Unload, or later through the manager's unloadSceneList_, where OnShutdown puts
 * it. The functions for names and root objects use engineScene_, so they need it to be set.
 */
#include <utility>

#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "framework/kernel/engine_scene_helper.h"
#include "framework/kernel/scene_manager.h"

namespace Brumbold {

using engine::GetService;
using SceneManagement::DestroySceneObjects;

std::string SceneManager::Scene::ToString() const {
  return "[Scene: name=" + (engineScene_ != nullptr ? GetName() : "") +
         ", state=" + engine::GetEnumerationName(state_) + "]";
}

std::string SceneManager::Scene::GetName() const {
  return engineScene_->GetName();
}

std::vector<engine::Ref<engine::SceneObject>> SceneManager::Scene::GetRootSceneObjectList() const {
  return engineScene_->GetRootObjects();
}

void SceneManager::Scene::TransferRootSceneObjects(
    const std::vector<engine::Ref<engine::SceneObject>>& rootSceneObjectList) {
  SceneManagement::TransferRootSceneObjects(engineScene_, rootSceneObjectList);
}

engine::Ref<engine::SceneObject> SceneManager::Scene::CreateSceneObject(const std::string& name) {
  return SceneManagement::CreateRootSceneObject(engineScene_, name);
}

void SceneManager::Scene::Unload(DestroySceneObjects destroySceneObjects) {
  if (state_ == State::Loaded) {
    UnloadInternal(destroySceneObjects);
    // The state is Unloaded by now, so an OnShutdown that runs from here on doesn't add the scene
    // to unloadSceneList_.
    GetManager()->ReleaseManagedObject(*this);
  }
}

void SceneManager::Scene::Persist() {
  GetManager()->PersistManagedObject(*this);
}

void SceneManager::Scene::SetActive(bool active) {
  if (isActive_ == active) {
    return;
  }
  isActive_ = active;
  if (active) {
    ReactivateRootObjects();
  } else {
    DeactivateRootObjects();
  }
}

void SceneManager::Scene::DeactivateRootObjects() {
  for (const engine::Ref<engine::SceneObject>& root : GetRootSceneObjectList()) {
    // Record only what is switched off here. With roots A (active) and B (inactive), the list gets
    // A, and B stays inactive after SetActive(true).
    if (root && root->IsActiveSelf()) {
      root->SetActive(false);
      disabledRootObjects_.push_back(root);
    }
  }
}

void SceneManager::Scene::ReactivateRootObjects() {
  // Empty the member first, so that a later deactivation starts a new list, even if one happens
  // while the objects are being activated.
  const std::vector<engine::Ref<engine::SceneObject>> roots =
      std::exchange(disabledRootObjects_, {});
  for (const engine::Ref<engine::SceneObject>& root : roots) {
    const bool isDestroyed = !root;
    if (!isDestroyed) {
      root->SetActive(true);
    }
  }
}

bool SceneManager::Scene::Cancel() {
  if (state_ != State::Loading) {
    return false;
  }
  // Change the state and take the callback out before calling it. If the callback calls Cancel
  // again, that returns false.
  state_ = State::Cancelled;
  const std::function<void()> cancelAction = std::exchange(cancelAction_, nullptr);
  if (cancelAction) {
    cancelAction();
  }
  return true;
}

void SceneManager::Scene::OnShutdown() {
  // Does nothing unless the scene is still Loading. A load that waits in the queue is then skipped
  // when its turn comes.
  Cancel();
  if (state_ == State::Loaded) {
    // The manager unloads the scene once the next main scene has taken over.
    GetManager()->unloadSceneList_.push_back(shared_from_this());
  }
  ManagedObject::OnShutdown();
}

void SceneManager::Scene::MarkLoaded(std::shared_ptr<engine::Scene> engineScene) {
  engineScene_ = std::move(engineScene);
  state_ = State::Loaded;
  cancelAction_ = nullptr;
}

void SceneManager::Scene::Fail() {
  state_ = State::Failed;
  cancelAction_ = nullptr;
}

void SceneManager::Scene::UnloadInternal(DestroySceneObjects destroySceneObjects) {
  // A scene in the manager's list may have been unloaded through Unload in the meantime.
  if (state_ != State::Loaded) {
    return;
  }
  if (destroySceneObjects == DestroySceneObjects::Yes) {
    // Deactivate all objects before destroying the first one, so that their OnDisabled hooks can
    // still use each other.
    const std::vector<engine::Ref<engine::SceneObject>> roots = GetRootSceneObjectList();
    for (const engine::Ref<engine::SceneObject>& root : roots) {
      root->SetActive(false);
    }
    for (const engine::Ref<engine::SceneObject>& root : roots) {
      GetService<engine::ObjectHeap>().DestroyNow(root);
    }
  }
  // Nothing waits for the engine to finish, so the state is Unloaded as soon as the unloading has
  // been requested.
  GetService<engine::Scenes>().Unload(engineScene_);
  state_ = State::Unloaded;
}

}  // namespace Brumbold
