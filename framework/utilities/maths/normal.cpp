/*
 * Creates unit vectors and calculates with them. Results that may lose their unit length, such as
 * those of Cross, SlerpUnclamped, ProjectOnPlane and rotations, go through
 * FromNonNormalisedVector, which normalises them before the private constructor stores them.
 */
#include "framework/utilities/maths/normal.h"

#include <glm/geometric.hpp>

#include "engine/base/errors.h"
#include "engine/maths/interpolation.h"
#include "engine/text/culture.h"
#include "engine/text/numbers.h"

namespace Brumbold::Maths {

Normal Normal::FromNormalisedVector(const glm::vec3& vector) {
  const float magnitudeSquared = glm::dot(vector, vector);
  // Checking the squared length avoids a square root. The limits allow lengths from about 0.9995
  // to 1.0005.
  if (magnitudeSquared < 0.999f || magnitudeSquared > 1.001f) {
    throw engine::ArgumentOutOfRangeError("vector is non-normalised. magnitudeSquared=" +
                                          engine::FormatShortest(magnitudeSquared));
  }
  // Normalise the vector again, to remove the small error that is allowed.
  return FromNonNormalisedVector(vector);
}

Normal Normal::FromNonNormalisedVector(const glm::vec3& vector) {
  return Normal(engine::Normalised(vector));
}

bool Normal::operator==(const Normal& other) const {
  const glm::vec3 difference = components_ - other.components_;
  // This is a squared distance, so normals are equal if they are less than about 0.00001 apart.
  return glm::dot(difference, difference) < 1e-10f;
}

float Normal::Dot(const Normal& lhs, const Normal& rhs) {
  return glm::dot(lhs.components_, rhs.components_);
}

Normal Normal::Cross(const Normal& lhs, const Normal& rhs) {
  // The cross product of two unit vectors is as long as the sine of their angle, so it must be
  // normalised. Parallel inputs give the zero normal.
  return FromNonNormalisedVector(glm::cross(lhs.components_, rhs.components_));
}

Normal Normal::Slerp(const Normal& a, const Normal& b, float t) {
  return SlerpUnclamped(a, b, engine::Clamp01(t));
}

Normal Normal::SlerpUnclamped(const Normal& a, const Normal& b, float t) {
  return FromNonNormalisedVector(engine::SlerpUnclamped(a.components_, b.components_, t));
}

Normal Normal::ProjectOnPlane(const Normal& direction, const Normal& planeNormal) {
  // Subtracts the part of the direction that points along the plane's normal. For (0.6, 0.8, 0)
  // and `up`, the dot product is 0.8, which leaves (0.6, 0, 0), normalised to (1, 0, 0).
  return FromNonNormalisedVector(direction.components_ - planeNormal * Dot(direction, planeNormal));
}

Angle Normal::AngleBetween(const Normal& from, const Normal& to) {
  return Angle::CalculateAngleBetween(from, to);
}

std::string Normal::ToString() const {
  // Unlike Angle::ToString, this doesn't depend on the current culture.
  const engine::Culture& culture = engine::Culture::GetInvariant();
  return "(" + culture.FormatNumber(GetX(), "F1") + ", " + culture.FormatNumber(GetY(), "F1") +
         ", " + culture.FormatNumber(GetZ(), "F1") + ")";
}

Normal operator*(const glm::quat& rotation, const Normal& normal) {
  return Normal::FromNonNormalisedVector(rotation * normal.ToVector3());
}

Normal QuaternionExtensions::GetForward(const glm::quat& rotation) {
  return rotation * Normal::forward;
}

Normal QuaternionExtensions::GetRight(const glm::quat& rotation) {
  return rotation * Normal::right;
}

}  // namespace Brumbold::Maths
