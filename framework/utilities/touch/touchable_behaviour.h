#pragma once

#include "engine/world/physics.h"
#include "framework/utilities/touch/touch_data.h"

namespace Brumbold {

// Behaviours that implement this or ITouchableBehaviourExtended are called directly when their
// touchable object is touched. For others, NotificationTouchableObjectTouched is published.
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

// Takes precedence if a behaviour implements both interfaces.
class ITouchableBehaviourExtended {
 public:
  virtual ~ITouchableBehaviourExtended() = default;

  virtual void OnTouched(const TouchableBehaviourData& data) = 0;
};

}  // namespace Brumbold
