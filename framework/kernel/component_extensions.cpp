#include "framework/kernel/component_extensions.h"

namespace Brumbold::ComponentExtensions {

namespace {

engine::Ref<engine::Component> Find(const engine::SceneObject& sceneObject,
                                    const engine::Type& type) {
  for (engine::Component* component : sceneObject.GetComponents()) {
    if (component->GetType().IsA(type)) {
      return component;
    }
  }
  return {};
}

}  // namespace

bool HasComponent(const engine::Component& component, const engine::Type& type) {
  return static_cast<bool>(Find(*component.GetSceneObject(), type));
}

engine::Ref<engine::Component> GetComponentInParent(const engine::Component& component,
                                                    const engine::Type& type,
                                                    IncludeSelf includeSelf) {
  engine::Ref<engine::SceneObject> sceneObject = component.GetSceneObject();
  if (includeSelf == IncludeSelf::No) {
    sceneObject = sceneObject->GetParent();
  }
  for (; sceneObject; sceneObject = sceneObject->GetParent()) {
    if (const engine::Ref<engine::Component> found = Find(*sceneObject, type)) {
      return found;
    }
  }
  return {};
}

}  // namespace Brumbold::ComponentExtensions
