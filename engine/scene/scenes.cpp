/*
 * Keeps the loaded scenes and the active one, and carries out loads and unloads in two steps.
 * LoadAdditive and Unload only queue a SceneOperation; RunOperations later hands it to Load or
 * Remove. A root object and its scene are linked both ways, through scene_ and roots_, and both
 * links are set before hooks run. Hooks may create or destroy objects, so loops that trigger them
 * walk over copies of the roots.
 */
#include "engine/scene/scenes.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/component_life.h"
#include "engine/scene/scene_source.h"
#include "engine/scene/transform.h"

namespace engine {

std::vector<Ref<SceneObject>> Scene::GetRootObjects() const {
  return {roots_.begin(), roots_.end()};
}

// This extra scene never enters loaded_, so Find doesn't return it and DestroyAll has to clear it
// separately.
Scenes::Scenes() : keptAcrossScenes_(std::make_shared<Scene>("")) {
}

Scenes::~Scenes() = default;

std::shared_ptr<Scene> Scenes::Find(std::string_view name) const {
  for (const std::shared_ptr<Scene>& scene : loaded_) {
    if (scene->GetName() == name) {
      return scene;
    }
  }
  return nullptr;
}

void Scenes::SetActive(const std::shared_ptr<Scene>& scene) {
  if (scene == nullptr || !scene->IsValid()) {
    throw ArgumentError("Only a loaded scene can be made active.");
  }
  active_ = scene;
}

// The new scene becomes active only if no other is: with A active, creating B leaves A active. A
// name may occur twice, and Find then returns the older scene.
std::shared_ptr<Scene> Scenes::CreateScene(std::string name) {
  const std::shared_ptr<Scene> scene = std::make_shared<Scene>(std::move(name));
  loaded_.push_back(scene);
  if (active_ == nullptr) {
    active_ = scene;
  }
  return scene;
}

std::shared_ptr<SceneOperation> Scenes::LoadAdditive(std::string_view name) {
  if (!GetService<SceneSource>().HasScene(name)) {
    return nullptr;
  }
  const std::shared_ptr<SceneOperation> operation = std::make_shared<SceneOperation>();
  // Copies the name, because the caller's text may be gone when RunOperations loads the scene.
  operation->loadName_ = name;
  operations_.push_back(operation);
  return operation;
}

// The scene stays valid and usable until RunOperations gets to it. If it was requested twice,
// Remove skips the second request.
std::shared_ptr<SceneOperation> Scenes::Unload(const std::shared_ptr<Scene>& scene) {
  if (scene == nullptr || !scene->IsValid()) {
    throw ArgumentError("Only a loaded scene can be unloaded.");
  }
  const std::shared_ptr<SceneOperation> operation = std::make_shared<SceneOperation>();
  operation->unload_ = scene;
  operations_.push_back(operation);
  return operation;
}

void Scenes::RunOperations() {
  // Empty operations_ before the loop. If the hooks of a loaded scene request further operations,
  // these wait for the next frame.
  const std::vector<std::shared_ptr<SceneOperation>> requested = std::exchange(operations_, {});
  for (const std::shared_ptr<SceneOperation>& operation : requested) {
    CatchAndLog(nullptr, [this, &operation] {
      if (operation->unload_ != nullptr) {
        Remove(operation->unload_);
      } else {
        Load(*operation);
      }
    });
    // Stands outside the guarded function, so that a failed operation is finished as well and code
    // that waits for IsDone doesn't wait forever.
    operation->Finish();
  }
}

void Scenes::Load(SceneOperation& operation) {
  // Read first: if this throws, no scene has been added and GetScene stays null.
  const std::vector<Ref<SceneObject>> roots =
      GetService<SceneSource>().ReadScene(operation.loadName_);
  operation.scene_ = CreateScene(operation.loadName_);
  // Put all roots into the scene before any hook runs, so that the hooks of the first root can
  // already find the others.
  for (const Ref<SceneObject>& root : roots) {
    root->SetSceneOfTree(operation.scene_.get());
    operation.scene_->roots_.push_back(&*root);
  }
  for (const Ref<SceneObject>& root : roots) {
    // The hooks of an earlier root object may have destroyed this one.
    if (root) {
      ComponentLife::Refresh(*root);
    }
  }
}

// The caller must hold its own pointer, because erasing the one in loaded_ would pull the argument
// away while it is in use.
void Scenes::Remove(const std::shared_ptr<Scene>& scene) {
  if (!scene->IsValid()) {
    return;
  }
  DestroyRoots(*scene);
  // From here on, SetActive and MoveToScene refuse the scene.
  scene->valid_ = false;
  std::erase(loaded_, scene);
  if (active_ == scene) {
    // With A, B and C loaded and B active, A takes over. With none left, CreateObject throws until
    // there is a new scene.
    active_ = loaded_.empty() ? nullptr : loaded_.front();
  }
  // Destroy objects that hooks have added to this scene while it was being cleared. The scene is no
  // longer active now, so it gets no more objects, and the loop ends.
  while (!scene->roots_.empty()) {
    DestroyRoots(*scene);
  }
}

void Scenes::DestroyRoots(const Scene& scene) {
  for (const Ref<SceneObject>& root : scene.GetRootObjects()) {
    GetService<ObjectHeap>().DestroyNow(root);
  }
}

Ref<SceneObject> Scenes::CreateObject(std::string name) {
  if (active_ == nullptr) {
    throw InvalidOperationError("There is no scene for \"" + name + "\".");
  }
  const Ref<SceneObject> object = SceneObject::CreateDetached(std::move(name), TypeOf<Transform>());
  object->scene_ = active_.get();
  active_->roots_.push_back(&*object);
  // Comes last, when object and scene know each other, because this can run hooks.
  ComponentLife::Refresh(*object);
  return object;
}

void Scenes::MoveToScene(const Ref<SceneObject>& root, const std::shared_ptr<Scene>& scene) {
  root->ThrowIfDestroyed();
  if (root->parent_ != nullptr) {
    throw ArgumentError("\"" + root->GetName() + "\" is not a root object.");
  }
  if (scene == nullptr || !scene->IsValid()) {
    throw ArgumentError("The scene is not loaded.");
  }
  // Detach while the object still carries its old scene, which SetSceneOfTree then replaces in the
  // whole tree.
  root->Detach();
  root->SetSceneOfTree(scene.get());
  scene->roots_.push_back(&*root);
}

void Scenes::KeepAcrossScenes(const Ref<SceneObject>& object) {
  // MoveToScene accepts only root objects, so a child has to leave its parent first.
  object->SetParent(nullptr);
  MoveToScene(object, keptAcrossScenes_);
}

std::vector<Ref<SceneObject>> Scenes::GetAllRoots() const {
  std::vector<Ref<SceneObject>> roots;
  for (const std::shared_ptr<Scene>& scene : loaded_) {
    roots.insert(roots.end(), scene->roots_.begin(), scene->roots_.end());
  }
  roots.insert(roots.end(), keptAcrossScenes_->roots_.begin(), keptAcrossScenes_->roots_.end());
  return roots;
}

template <typename Matches>
Ref<SceneObject> Scenes::FindActive(const Matches& matches) const {
  Ref<SceneObject> found;
  // Returning true stops the visit. VisitTree only reports that it was stopped, so the match is
  // passed out through found.
  const auto stopAtMatch = [&matches, &found](const SceneObject& object) {
    if (!matches(object)) {
      return false;
    }
    // This cast is safe: VisitTree only passes constant references to keep the tree unchanged.
    found = Ref<SceneObject>(const_cast<SceneObject*>(&object));
    return true;
  };
  for (const Ref<SceneObject>& root : GetAllRoots()) {
    if (root->IsActiveInHierarchy() && root->VisitTree(Inactive::Exclude, stopAtMatch)) {
      return found;
    }
  }
  return {};
}

Ref<SceneObject> Scenes::FindActiveObject(std::string_view name) const {
  if (name.empty()) {
    return {};
  }
  return FindActive([name](const SceneObject& object) { return object.GetName() == name; });
}

Ref<SceneObject> Scenes::FindActiveObjectWithTag(std::string_view tag) const {
  // Objects without a tag store an empty text, which must not match.
  if (tag.empty()) {
    return {};
  }
  return FindActive([tag](const SceneObject& object) { return object.GetTag() == tag; });
}

bool Scenes::SendMessage(std::string_view objectName, std::string_view method,
                         const std::string& text) const {
  const Ref<SceneObject> object = FindActiveObject(objectName);
  if (!object) {
    return false;
  }
  object->SendMessage(method, text);
  return true;
}

void Scenes::DestroyAll() {
  // This first round runs while all scenes are still loaded, so hooks can still reach objects of
  // other scenes.
  for (const Ref<SceneObject>& root : GetAllRoots()) {
    GetService<ObjectHeap>().DestroyNow(root);
  }
  // The hooks of the destroyed objects may have created others, which are destroyed below.
  while (!loaded_.empty()) {
    // Copy the pointer, because Remove deletes the one in loaded_.
    const std::shared_ptr<Scene> last = loaded_.back();
    Remove(last);
  }
  while (!keptAcrossScenes_->roots_.empty()) {
    DestroyRoots(*keptAcrossScenes_);
  }
  // Requests that are still waiting are dropped, and Finish isn't called for them.
  operations_.clear();
}

}  // namespace engine
