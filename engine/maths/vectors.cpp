/*
 * Calculates directions, angles and interpolations for vectors, including those too short to have
 * a direction. Normalising turns such a vector into 0, and the angle functions then return 0
 * degrees. The interpolation turns the direction and blends the length separately, and needs a
 * perpendicular vector if the ends are opposite.
 */
#include "engine/maths/vectors.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace engine {

namespace {

constexpr float minLengthWithDirection = 1e-5f;

template <typename Vector>
Vector NormalisedVector(const Vector& vector) {
  const float length = glm::length(vector);
  return length > minLengthWithDirection ? vector / length : Vector(0);
}

template <typename Vector>
float AngleBetweenVectors(const Vector& from, const Vector& to) {
  const Vector fromDirection = NormalisedVector(from);
  const Vector toDirection = NormalisedVector(to);
  if (fromDirection == Vector(0) || toDirection == Vector(0)) {
    return 0;
  }
  // Rounding can put the product slightly above 1, where acos would return NaN.
  const float cosine = std::clamp(glm::dot(fromDirection, toDirection), -1.0f, 1.0f);
  return std::acos(cosine) * radiansToDegrees;
}

}  // namespace

glm::vec2 Normalised(const glm::vec2& vector) {
  return NormalisedVector(vector);
}

glm::vec3 Normalised(const glm::vec3& vector) {
  return NormalisedVector(vector);
}

float AngleBetween(const glm::vec2& from, const glm::vec2& to) {
  return AngleBetweenVectors(from, to);
}

float AngleBetween(const glm::vec3& from, const glm::vec3& to) {
  return AngleBetweenVectors(from, to);
}

float SignedAngle(const glm::vec2& from, const glm::vec2& to) {
  const float angle = AngleBetween(from, to);
  // The sign of the cross product tells the side: from (1, 0) to (0, 1) it is 1, so the angle is
  // +90 degrees.
  return from.x * to.y - from.y * to.x < 0 ? -angle : angle;
}

glm::vec3 SlerpUnclamped(const glm::vec3& from, const glm::vec3& to, float fraction) {
  const float fromLength = glm::length(from);
  const float toLength = glm::length(to);
  // Written as a negation so that a NaN length also takes this branch.
  if (!(fromLength > minLengthWithDirection && toLength > minLengthWithDirection)) {
    // One of the vectors has no direction, so interpolate along a straight line.
    return from + (to - from) * fraction;
  }
  const glm::vec3 start = from / fromLength;
  const glm::vec3 end = to / toLength;
  const float length = fromLength + (toLength - fromLength) * fraction;
  const float cosine = glm::dot(start, end);
  // The part of `end` that is perpendicular to `start`.
  const glm::vec3 across = end - start * cosine;
  const float sine = glm::length(across);
  constexpr float minSine = 1e-6f;
  const bool isParallel = sine < minSine;
  if (isParallel && cosine > 0) {
    return start * length;
  }
  // Between opposite vectors, any side will do.
  const glm::vec3 side = isParallel ? AnyPerpendicular(start) : across / sine;
  // For perpendicular vectors, a fraction of 0.5 turns by 45 degrees. A fraction above 1 turns
  // past the end.
  const float angle = std::atan2(sine, cosine) * fraction;
  return (start * std::cos(angle) + side * std::sin(angle)) * length;
}

// The vector must not be 0, because its cross product would be 0 too and has no direction to
// normalise.
glm::vec3 AnyPerpendicular(const glm::vec3& vector) {
  // Use the axis that is least parallel to the vector, so that the cross product is never close to
  // 0.
  const glm::vec3 size = glm::abs(vector);
  glm::vec3 axis = forwardAxis;
  if (size.y <= size.x && size.y <= size.z) {
    axis = upAxis;
  } else if (size.x <= size.z) {
    axis = rightAxis;
  }
  return glm::normalize(glm::cross(vector, axis));
}

}  // namespace engine
