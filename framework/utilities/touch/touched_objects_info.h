#pragma once

#include <vector>

#include "engine/world/physics.h"

namespace Brumbold {

class TouchableObject;

// Which touchable objects lie under a finger, in the order in which they were found.
struct TouchedObjectsInfo {
  bool hasTouchedObject = false;
  std::vector<engine::Ref<TouchableObject>> touchedObjects;
  // Where each was hit.
  std::vector<engine::RaycastHit> touchedObjectsHitInfo;

  void AddTouchedTouchableObject(const engine::Ref<TouchableObject>& touchableObject,
                                 const engine::RaycastHit& hitInfo) {
    hasTouchedObject = true;
    touchedObjects.push_back(touchableObject);
    touchedObjectsHitInfo.push_back(hitInfo);
  }
};

}  // namespace Brumbold
