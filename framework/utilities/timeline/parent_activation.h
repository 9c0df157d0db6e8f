#pragma once

#include "engine/scene/component.h"

namespace Brumbold {

// Activates or deactivates the parent of the component's object. Clips must activate it in every
// frame, because overlapping clips may share a parent, and the first clip that ends deactivates it.
inline void SetParentActive(const engine::Component& component, bool active) {
  if (const engine::Ref<engine::SceneObject> parent = component.GetSceneObject()->GetParent()) {
    parent->SetActive(active);
  }
}

}  // namespace Brumbold
