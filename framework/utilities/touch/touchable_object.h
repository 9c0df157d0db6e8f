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

// Lets a behaviour feel touches on a choice of colliders. The touch manager registers those of each
// scene that it loads, and decides when they are touched.
class TouchableObject final : public ManagedBehaviour<TouchManager> {
 public:
  static void Describe(engine::TypeBuilder<TouchableObject>& type);

  const engine::Ref<EngineBehaviour>& GetLinkedBehaviour() const { return linkedBehaviour_; }
  void SetLinkedBehaviour(const engine::Ref<EngineBehaviour>& behaviour) {
    linkedBehaviour_ = behaviour;
  }

  // The layers that a touch is looked for on; a collider on another one in front does not hide this
  // object.
  engine::LayerMask GetTouchLayerMask() const { return touchLayerMask_; }
  void SetTouchLayerMask(engine::LayerMask touchLayerMask);

  const std::vector<engine::Ref<engine::Collider>>& GetColliders() const { return colliders_; }
  void SetColliders(std::vector<engine::Ref<engine::Collider>> colliders) {
    colliders_ = std::move(colliders);
  }
  // For an editor, after a change of the authored colliders. They are the very ones in use here.
  void SyncInspectorColliders() {}
  bool IsLinkedToCollider(const engine::Ref<engine::Collider>& collider) const;
  void AddColliderLink(const engine::Ref<engine::Collider>& collider);
  void RemoveAllColliderLinks() { colliders_.clear(); }
  void EnableColliders(bool enable);
  // Takes all colliders below this object that no other touchable object is nearer to.
  void CacheAllChildColliders();

  // The moment of a touch that counts.
  engine::TouchPhase GetValidTouchPhase() const { return validTouchPhase_; }
  void ChangeValidTouchPhase(engine::TouchPhase phase) { validTouchPhase_ = phase; }
  // Whether a lift counts although the finger did not go down on a touchable object, or moved.
  bool DoesNotRequireSingleTapAndLift() const { return doesNotRequireSingleTapAndLift_; }
  bool RequiresDoubleTap() const { return requiresDoubleTap_; }
  TouchMode GetValidTouchMode() const { return touchMode_; }
  PressureTouchPhase GetValidPressureTouchPhase() const { return pressureTouchPhase_; }

  // Of the first tap of a pair, in the engine's scaled time.
  float GetLastValidInteractionTime() const { return lastValidInteractionTime_; }
  void SetLastValidInteractionTime(float time) { lastValidInteractionTime_ = time; }

  // Whether notifications are made for a class above the linked behaviour's: that of the name, or
  // the next one.
  bool CastsEventToParentClass() const { return castEventToParentClass_; }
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
