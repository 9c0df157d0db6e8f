#include "framework/kernel/component_extensions.h"

namespace Brumbold::ComponentExtensions {

bool HasComponent(const engine::Component& component, const engine::Type& type) {
  return static_cast<bool>(component.GetSceneObject()->GetComponent(type));
}

engine::Ref<engine::Component> GetComponentInParent(const engine::Component& component,
                                                    const engine::Type& type,
                                                    IncludeSelf includeSelf) {
  engine::Ref<engine::SceneObject> sceneObject = component.GetSceneObject();
  if (includeSelf == IncludeSelf::No) {
    sceneObject = sceneObject->GetParent();
  }
  for (; sceneObject; sceneObject = sceneObject->GetParent()) {
    if (const engine::Ref<engine::Component> found = sceneObject->GetComponent(type)) {
      return found;
    }
  }
  return {};
}

}  // namespace Brumbold::ComponentExtensions
