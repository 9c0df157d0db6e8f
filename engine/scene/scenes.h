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

// The load or unload of a scene.
class SceneOperation final : public Operation {
 public:
  // The loaded scene; empty until the load has ended, and when it failed.
  const std::shared_ptr<Scene>& GetScene() const { return scene_; }

 private:
  friend class Scenes;

  std::string loadName_;
  std::shared_ptr<Scene> unload_;
  std::shared_ptr<Scene> scene_;
};

// The loaded scenes, in the order in which they were loaded, and the objects in them. A service.
class Scenes {
 public:
  Scenes();
  ~Scenes();

  const std::vector<std::shared_ptr<Scene>>& GetLoaded() const { return loaded_; }
  // The scene that was loaded first under the name, or empty.
  std::shared_ptr<Scene> Find(std::string_view name) const;

  // New objects are born in the active scene.
  const std::shared_ptr<Scene>& GetActive() const { return active_; }
  void SetActive(const std::shared_ptr<Scene>& scene);

  std::shared_ptr<Scene> CreateScene(std::string name);

  // Loads a scene beside the others, after the next frame callbacks. There is no operation for a
  // name that no scene has.
  std::shared_ptr<SceneOperation> LoadAdditive(std::string_view name);
  // Destroys the scene's objects and forgets it, at the same point.
  std::shared_ptr<SceneOperation> Unload(const std::shared_ptr<Scene>& scene);

  // Carries on with the loads and unloads that were asked for. Called once in each frame.
  void RunOperations();
  bool IsBusy() const { return !operations_.empty(); }

  Ref<SceneObject> CreateObject(std::string name);

  // Takes a root object into another scene.
  void MoveToScene(const Ref<SceneObject>& root, const std::shared_ptr<Scene>& scene);
  // Takes the object, with all below it, out of the listed scenes, so that no unload reaches it.
  void KeepAcrossScenes(const Ref<SceneObject>& object);

  // Everything in the listed scenes and among the kept objects.
  std::vector<Ref<SceneObject>> GetAllRoots() const;

  // The first match among all objects, kept ones included, in the order of the scenes.
  Ref<SceneObject> FindActiveObject(std::string_view name) const;
  Ref<SceneObject> FindActiveObjectWithTag(std::string_view tag) const;
  template <typename Class>
  Ref<Class> FindComponent(Inactive inactive = Inactive::Exclude) const;
  template <typename Class>
  std::vector<Ref<Class>> FindComponents(Inactive inactive = Inactive::Exclude) const;

  // Calls the named method on every component that has it of the first active object of the name.
  // Returns whether there was one.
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
  std::shared_ptr<Scene> kept_;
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
