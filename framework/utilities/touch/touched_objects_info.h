#pragma once

#include <vector>

#include "engine/world/physics.h"

namespace Brumbold {

class TouchableObject;

// The touchable objects under a finger, in the order in which they were found.
struct TouchedObjectsInfo {
  bool hasTouchedObject = false;
  std::vector<engine::Ref<TouchableObject>> touchedObjects;
  // Has one entry for each touched object.
  std::vector<engine::RaycastHit> touchedObjectsHitInfo;

  void AddTouchedTouchableObject(const engine::Ref<TouchableObject>& touchableObject,
                                 const engine::RaycastHit& hitInfo) {
    hasTouchedObject = true;
    touchedObjects.push_back(touchableObject);
    touchedObjectsHitInfo.push_back(hitInfo);
  }
};

}  // namespace Brumbold
