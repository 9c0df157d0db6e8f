#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "engine/platform/input.h"

namespace Brumbold {

// One finger on the screen, from the frame in which it goes down to the frame in which it is
// lifted. `position` includes the touch manager's offset.
class TouchData : public engine::Touch {
 public:
  static constexpr float intentionalMovementThresholdInInches = 0.05f;

  // If the touch manager didn't see the finger go down, `startPosition` is where it first saw the
  // finger.
  explicit TouchData(const engine::Touch& touch) : startPosition(touch.position) {}

  // Call this once per frame. When the finger is lifted, `overUi` is ignored and the value from the
  // previous frame is kept.
  void UpdateTouchData(const engine::Touch& touch, const glm::vec2& offset, bool overUi);
  void OverUiUpdate(bool overUi);

  int GetPointerId() const { return fingerId; }
  engine::TouchType GetTypeOfTouch() const { return type; }
  glm::vec2 GetDeltaPositionFromTouchStart() const {
    return positionUnaffectedByOffset - startPosition;
  }
  // Whether the finger is still on the screen.
  bool IsActive() const {
    return phase != engine::TouchPhase::Ended && phase != engine::TouchPhase::Cancelled;
  }

  // Always false, because the supported devices don't measure pressure.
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
  // Stays true even if the finger returns to where it started.
  bool hasBeenIntentionallyMovedDuringLifespan = false;
};

}  // namespace Brumbold
