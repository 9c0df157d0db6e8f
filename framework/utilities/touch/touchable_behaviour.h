#pragma once

#include "engine/world/physics.h"
#include "framework/utilities/touch/touch_data.h"

namespace Brumbold {

// What a behaviour implements to be told directly that its touchable object was touched. Without
// either, the touch is published as a notification.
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

// Goes before the other one when a behaviour implements both.
class ITouchableBehaviourExtended {
 public:
  virtual ~ITouchableBehaviourExtended() = default;

  virtual void OnTouched(const TouchableBehaviourData& data) = 0;
};

}  // namespace Brumbold
