#pragma once

#include "engine/scene/component.h"

namespace Brumbold {

// Shows or hides what a clip shows: the object above its component. Clips that overlap may show the
// same one, and the first to end hides it, so each shows it anew in every frame.
inline void SetParentActive(const engine::Component& component, bool active) {
  if (const engine::Ref<engine::SceneObject> parent = component.GetSceneObject()->GetParent()) {
    parent->SetActive(active);
  }
}

}  // namespace Brumbold
