#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/operation.h"
#include "engine/scene/scene.h"
#include "engine/scene/scene_object.h"

namespace engine {

// A request to load or unload a scene. Call IsDone to find out whether it has been carried out.
class SceneOperation final : public Operation {
 public:
  // Returns the loaded scene. Null while it is being loaded, and if that has failed.
  const std::shared_ptr<Scene>& GetScene() const { return scene_; }

 private:
  friend class Scenes;

  std::string loadName_;
  std::shared_ptr<Scene> unload_;
  std::shared_ptr<Scene> scene_;
};

// The loaded scenes, in the order in which they were loaded, and the objects in them. Get it with
// GetService<Scenes>().
class Scenes {
 public:
  Scenes();
  ~Scenes();

  const std::vector<std::shared_ptr<Scene>>& GetLoaded() const { return loaded_; }
  // Returns the first loaded scene with this name, or null.
  std::shared_ptr<Scene> Find(std::string_view name) const;

  // New objects are created in the active scene.
  const std::shared_ptr<Scene>& GetActive() const { return active_; }
  void SetActive(const std::shared_ptr<Scene>& scene);

  std::shared_ptr<Scene> CreateScene(std::string name);

  // Requests to load a scene without unloading any other. RunOperations then loads it. Returns null
  // if there is no scene with this name.
  std::shared_ptr<SceneOperation> LoadAdditive(std::string_view name);
  // Requests to unload a scene. RunOperations then destroys its objects and removes it from the
  // loaded scenes.
  std::shared_ptr<SceneOperation> Unload(const std::shared_ptr<Scene>& scene);

  // Runs the loads and unloads that were requested. Called once in each frame, after the OnFrame
  // hooks.
  void RunOperations();
  bool IsBusy() const { return !operations_.empty(); }

  Ref<SceneObject> CreateObject(std::string name);

  void MoveToScene(const Ref<SceneObject>& root, const std::shared_ptr<Scene>& scene);
  // Moves the object and its descendants out of the loaded scenes, so that they aren't destroyed
  // when a scene is unloaded.
  void KeepAcrossScenes(const Ref<SceneObject>& object);

  // Returns the root objects of all loaded scenes, then those that are kept across scenes.
  std::vector<Ref<SceneObject>> GetAllRoots() const;

  // These search the loaded scenes in order, then the objects that are kept across scenes.
  Ref<SceneObject> FindActiveObject(std::string_view name) const;
  Ref<SceneObject> FindActiveObjectWithTag(std::string_view tag) const;
  template <typename Class>
  Ref<Class> FindComponent(Inactive inactive = Inactive::Exclude) const;
  template <typename Class>
  std::vector<Ref<Class>> FindComponents(Inactive inactive = Inactive::Exclude) const;

  // Finds the first active object with this name, and calls the method on all its components that
  // have it. Returns whether there is such an object.
  bool SendMessage(std::string_view objectName, std::string_view method,
                   const std::string& text) const;

  // Destroys all scenes and all objects, at the end of the run.
  void DestroyAll();

 private:
  friend class SceneObject;

  void Load(SceneOperation& operation);
  void Remove(const std::shared_ptr<Scene>& scene);
  static void DestroyRoots(const Scene& scene);
  template <typename Matches>
  Ref<SceneObject> FindActive(const Matches& matches) const;

  std::vector<std::shared_ptr<Scene>> loaded_;
  std::shared_ptr<Scene> active_;
  std::shared_ptr<Scene> keptAcrossScenes_;
  std::vector<std::shared_ptr<SceneOperation>> operations_;
};

template <typename Class>
Ref<Class> Scenes::FindComponent(Inactive inactive) const {
  for (const Ref<SceneObject>& root : GetAllRoots()) {
    if (Ref<Class> found = root->GetComponentInChildren<Class>(inactive)) {
      return found;
    }
  }
  return {};
}

template <typename Class>
std::vector<Ref<Class>> Scenes::FindComponents(Inactive inactive) const {
  std::vector<Ref<Class>> found;
  for (const Ref<SceneObject>& root : GetAllRoots()) {
    const std::vector<Ref<Class>> below = root->GetComponentsInChildren<Class>(inactive);
    found.insert(found.end(), below.begin(), below.end());
  }
  return found;
}

}  // namespace engine
