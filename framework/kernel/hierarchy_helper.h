#pragma once

#include <memory>
#include <string>

#include "engine/base/object_heap.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"

namespace Brumbold::Hierarchy {

class BrumboldRoot;

// Finds or creates three kinds of objects: the root object that survives scene changes, its
// children, and named objects of the active scene.
class HierarchyHelper {
 public:
  using SceneObjectReference = engine::Ref<engine::SceneObject>;
  using TransformReference = engine::Ref<engine::Transform>;

  // Returns the scene's first root object with exactly this name. Empty if there is none.
  static SceneObjectReference TryGetRootSceneObject(const engine::Scene& scene,
                                                    const std::string& name);
  // Like TryGetRootSceneObject, but if there is none, creates the object in the active scene.
  static SceneObjectReference AcquireRootSceneObject(const engine::Scene& scene,
                                                     const std::string& name);
  static TransformReference AcquireRootTransformInCurrentScene(const std::string& name);

  static engine::Ref<BrumboldRoot> GetBrumboldRoot();
  // Returns the TComponent below the root object. If there is none, creates a new child with this
  // component.
  template <typename TComponent>
  static engine::Ref<TComponent> GetChildOfBrumboldRoot();

  // Creates the object below `parent`. The overload without a parent uses "Game Objects", a root
  // object of the active scene.
  static SceneObjectReference CreateSceneObject(const std::string& name);
  static SceneObjectReference CreateSceneObject(const std::string& name,
                                                const TransformReference& parent);
  static SceneObjectReference CreateSceneObject(const std::string& name, const glm::vec3& position,
                                                const glm::quat& rotation,
                                                const TransformReference& parent = nullptr);

  // Like CreateSceneObject, but also add a component. The component's OnCreated hook runs before
  // the object is moved to the given parent and position.
  template <typename TComponent>
  static engine::Ref<TComponent> CreateSceneObjectWithComponent(const std::string& name) {
    return CreateSceneObject(name)->template AddComponent<TComponent>();
  }
  template <typename TComponent>
  static engine::Ref<TComponent> CreateSceneObjectWithComponent(const std::string& name,
                                                                const TransformReference& parent) {
    const SceneObjectReference sceneObject = CreateRootObject(name);
    const engine::Ref<TComponent> component = sceneObject->template AddComponent<TComponent>();
    SetParent(sceneObject, parent);
    return component;
  }
  template <typename TComponent>
  static engine::Ref<TComponent> CreateSceneObjectWithComponent(
      const std::string& name, const glm::vec3& position, const glm::quat& rotation,
      const TransformReference& parent = nullptr) {
    const SceneObjectReference sceneObject = CreateRootObject(name);
    const engine::Ref<TComponent> component = sceneObject->template AddComponent<TComponent>();
    SetPoseAndParent(sceneObject, position, rotation, parent);
    return component;
  }

  // Ignores an object that is empty or already destroyed.
  static void Destroy(const engine::Ref<engine::Object>& object) { engine::Destroy(object); }

 private:
  static SceneObjectReference GetBrumboldRootObject();
  static SceneObjectReference CreateRootObject(const std::string& name);
  static void SetParent(const SceneObjectReference& sceneObject, const TransformReference& parent);
  static void SetPoseAndParent(const SceneObjectReference& sceneObject, const glm::vec3& position,
                               const glm::quat& rotation, const TransformReference& parent);
};

template <typename TComponent>
engine::Ref<TComponent> HierarchyHelper::GetChildOfBrumboldRoot() {
  const SceneObjectReference root = GetBrumboldRootObject();
  if (const engine::Ref<TComponent> found = root->GetComponentInChildren<TComponent>()) {
    return found;
  }
  return CreateSceneObjectWithComponent<TComponent>(engine::TypeOf<TComponent>().GetShortName(),
                                                    root->GetTransform());
}

}  // namespace Brumbold::Hierarchy
