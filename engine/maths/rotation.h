#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/maths/vectors.h"

namespace engine {

// Rotations are unit quaternions; `rotation * vector` turns the vector, and `a * b` turns by b
// first. Seen against its axis' direction, a positive angle turns clockwise, as the left-handed
// world asks. All angles are degrees.

inline constexpr glm::quat noRotation(1, 0, 0, 0);

// Turns about the z axis, then x, then y; each axis is the world's.
glm::quat RotationFromEuler(const glm::vec3& degrees);

// The angles from which RotationFromEuler makes this rotation: each at least 0 and below 360.
// Looking straight up or down, z is 0 and y holds the whole turn.
glm::vec3 EulerFromRotation(const glm::quat& rotation);

// Points the forward axis along `forward` and the up axis as near to `up` as that leaves free. No
// rotation when `forward` has no direction; the shortest turn when both lie on one line.
glm::quat LookRotation(const glm::vec3& forward, const glm::vec3& up = upAxis);

glm::quat AngleAxis(float degrees, const glm::vec3& axis);

// The shortest turn from one direction to the other; none when either has no direction.
glm::quat FromToRotation(const glm::vec3& from, const glm::vec3& to);

// Along the shorter way, with the fraction held to 0..1.
glm::quat Slerp(const glm::quat& from, const glm::quat& to, float fraction);
glm::quat SlerpUnclamped(const glm::quat& from, const glm::quat& to, float fraction);

// Degrees from 0 to 180.
float AngleBetween(const glm::quat& from, const glm::quat& to);

inline glm::vec3 GetForward(const glm::quat& rotation) {
  return rotation * forwardAxis;
}
inline glm::vec3 GetRight(const glm::quat& rotation) {
  return rotation * rightAxis;
}
inline glm::vec3 GetUp(const glm::quat& rotation) {
  return rotation * upAxis;
}

}  // namespace engine
