#pragma once

#include <memory>
#include <string>

#include "engine/base/object_heap.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"

namespace Brumbold::Hierarchy {

class BrumboldRoot;

// Finds or creates the root object, its children and named objects of the active scene.
class HierarchyHelper {
 public:
  using SceneObjectReference = engine::Ref<engine::SceneObject>;
  using TransformReference = engine::Ref<engine::Transform>;

  // The scene's first root object of just this name; empty when there is none.
  static SceneObjectReference TryGetRootSceneObject(const engine::Scene& scene,
                                                    const std::string& name);
  static SceneObjectReference AcquireRootSceneObject(const engine::Scene& scene,
                                                     const std::string& name);
  static TransformReference AcquireRootTransformInCurrentScene(const std::string& name);

  static engine::Ref<BrumboldRoot> GetBrumboldRoot();
  // The root object's component of the class, made on a child of its own when there is none.
  template <typename TComponent>
  static engine::Ref<TComponent> GetChildOfBrumboldRoot();

  // Below "Game Objects", the root object of the active scene for all that stands free.
  static SceneObjectReference CreateSceneObject(const std::string& name);
  static SceneObjectReference CreateSceneObject(const std::string& name,
                                                const TransformReference& parent);
  static SceneObjectReference CreateSceneObject(const std::string& name, const glm::vec3& position,
                                                const glm::quat& rotation,
                                                const TransformReference& parent = nullptr);

  // The same with a component. Where a parent or place is given, the component's created hook runs
  // before the object gets there.
  template <typename TComponent>
  static engine::Ref<TComponent> CreateSceneObjectWithComponent(const std::string& name) {
    return CreateSceneObject(name)->template AddComponent<TComponent>();
  }
  template <typename TComponent>
  static engine::Ref<TComponent> CreateSceneObjectWithComponent(const std::string& name,
                                                                const TransformReference& parent) {
    const SceneObjectReference sceneObject = CreateFreeObject(name);
    const engine::Ref<TComponent> component = sceneObject->template AddComponent<TComponent>();
    SetParent(sceneObject, parent);
    return component;
  }
  template <typename TComponent>
  static engine::Ref<TComponent> CreateSceneObjectWithComponent(
      const std::string& name, const glm::vec3& position, const glm::quat& rotation,
      const TransformReference& parent = nullptr) {
    const SceneObjectReference sceneObject = CreateFreeObject(name);
    const engine::Ref<TComponent> component = sceneObject->template AddComponent<TComponent>();
    Place(sceneObject, position, rotation, parent);
    return component;
  }

  // Nothing happens when the object is empty or destroyed already.
  static void Destroy(const engine::Ref<engine::Object>& object) { engine::Destroy(object); }

 private:
  static SceneObjectReference GetBrumboldRootObject();
  static SceneObjectReference CreateFreeObject(const std::string& name);
  static void SetParent(const SceneObjectReference& sceneObject, const TransformReference& parent);
  static void Place(const SceneObjectReference& sceneObject, const glm::vec3& position,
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
