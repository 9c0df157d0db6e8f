#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/type/enumeration.h"

namespace Brumbold {

// Positions are pixels with y upwards.

// The way of a single finger in its first moments.
class InputSwipeData {
 public:
  enum class Direction { Left = 0, Right = 1, Up = 2, Down = 3, Unknown = 4 };

  static constexpr float swipeDuration = 0.3f;
  static constexpr float swipeDistance = 15;

  InputSwipeData() = default;
  explicit InputSwipeData(Direction direction) : definedDiration(direction) {}

  // The defined direction, else that of the first step. An out-of-range error without one.
  Direction GetSwipeDirection() const;

  std::vector<glm::vec2> touchPositions;
  float swipeTimer = 0;
  Direction definedDiration = Direction::Unknown;

 private:
  Direction CalculateDirection() const;
};
ENGINE_ENUMERATION(InputSwipeData::Direction, Left, Right, Up, Down, Unknown);

// The three records of a two-finger gesture begin together, and from the second frame on each knows
// the other two. They belong to the touch manager and end with the gesture. Each is fed either with
// the two fingers' positions or with a ready change.

class InputRotateData;
class InputZoomData;

// Both fingers move up or down together.
class InputTiltData {
 public:
  explicit InputTiltData(float tiltValue) : deltaTilt(tiltValue) {}
  InputTiltData(const glm::vec2& first, const glm::vec2& second);

  void UpdateTilt(float tiltValue, const InputZoomData* zoom, const InputRotateData* rotate);
  void UpdateTilt(const glm::vec2& first, const glm::vec2& second, const InputZoomData* zoom,
                  const InputRotateData* rotate);

  static float GetTouchTilt(const glm::vec2& first, const glm::vec2& second);

  float previousTiltValue = 0;
  float deltaTilt = 0;
  const InputZoomData* zoomData = nullptr;
  const InputRotateData* rotateData = nullptr;
};

// The fingers spread, which is positive, or close.
class InputZoomData {
 public:
  static constexpr float handheldDamping = 0.5f;

  explicit InputZoomData(float zoomValue);
  InputZoomData(const glm::vec3& first, const glm::vec3& second);

  // The centre is then where the mouse is.
  void UpdateZoom(float zoomValue, const InputTiltData* tilt, const InputRotateData* rotate);
  void UpdateZoom(const glm::vec3& first, const glm::vec3& second, const InputTiltData* tilt,
                  const InputRotateData* rotate);

  static float GetTouchMagnitude(const glm::vec3& first, const glm::vec3& second);

  float previousZoomValue = 0;
  float deltaZoom = 0;
  float lifespanDeltaZoom = 0;
  glm::vec3 zoomCentre{0};
  const InputTiltData* tiltData = nullptr;
  const InputRotateData* rotateData = nullptr;
};

// The fingers turn round each other, or move sideways together: whichever is the greater angle.
class InputRotateData {
 public:
  explicit InputRotateData(float rotateValue) : deltaRotate(rotateValue) {}
  InputRotateData(const glm::vec2& first, const glm::vec2& second);

  void UpdateRotate(float rotateValue, const InputTiltData* tilt, const InputZoomData* zoom);
  void UpdateRotate(const glm::vec2& first, const glm::vec2& second, const InputTiltData* tilt,
                    const InputZoomData* zoom);

  static float GetTouchRotate(const glm::vec2& first, const glm::vec2& second);
  static float GetTouchPanRotate(const glm::vec2& first, const glm::vec2& second);
  // Pixels per degree: half the screen's width is a quarter turn.
  static float GetPanRotationScale();

  float previousRotateValue = 0;
  float previousPanRotateValue = 0;
  // Degrees, positive counter-clockwise.
  float deltaRotate = 0;
  const InputTiltData* tiltData = nullptr;
  const InputZoomData* zoomData = nullptr;
};

}  // namespace Brumbold
