#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <string>

#include "framework/utilities/maths/angle.h"

namespace Brumbold::Maths {

// A direction as a unit vector. It is zero if the original vector was too short to be normalised.
class Normal {
 public:
  static const Normal up;
  static const Normal down;
  static const Normal left;
  static const Normal right;
  static const Normal forward;
  static const Normal back;

  constexpr Normal() = default;

  // Throws ArgumentOutOfRangeError unless the squared length is 1, with a tolerance of 0.001.
  static Normal FromNormalisedVector(const glm::vec3& vector);
  static Normal FromNormalisedVector(float x, float y, float z) {
    return FromNormalisedVector(glm::vec3(x, y, z));
  }
  static Normal FromNonNormalisedVector(const glm::vec3& vector);
  static Normal FromNonNormalisedVector(float x, float y, float z) {
    return FromNonNormalisedVector(glm::vec3(x, y, z));
  }
  static Normal FromVectorBetween(const glm::vec3& from, const glm::vec3& to) {
    return FromNonNormalisedVector(to - from);
  }

  constexpr float GetX() const { return components_.x; }
  constexpr float GetY() const { return components_.y; }
  constexpr float GetZ() const { return components_.z; }
  constexpr const glm::vec3& ToVector3() const { return components_; }
  constexpr operator const glm::vec3&() const {
    return components_;
  }  // NOLINT: implicit on purpose.

  glm::vec3 operator*(float scale) const { return components_ * scale; }

  // Compares with a tolerance for rounding errors, so don't use normals as keys of a hash map.
  bool operator==(const Normal& other) const;

  static float Dot(const Normal& lhs, const Normal& rhs);
  static Normal Cross(const Normal& lhs, const Normal& rhs);

  static Normal Slerp(const Normal& a, const Normal& b, float t);
  static Normal SlerpUnclamped(const Normal& a, const Normal& b, float t);

  static Normal ProjectOnPlane(const Normal& direction, const Normal& planeNormal);
  static Angle AngleBetween(const Normal& from, const Normal& to);

  std::string ToString() const;

 private:
  explicit constexpr Normal(const glm::vec3& unitVector) : components_(unitVector) {}

  glm::vec3 components_{0};
};

inline constexpr Normal Normal::up(glm::vec3(0, 1, 0));
inline constexpr Normal Normal::down(glm::vec3(0, -1, 0));
inline constexpr Normal Normal::left(glm::vec3(-1, 0, 0));
inline constexpr Normal Normal::right(glm::vec3(1, 0, 0));
inline constexpr Normal Normal::forward(glm::vec3(0, 0, 1));
inline constexpr Normal Normal::back(glm::vec3(0, 0, -1));

Normal operator*(const glm::quat& rotation, const Normal& normal);

namespace QuaternionExtensions {

Normal GetForward(const glm::quat& rotation);
Normal GetRight(const glm::quat& rotation);

}  // namespace QuaternionExtensions

}  // namespace Brumbold::Maths
