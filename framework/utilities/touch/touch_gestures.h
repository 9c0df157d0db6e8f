#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/type/enumeration.h"

namespace Brumbold {

// Positions are in pixels, with y pointing up.

// The path of a single finger, recorded for the first `swipeDuration` seconds.
class InputSwipeData {
 public:
  enum class Direction { Left = 0, Right = 1, Up = 2, Down = 3, Unknown = 4 };

  static constexpr float swipeDuration = 0.3f;
  static constexpr float swipeDistance = 15;

  InputSwipeData() = default;
  explicit InputSwipeData(Direction direction) : definedDiration(direction) {}

  // Returns `definedDiration` if it is set, otherwise the direction from the first position to the
  // second. Throws ArgumentOutOfRangeError if there is no second position.
  Direction GetSwipeDirection() const;

  std::vector<glm::vec2> touchPositions;
  float swipeTimer = 0;
  Direction definedDiration = Direction::Unknown;

 private:
  Direction CalculateDirection() const;
};
ENGINE_ENUMERATION(InputSwipeData::Direction, Left, Right, Up, Down, Unknown);

// The three classes below describe a two-finger gesture: its tilt, zoom and rotation. Each object
// points to the other two, except in the gesture's first frame.
//
// The update functions take either the positions of both fingers, or directly the change of the
// tilt, zoom or rotation.

class InputRotateData;
class InputZoomData;

// A tilt gesture: two fingers move up or down together.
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

// A zoom gesture: two fingers move apart (positive) or together (negative).
class InputZoomData {
 public:
  static constexpr float handheldDamping = 0.5f;

  explicit InputZoomData(float zoomValue);
  InputZoomData(const glm::vec3& first, const glm::vec3& second);

  // This overload uses the mouse position as the centre of the zoom.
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

// A rotation gesture: two fingers turn around each other, or move sideways together. If they do
// both, only the larger rotation counts.
class InputRotateData {
 public:
  explicit InputRotateData(float rotateValue) : deltaRotate(rotateValue) {}
  InputRotateData(const glm::vec2& first, const glm::vec2& second);

  void UpdateRotate(float rotateValue, const InputTiltData* tilt, const InputZoomData* zoom);
  void UpdateRotate(const glm::vec2& first, const glm::vec2& second, const InputTiltData* tilt,
                    const InputZoomData* zoom);

  static float GetTouchRotate(const glm::vec2& first, const glm::vec2& second);
  static float GetTouchPanRotate(const glm::vec2& first, const glm::vec2& second);
  // Pixels per degree. Moving by half the screen's width turns by 90 degrees.
  static float GetPanRotationScale();

  float previousRotateValue = 0;
  float previousPanRotateValue = 0;
  // In degrees, counter-clockwise.
  float deltaRotate = 0;
  const InputTiltData* tiltData = nullptr;
  const InputZoomData* zoomData = nullptr;
};

}  // namespace Brumbold
