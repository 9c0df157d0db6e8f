#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/maths/vectors.h"

namespace engine {

// Rotations are unit quaternions: `rotation * vector` turns the vector, and `a * b` applies b
// first. All angles are in degrees. Positive angles turn clockwise if the axis points towards you,
// because the world is left-handed.

inline constexpr glm::quat noRotation(1, 0, 0, 0);

// Converts Euler angles: rotates around the z axis, then x, then y. These are the axes of the
// world, not those of the object.
glm::quat RotationFromEuler(const glm::vec3& degrees);

// Returns angles for RotationFromEuler, each at least 0 and below 360. If the rotation looks
// straight up or down, several combinations of y and z are right. The result is the one with a z of
// 0.
glm::vec3 EulerFromRotation(const glm::quat& rotation);

// Returns the rotation that looks along `forward`, with its up axis as close to `up` as possible.
// If `forward` and `up` are parallel, returns the shortest rotation to `forward`. If `forward` is
// 0, returns noRotation.
glm::quat LookRotation(const glm::vec3& forward, const glm::vec3& up = upAxis);

glm::quat AngleAxis(float degrees, const glm::vec3& axis);

// Returns the shortest rotation from one direction to the other, or noRotation if one of the
// vectors is 0.
glm::quat FromToRotation(const glm::vec3& from, const glm::vec3& to);

// Interpolates along the shorter way. Slerp clamps the fraction to 0..1.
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
