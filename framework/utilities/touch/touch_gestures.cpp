/*
 * Converts finger positions into swipe directions and into changes of tilt, zoom and rotation. The
 * classes for two fingers remember the last measured value, and each update stores the difference
 * from it as the delta. A second overload of each update takes a finished delta instead and leaves
 * the remembered value alone. Each gesture also keeps pointers to the other two, which may be null
 * and which it does not own. Callers should pass the two fingers in the same order each time,
 * because the angle between them depends on it.
 */
#include "framework/utilities/touch/touch_gestures.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/vectors.h"
#include "engine/platform/input.h"
#include "engine/platform/screen.h"

namespace Brumbold {

// A direction that was set explicitly wins, and then no positions are needed. Otherwise at least
// two are required, or CalculateDirection throws.
InputSwipeData::Direction InputSwipeData::GetSwipeDirection() const {
  return definedDiration != Direction::Unknown ? definedDiration : CalculateDirection();
}

InputSwipeData::Direction InputSwipeData::CalculateDirection() const {
  if (touchPositions.size() < 2) {
    throw engine::ArgumentOutOfRangeError("A swipe needs two positions to have a direction.");
  }
  // Only the first movement counts, even if the finger turns later.
  const glm::vec2 step = touchPositions[1] - touchPositions[0];
  const glm::vec2 right(1, 0);
  // Between 0 and 180 degrees, whether the step goes up or down.
  const float angle = engine::AngleBetween(step, right);
  // Each direction covers a quarter of the circle. A step of (4, 3) has about 37 degrees and
  // counts as right. A step of (3, 4) has about 53 degrees and counts as up, and (3, -4) has the
  // same angle but counts as down. Exactly 45 degrees is vertical, and exactly 135 is left.
  if (angle < 45) {
    return Direction::Right;
  }
  if (angle < 135) {
    return step.y > 0 ? Direction::Up : Direction::Down;
  }
  return Direction::Left;
}

// Starts from the current height of the fingers, so the first update yields only their movement
// since then.
InputTiltData::InputTiltData(const glm::vec2& first, const glm::vec2& second)
    : previousTiltValue(GetTouchTilt(first, second)) {
}

void InputTiltData::UpdateTilt(float tiltValue, const InputZoomData* zoom,
                               const InputRotateData* rotate) {
  deltaTilt = tiltValue;
  zoomData = zoom;
  rotateData = rotate;
}

void InputTiltData::UpdateTilt(const glm::vec2& first, const glm::vec2& second,
                               const InputZoomData* zoom, const InputRotateData* rotate) {
  const float tilt = GetTouchTilt(first, second);
  UpdateTilt(tilt - previousTiltValue, zoom, rotate);
  previousTiltValue = tilt;
}

// The mean height of both fingers. If they move from 100 and 200 to 110 and 210, the tilt goes
// from 150 to 160, and the delta is 10. Opposite movements of equal size cancel out.
float InputTiltData::GetTouchTilt(const glm::vec2& first, const glm::vec2& second) {
  return (first.y + second.y) * 0.5f;
}

// Here the value is already a change, so it counts as the first delta.
InputZoomData::InputZoomData(float zoomValue) {
  UpdateZoom(zoomValue, nullptr, nullptr);
}

InputZoomData::InputZoomData(const glm::vec3& first, const glm::vec3& second)
    : previousZoomValue(GetTouchMagnitude(first, second)) {
  // This only sets the centre, because the fingers' distance has not changed yet.
  UpdateZoom(first, second, nullptr, nullptr);
}

void InputZoomData::UpdateZoom(float zoomValue, const InputTiltData* tilt,
                               const InputRotateData* rotate) {
  // Without the positions of two fingers, the centre is the mouse position.
  zoomCentre = glm::vec3(engine::GetService<engine::Input>().GetMousePosition(), 0);
  deltaZoom = zoomValue;
  // Sums the signed changes. If the distance goes from 100 to 130 and then to 120, the deltas are
  // 30 and -10, and the sum is 20.
  lifespanDeltaZoom += zoomValue;
  tiltData = tilt;
  rotateData = rotate;
}

void InputZoomData::UpdateZoom(const glm::vec3& first, const glm::vec3& second,
                               const InputTiltData* tilt, const InputRotateData* rotate) {
  const float magnitude = GetTouchMagnitude(first, second);
  UpdateZoom(magnitude - previousZoomValue, tilt, rotate);
  // Must come after the call above, which sets the centre to the mouse position.
  zoomCentre = (first + second) * 0.5f;
  previousZoomValue = magnitude;
}

float InputZoomData::GetTouchMagnitude(const glm::vec3& first, const glm::vec3& second) {
  return glm::distance(first, second);
}

InputRotateData::InputRotateData(const glm::vec2& first, const glm::vec2& second)
    : previousRotateValue(GetTouchRotate(first, second)),
      previousPanRotateValue(GetTouchPanRotate(first, second)) {
}

void InputRotateData::UpdateRotate(float rotateValue, const InputTiltData* tilt,
                                   const InputZoomData* zoom) {
  deltaRotate = rotateValue;
  tiltData = tilt;
  zoomData = zoom;
}

// Two movements can rotate: turning the fingers around each other, and moving both sideways.
void InputRotateData::UpdateRotate(const glm::vec2& first, const glm::vec2& second,
                                   const InputTiltData* tilt, const InputZoomData* zoom) {
  const float rotate = GetTouchRotate(first, second);
  const float panRotate = GetTouchPanRotate(first, second);
  // The angle from atan2 jumps between 180 and -180 degrees, so a plain subtraction could give
  // almost a full turn for a tiny movement.
  const float twist = engine::DeltaAngle(previousRotateValue, rotate);
  const float pan = engine::DeltaAngle(previousPanRotateValue, panRotate);
  // Only the larger movement counts, with its sign, and they are not added. A twist of -10 and a
  // pan of 4 give -10. If both are equally large, the pan is used.
  const float largerRotation = std::abs(twist) > std::abs(pan) ? twist : pan;
  UpdateRotate(largerRotation, tilt, zoom);
  // Both values are stored, even that of the movement that was not used. Otherwise its change
  // would pile up and show in a later update.
  previousRotateValue = rotate;
  previousPanRotateValue = panRotate;
}

// The direction from the first finger to the second, in degrees. From (100, 100) to (200, 200) it
// is 45, and with the fingers swapped it is -135.
float InputRotateData::GetTouchRotate(const glm::vec2& first, const glm::vec2& second) {
  const glm::vec2 between = second - first;
  return std::atan2(between.y, between.x) * engine::radiansToDegrees;
}

float InputRotateData::GetTouchPanRotate(const glm::vec2& first, const glm::vec2& second) {
  return (first.x + second.x) * 0.5f / GetPanRotationScale();
}

// The number of pixels per degree, chosen so that half the screen's width equals 90 degrees. On a
// screen 1800 pixels wide this is 10, so moving both fingers 100 pixels to the right gives 10
// degrees.
float InputRotateData::GetPanRotationScale() {
  return static_cast<float>(engine::GetService<engine::Screen>().width) * 0.5f / 90;
}

}  // namespace Brumbold
