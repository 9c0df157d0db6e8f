/*
 * Maintains the list of colliders through which an object can be touched, and tells the touch
 * manager when the layers it searches may have changed. Changing the mask, initialising and
 * shutting down each call UpdateLayerMasks. The collider methods work on the list alone and don't
 * call the manager. SetColliders stores its list unchecked, so the list can contain null entries.
 */
#include "framework/utilities/touch/touchable_object.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Brumbold {

void TouchableObject::Describe(engine::TypeBuilder<TouchableObject>& type) {
  type.Base<ManagedBehaviour<TouchManager>>();
  ENGINE_MEMBERS(TouchableObject, linkedBehaviour_, touchLayerMask_, colliders_, validTouchPhase_,
                 requiresDoubleTap_, doesNotRequireSingleTapAndLift_, touchMode_,
                 pressureTouchPhase_, castEventToParentClass_, parentClassName_);
}
ENGINE_REGISTER_TYPE(TouchableObject);

void TouchableObject::SetTouchLayerMask(engine::LayerMask touchLayerMask) {
  touchLayerMask_ = touchLayerMask;
  // Without a manager, the mask is only stored. OnInitialise calls UpdateLayerMasks once there is
  // one.
  if (GetManager()) {
    GetManager()->UpdateLayerMasks();
  }
}

bool TouchableObject::IsLinkedToCollider(const engine::Ref<engine::Collider>& collider) const {
  return collider && std::find(colliders_.begin(), colliders_.end(), collider) != colliders_.end();
}

void TouchableObject::AddColliderLink(const engine::Ref<engine::Collider>& collider) {
  if (collider && !IsLinkedToCollider(collider)) {
    colliders_.push_back(collider);
  }
}

void TouchableObject::EnableColliders(bool enable) {
  for (const engine::Ref<engine::Collider>& collider : colliders_) {
    if (collider) {
      collider->SetEnabled(enable);
    }
  }
}

// Replaces the whole list, so links added earlier with AddColliderLink are lost unless the search
// finds those colliders again.
void TouchableObject::CacheAllChildColliders() {
  colliders_ =
      GetSceneObject()->GetComponentsInChildren<engine::Collider>(engine::Inactive::Include);
  // Leave out colliders that belong to another TouchableObject further down.
  const engine::Ref<TouchableObject> self(this);
  std::erase_if(colliders_, [&self](const engine::Ref<engine::Collider>& collider) {
    return collider->GetSceneObject()->GetComponentInParent<TouchableObject>() != self;
  });
}

void TouchableObject::OnInitialise(const engine::Ref<TouchManager>& ownerManager) {
  ManagedBehaviour::OnInitialise(ownerManager);
  ownerManager->UpdateLayerMasks();
}

void TouchableObject::OnShutdown() {
  if (GetManager()) {
    GetManager()->UpdateLayerMasks();
  }
  ManagedBehaviour::OnShutdown();
}

}  // namespace Brumbold
