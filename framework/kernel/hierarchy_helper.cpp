/*
 * Finds root objects by name and creates scene objects through the engine's Scenes service. Each
 * new object starts at the top level in CreateRootObject, and SetParent or SetPoseAndParent then
 * moves it below its parent. The functions that acquire an object search first and create it only
 * on a miss, so repeated calls share one object as long as it stays at the top level.
 */
#include "framework/kernel/hierarchy_helper.h"

#include "engine/base/services.h"
#include "framework/kernel/brumbold_root.h"

namespace Brumbold::Hierarchy {

using engine::GetService;
using engine::Scenes;

HierarchyHelper::SceneObjectReference HierarchyHelper::TryGetRootSceneObject(
    const engine::Scene& scene, const std::string& name) {
  // Only the top level is searched. An object with this name below another object is not found, so
  // AcquireRootSceneObject would create a second one.
  for (const SceneObjectReference& sceneObject : scene.GetRootObjects()) {
    if (sceneObject->GetName() == name) {
      return sceneObject;
    }
  }
  return {};
}

HierarchyHelper::SceneObjectReference HierarchyHelper::AcquireRootSceneObject(
    const engine::Scene& scene, const std::string& name) {
  const SceneObjectReference found = TryGetRootSceneObject(scene, name);
  return found ? found : CreateRootObject(name);
}

HierarchyHelper::TransformReference HierarchyHelper::AcquireRootTransformInCurrentScene(
    const std::string& name) {
  // Search the active scene, because CreateRootObject also creates there. Otherwise, the next call
  // would not find the new object. There must be an active scene.
  return AcquireRootSceneObject(*GetService<Scenes>().GetActive(), name)->GetTransform();
}

engine::Ref<BrumboldRoot> HierarchyHelper::GetBrumboldRoot() {
  if (const engine::Ref<BrumboldRoot> existing = BrumboldRoot::GetInstance()) {
    return existing;
  }
  const SceneObjectReference sceneObject = CreateRootObject("Brumbold");
  const engine::Ref<BrumboldRoot> root = sceneObject->AddComponent<BrumboldRoot>();
  // The manager root and its managers live below this object. If it went away with its first
  // scene, the next scene could not take them over.
  GetService<Scenes>().KeepAcrossScenes(sceneObject);
  return root;
}

HierarchyHelper::SceneObjectReference HierarchyHelper::CreateSceneObject(const std::string& name) {
  return CreateSceneObject(name, AcquireRootTransformInCurrentScene("Game Objects"));
}

HierarchyHelper::SceneObjectReference HierarchyHelper::CreateSceneObject(
    const std::string& name, const TransformReference& parent) {
  const SceneObjectReference sceneObject = CreateRootObject(name);
  SetParent(sceneObject, parent);
  return sceneObject;
}

HierarchyHelper::SceneObjectReference HierarchyHelper::CreateSceneObject(
    const std::string& name, const glm::vec3& position, const glm::quat& rotation,
    const TransformReference& parent) {
  const SceneObjectReference sceneObject = CreateRootObject(name);
  SetPoseAndParent(sceneObject, position, rotation, parent);
  return sceneObject;
}

HierarchyHelper::SceneObjectReference HierarchyHelper::GetBrumboldRootObject() {
  return GetBrumboldRoot()->GetSceneObject();
}

HierarchyHelper::SceneObjectReference HierarchyHelper::CreateRootObject(const std::string& name) {
  return GetService<Scenes>().CreateObject(name);
}

void HierarchyHelper::SetParent(const SceneObjectReference& sceneObject,
                                const TransformReference& parent) {
  // An empty parent is allowed, and must not be dereferenced. It is passed on as an empty scene
  // object.
  sceneObject->SetParent(parent ? parent->GetSceneObject() : SceneObjectReference());
}

void HierarchyHelper::SetPoseAndParent(const SceneObjectReference& sceneObject,
                                       const glm::vec3& position, const glm::quat& rotation,
                                       const TransformReference& parent) {
  // Set the pose before the parent, while the new object has no parent whose transform could
  // affect it.
  sceneObject->GetTransform()->SetPosition(position);
  sceneObject->GetTransform()->SetRotation(rotation);
  SetParent(sceneObject, parent);
}

}  // namespace Brumbold::Hierarchy
