// The part of TouchManager that registers touchable objects and finds those under a finger.

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/scene/frame_time.h"
#include "engine/world/physics.h"
#include "framework/utilities/touch/touch_manager.h"
#include "framework/utilities/touch/touchable_behaviour.h"
#include "framework/utilities/touch/touchable_object.h"
#include "framework/utilities/touch/touchable_object_notifications.h"

namespace Brumbold {

void TouchManager::RegisterScene(const SceneManagement::IScene& scene) {
  for (const engine::Ref<engine::SceneObject>& root : scene.GetRootSceneObjectList()) {
    RegisterAsset(root);
  }
}

// Each touchable object found becomes a managed object of this manager. AcquireTouchables builds
// the hit test's list from those managed objects, so registration is what makes an object
// reachable for touches.
void TouchManager::RegisterAsset(const engine::Ref<engine::Object>& asset) {
  for (const engine::Ref<TouchableObject>& touchableObject : FindTouchableObjects(asset)) {
    RegisterManagedBehaviour(touchableObject);
  }
}

void TouchManager::DeregisterAsset(const engine::Ref<engine::Object>& asset) {
  for (const engine::Ref<TouchableObject>& touchableObject : FindTouchableObjects(asset)) {
    UnregisterTouchableObject(*touchableObject);
  }
}

void TouchManager::UnregisterTouchableObject(TouchableObject& touchableObject) {
  ReleaseManagedObject(touchableObject);
}

// Accepts a scene object or a component, where a component stands for the scene object it belongs
// to. An asset that is neither gives an empty list, so registering or deregistering it does
// nothing. Inactive objects are included, so that they are already registered when they become
// active later.
std::vector<engine::Ref<TouchableObject>> TouchManager::FindTouchableObjects(
    const engine::Ref<engine::Object>& asset) const {
  engine::Ref<engine::SceneObject> root = asset.As<engine::SceneObject>();
  if (const engine::Ref<engine::Component> component = asset.As<engine::Component>()) {
    root = component->GetSceneObject();
  }
  return root ? root->GetComponentsInChildren<TouchableObject>(engine::Inactive::Include)
              : std::vector<engine::Ref<TouchableObject>>();
}

// Builds the list on the first call after UpdateLayerMasks and reuses it afterwards. An empty list
// is kept as well, because the check is for a null pointer. Callers must hold the returned pointer
// while they iterate, since a notified object may reset `touchables_`.
std::shared_ptr<const TouchManager::Touchables> TouchManager::AcquireTouchables() {
  if (touchables_ != nullptr) {
    return touchables_;
  }
  const std::shared_ptr<Touchables> found = std::make_shared<Touchables>();
  std::vector<engine::LayerMask>& masks = found->layerMasks;
  for (TouchableObject* const touchableObject : GetManagedObjects<TouchableObject>()) {
    found->objects.push_back(engine::Ref<TouchableObject>(touchableObject));
    // List each mask only once, because each one costs a ray cast per touch.
    const engine::LayerMask mask = touchableObject->GetTouchLayerMask();
    // For example, three objects with the masks A, A and B give three entries in `objects` but
    // only two masks, and so two ray casts.
    if (std::find(masks.begin(), masks.end(), mask) == masks.end()) {
      masks.push_back(mask);
    }
  }
  touchables_ = found;
  return touchables_;
}

// Casts one ray per distinct mask and notifies the objects linked to the collider it hits. An
// object's mask must equal the ray's mask, not merely overlap it. Otherwise an object whose
// collider is hit by the rays of two masks would be notified twice for the same touch.
TouchedObjectsInfo TouchManager::CheckForTouchableObjectHit(const TouchData& touch,
                                                            TapCheck tapCheck) {
  TouchedObjectsInfo touched;
  const std::shared_ptr<const Touchables> touchables = AcquireTouchables();
  for (const engine::LayerMask mask : touchables->layerMasks) {
    // Get the camera for each mask, because a notified object may have replaced or destroyed it.
    const engine::Ref<engine::Camera> camera = GetCamera();
    if (!camera) {
      // Without a camera there is no ray for the remaining masks either, but the objects found so
      // far are still returned.
      break;
    }
    const std::optional<engine::RaycastHit> hit = engine::GetService<engine::Physics>().Raycast(
        camera->ScreenPointToRay(touch.position), mask);
    if (!hit) {
      continue;
    }
    for (const engine::Ref<TouchableObject>& touchableObject : touchables->objects) {
      // Check whether the object still exists, because a previous notification may have destroyed
      // it.
      if (touchableObject && touchableObject->GetManager() &&
          touchableObject->GetTouchLayerMask() == mask &&
          touchableObject->IsLinkedToCollider(hit->collider)) {
        NotifyTouchableObject(*touchableObject, touch, *hit, tapCheck);
        // The object is added even if NotifyTouchableObject delivered nothing, for instance
        // because the phase did not match. BeginSingleTouch depends on this: it allows a tap as
        // soon as the finger goes down on an object that only reacts when the finger is lifted.
        touched.AddTouchedTouchableObject(touchableObject, *hit);
      }
    }
  }
  return touched;
}

void TouchManager::PublishInteraction(TouchableObject& touchableObject,
                                      const engine::Ref<EngineBehaviour>& behaviour,
                                      TouchableObjectInteraction interaction) {
  using namespace TouchableObjectNotificationHelper;
  // This check must come first, because both ways of creating the notification need the behaviour.
  if (!behaviour) {
    engine::GetService<engine::Logger>().Log(engine::LogType::Error, logCategory,
                                             "A touchable object has no linked behaviour.",
                                             engine::Ref<engine::Object>(&touchableObject));
    return;
  }
  const Notification notification =
      touchableObject.CastsEventToParentClass()
          ? CreateNotificationFromParentName(interaction, behaviour,
                                             touchableObject.GetParentClassName())
          : CreateNotification(interaction, behaviour);
  // There is no notification if nothing can be listening for it.
  if (notification != nullptr) {
    Trigger(*notification);
  }
}

void TouchManager::NotifyTouchableObject(TouchableObject& touchableObject, const TouchData& touch,
                                         const engine::RaycastHit& hit, TapCheck tapCheck) {
  const engine::Ref<EngineBehaviour> behaviour = touchableObject.GetLinkedBehaviour();
  // Only objects that react to the lifting of a finger can need a tap. If the finger has moved in
  // the meantime, PublishTouchesContinue has cleared `validSingleTapObjectAndLift_`, and the
  // object is not touched unless the caller passes Assume.
  const bool needsTap = touchableObject.GetValidTouchPhase() == engine::TouchPhase::Ended &&
                        !touchableObject.DoesNotRequireSingleTapAndLift();
  const bool isTapAllowed =
      !needsTap || validSingleTapObjectAndLift_ || tapCheck == TapCheck::Assume;

  // TouchDown is published before the checks below, so it is also sent for objects that react to
  // another phase or still wait for a second tap.
  if (touch.phase == engine::TouchPhase::Began) {
    PublishInteraction(touchableObject, behaviour, TouchableObjectInteraction::TouchDown);
  }
  // Objects that only react to pressure never do, because no supported device measures it.
  if (touchableObject.GetValidTouchMode() == TouchMode::Pressure || !isTapAllowed ||
      touchableObject.GetValidTouchPhase() != touch.phase) {
    return;
  }
  const float time = engine::GetService<engine::FrameTime>().time;
  const bool isFirstTapOfTwo =
      touchableObject.RequiresDoubleTap() &&
      time - doubleTapTimeThreshold > touchableObject.GetLastValidInteractionTime();
  // With a threshold of 0.4, a tap at 10.0 s after a long pause is only remembered. A tap at 10.3
  // s gives 9.9, which is not later than 10.0, so it is delivered. A tap at 10.5 s gives 10.1 and
  // counts as a first tap again. The time is kept per object, so taps on two different objects
  // don't combine.
  if (isFirstTapOfTwo) {
    touchableObject.SetLastValidInteractionTime(time);
    return;
  }
  DeliverTouch(touchableObject, behaviour, touch, hit);
}

void TouchManager::DeliverTouch(TouchableObject& touchableObject,
                                const engine::Ref<EngineBehaviour>& behaviour,
                                const TouchData& touch, const engine::RaycastHit& hit) {
  // The extended interface is tried first, so a behaviour that implements both receives only the
  // call with the touch and the hit.
  if (const auto extended = behaviour.As<ITouchableBehaviourExtended>()) {
    extended->OnTouched({touch, hit});
  } else if (const auto plain = behaviour.As<ITouchableBehaviour>()) {
    plain->OnTouched();
  } else {
    PublishInteraction(touchableObject, behaviour, TouchableObjectInteraction::Touched);
  }
}

}  // namespace Brumbold
