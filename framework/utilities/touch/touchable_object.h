#pragma once

#include <string>
#include <vector>

#include "engine/platform/input.h"
#include "engine/scene/layer_mask.h"
#include "engine/type/enumeration.h"
#include "engine/world/collider.h"
#include "framework/kernel/managed_behaviour.h"
#include "framework/utilities/touch/touch_manager.h"

namespace Brumbold {

enum class TouchMode { NonPressure = 0, Pressure = 1, Both = 2 };
ENGINE_ENUMERATION(TouchMode, NonPressure, Pressure, Both);

enum class PressureTouchPhase { Began = 0, Ended = 1 };
ENGINE_ENUMERATION(PressureTouchPhase, Began, Ended);

// Links colliders to a behaviour, which is notified when one of the colliders is touched. The touch
// manager detects the touches, but only for objects that are registered with
// TouchManager::RegisterScene or RegisterAsset.
class TouchableObject final : public ManagedBehaviour<TouchManager> {
 public:
  static void Describe(engine::TypeBuilder<TouchableObject>& type);

  const engine::Ref<EngineBehaviour>& GetLinkedBehaviour() const { return linkedBehaviour_; }
  void SetLinkedBehaviour(const engine::Ref<EngineBehaviour>& behaviour) {
    linkedBehaviour_ = behaviour;
  }

  // The layers that are searched for touched colliders. Colliders on other layers don't block
  // touches of this object.
  engine::LayerMask GetTouchLayerMask() const { return touchLayerMask_; }
  void SetTouchLayerMask(engine::LayerMask touchLayerMask);

  const std::vector<engine::Ref<engine::Collider>>& GetColliders() const { return colliders_; }
  void SetColliders(std::vector<engine::Ref<engine::Collider>> colliders) {
    colliders_ = std::move(colliders);
  }
  // Does nothing, because changes to the colliders take effect without it. It only exists so that a
  // scene-editing tool can call it.
  void SyncInspectorColliders() {}
  bool IsLinkedToCollider(const engine::Ref<engine::Collider>& collider) const;
  void AddColliderLink(const engine::Ref<engine::Collider>& collider);
  void RemoveAllColliderLinks() { colliders_.clear(); }
  void EnableColliders(bool enable);
  // Makes this object react to touches on all colliders on and below it, except those that belong
  // to another TouchableObject further down.
  void CacheAllChildColliders();

  // The object only reacts to touches in this phase, for example when the finger is lifted.
  engine::TouchPhase GetValidTouchPhase() const { return validTouchPhase_; }
  void ChangeValidTouchPhase(engine::TouchPhase phase) { validTouchPhase_ = phase; }
  // If true, the object reacts when a single finger is lifted over it. If false, it only reacts to
  // taps: the finger must have gone down on a touchable object, and must not have moved.
  bool DoesNotRequireSingleTapAndLift() const { return doesNotRequireSingleTapAndLift_; }
  bool RequiresDoubleTap() const { return requiresDoubleTap_; }
  TouchMode GetValidTouchMode() const { return touchMode_; }
  PressureTouchPhase GetValidPressureTouchPhase() const { return pressureTouchPhase_; }

  // The time of the last tap that could begin a double tap, in scaled time.
  float GetLastValidInteractionTime() const { return lastValidInteractionTime_; }
  void SetLastValidInteractionTime(float time) { lastValidInteractionTime_ = time; }

  // Whether touch notifications, such as NotificationTouchableObjectTouched<Class>, are published
  // for a base class of the linked behaviour instead of its own class.
  bool CastsEventToParentClass() const { return castEventToParentClass_; }
  // The name of the base class for CastsEventToParentClass. Empty for the direct base class.
  const std::string& GetParentClassName() const { return parentClassName_; }

  void OnInitialise(const engine::Ref<TouchManager>& ownerManager) override;
  void OnShutdown() override;

 private:
  engine::Ref<EngineBehaviour> linkedBehaviour_;
  engine::LayerMask touchLayerMask_ = engine::allLayers;
  std::vector<engine::Ref<engine::Collider>> colliders_;
  engine::TouchPhase validTouchPhase_ = engine::TouchPhase::Ended;
  bool requiresDoubleTap_ = false;
  float lastValidInteractionTime_ = 0;
  bool doesNotRequireSingleTapAndLift_ = false;
  TouchMode touchMode_ = TouchMode::NonPressure;
  PressureTouchPhase pressureTouchPhase_ = PressureTouchPhase::Began;
  bool castEventToParentClass_ = false;
  std::string parentClassName_;
};

}  // namespace Brumbold
