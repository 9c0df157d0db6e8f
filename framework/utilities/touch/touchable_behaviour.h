#pragma once

#include "engine/world/physics.h"
#include "framework/utilities/touch/touch_data.h"

namespace Brumbold {

// If the behaviour of a touched object implements ITouchableBehaviour or
// ITouchableBehaviourExtended, the touch manager calls OnTouched. Otherwise, it publishes
// NotificationTouchableObjectTouched.
class ITouchableBehaviour {
 public:
  virtual ~ITouchableBehaviour() = default;

  virtual void OnTouched() = 0;
};

struct TouchableBehaviourData {
  const TouchData& touchData;
  const engine::RaycastHit& raycastHit;
  bool pressureTouch = false;
};

// Like ITouchableBehaviour, but OnTouched receives the details of the touch. If a behaviour
// implements both interfaces, only ITouchableBehaviourExtended is called.
class ITouchableBehaviourExtended {
 public:
  virtual ~ITouchableBehaviourExtended() = default;

  virtual void OnTouched(const TouchableBehaviourData& data) = 0;
};

}  // namespace Brumbold
