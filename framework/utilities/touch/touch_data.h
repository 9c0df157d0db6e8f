#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "engine/platform/input.h"

namespace Brumbold {

// What the touch manager knows of one finger, from the frame in which it goes down to the one in
// which it is lifted. `position` includes the manager's touch offset.
class TouchData : public engine::Touch {
 public:
  static constexpr float intentionalMovementThresholdInInches = 0.05f;

  // A finger that was already down when it was first seen counts from where it then is.
  explicit TouchData(const engine::Touch& touch) : startPosition(touch.position) {}

  // Once in each frame. A finger that is being lifted lies over the UI when it did so before.
  void UpdateTouchData(const engine::Touch& touch, const glm::vec2& offset, bool overUi);
  void OverUiUpdate(bool overUi);

  int GetPointerId() const { return fingerId; }
  engine::TouchType GetTypeOfTouch() const { return type; }
  glm::vec2 GetDeltaPositionFromTouchStart() const {
    return positionUnaffectedByOffset - startPosition;
  }
  // Neither lifted nor lost in this frame.
  bool IsActive() const {
    return phase != engine::TouchPhase::Ended && phase != engine::TouchPhase::Cancelled;
  }

  // How hard the screen is touched decides nothing on the devices that the game runs on.
  bool WasPressureExceeded(float /*threshold*/) const { return false; }
  bool WasPressureReleased(float /*threshold*/) const { return false; }

  std::string ToString() const;

  glm::vec2 positionUnaffectedByOffset{0, 0};
  glm::vec2 startPosition;
  float previousPressure = 0;

  bool isOverUi = false;
  bool hasAlwaysBeenOverUi = false;
  bool didBeginOverUi = false;
  bool wasOverUiLastFrame = false;
  // Stays true when the finger comes back.
  bool hasBeenIntentionallyMovedDuringLifespan = false;
};

}  // namespace Brumbold
