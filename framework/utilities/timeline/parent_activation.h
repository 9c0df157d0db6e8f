#pragma once

#include "engine/scene/component.h"

namespace Brumbold {

// Activates or deactivates the parent of the component's object. A clip must activate the parent in
// every frame, because another clip with the same parent may end and deactivate it.
inline void SetParentActive(const engine::Component& component, bool active) {
  if (const engine::Ref<engine::SceneObject> parent = component.GetSceneObject()->GetParent()) {
    parent->SetActive(active);
  }
}

}  // namespace Brumbold
