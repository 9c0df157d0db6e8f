#include "engine/maths/rotation.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <glm/mat3x3.hpp>

namespace engine {

namespace {

// Rounding can turn an angle of 0 into a tiny negative one. This must not become nearly 360,
// because some callers blend angles as plain numbers.
float ToPositiveDegrees(double radians) {
  constexpr double smallestNegative = -1e-3;
  const double degrees = glm::degrees(radians);
  if (degrees >= 0) {
    return static_cast<float>(degrees);
  }
  return degrees > smallestNegative ? 0.0f : static_cast<float>(degrees + 360);
}

}  // namespace

glm::quat RotationFromEuler(const glm::vec3& degrees) {
  // The cosine and sine of half of each angle, as quaternions need them.
  glm::dvec3 cosine(1);
  glm::dvec3 sine(0);
  for (int axis = 0; axis < 3; ++axis) {
    // Skip axes without a rotation to save time, because animations call this for every limb.
    if (degrees[axis] != 0) {
      const double half = glm::radians(static_cast<double>(degrees[axis])) * 0.5;
      cosine[axis] = std::cos(half);
      sine[axis] = std::sin(half);
    }
  }
  const glm::dquat aboutX(cosine.x, sine.x, 0, 0);
  const glm::dquat aboutY(cosine.y, 0, sine.y, 0);
  const glm::dquat aboutZ(cosine.z, 0, 0, sine.z);
  // The rotation on the right comes first: Z, then X, then Y.
  return glm::quat(aboutY * aboutX * aboutZ);
}

glm::vec3 EulerFromRotation(const glm::quat& rotation) {
  // Multiplying the rotations around the y, x and z axes, in this order, gives a quaternion with:
  //
  //   q.w + q.x = differenceScale * cos(difference)
  //   q.y - q.z = differenceScale * sin(difference)
  //   q.w - q.x = sumScale * cos(sum)
  //   q.y + q.z = sumScale * sin(sum)
  //
  // For the angles x, y and z, the names stand for:
  //
  //   difference        (y - z) / 2
  //   sum               (y + z) / 2
  //   differenceScale   cos(x / 2) + sin(x / 2)
  //   sumScale          cos(x / 2) - sin(x / 2)
  //
  // One of the scales is 0 if the rotation looks straight up or down. That case is handled below.
  const glm::dquat q(rotation);
  const double differenceScale = std::hypot(q.w + q.x, q.y - q.z);
  const double sumScale = std::hypot(q.w - q.x, q.y + q.z);
  double difference = std::atan2(q.y - q.z, q.w + q.x);
  double sum = std::atan2(q.y + q.z, q.w - q.x);
  double x = 2 * std::atan2(differenceScale - sumScale, differenceScale + sumScale);

  constexpr double pole = 1e-5;
  if (sumScale < pole * differenceScale) {
    sum = difference;
    x = glm::half_pi<double>();
  } else if (differenceScale < pole * sumScale) {
    difference = sum;
    x = -glm::half_pi<double>();
  }

  const double y = std::remainder(sum + difference, glm::two_pi<double>());
  const double z = std::remainder(sum - difference, glm::two_pi<double>());
  return {ToPositiveDegrees(x), ToPositiveDegrees(y), ToPositiveDegrees(z)};
}

glm::quat LookRotation(const glm::vec3& forward, const glm::vec3& up) {
  const glm::vec3 direction = Normalised(forward);
  const glm::vec3 right = Normalised(glm::cross(Normalised(up), direction));
  if (right == glm::vec3(0)) {
    // `forward` and `up` are parallel, or one of them is 0.
    return FromToRotation(forwardAxis, direction);
  }
  return glm::normalize(glm::quat_cast(glm::mat3(right, glm::cross(direction, right), direction)));
}

glm::quat AngleAxis(float degrees, const glm::vec3& axis) {
  const glm::vec3 direction = Normalised(axis);
  if (direction == glm::vec3(0)) {
    return noRotation;
  }
  const double half = glm::radians(static_cast<double>(degrees)) * 0.5;
  return glm::quat(static_cast<float>(std::cos(half)),
                   direction * static_cast<float>(std::sin(half)));
}

glm::quat FromToRotation(const glm::vec3& from, const glm::vec3& to) {
  const glm::vec3 start = Normalised(from);
  const glm::vec3 end = Normalised(to);
  if (start == glm::vec3(0) || end == glm::vec3(0)) {
    return noRotation;
  }
  const float scale = 1 + glm::dot(start, end);
  constexpr float opposite = 1e-6f;
  if (scale < opposite) {
    // The directions are opposite. Turn by 180 degrees around any perpendicular axis.
    return glm::quat(0, AnyPerpendicular(start));
  }
  // The quaternion needs the cosine and the sine of half the angle a. Their ratio is the same as
  // that of 1 + cos(a) and sin(a), so only the length has to be corrected.
  return glm::normalize(glm::quat(scale, glm::cross(start, end)));
}

glm::quat Slerp(const glm::quat& from, const glm::quat& to, float fraction) {
  return SlerpUnclamped(from, to, std::clamp(fraction, 0.0f, 1.0f));
}

glm::quat SlerpUnclamped(const glm::quat& from, const glm::quat& to, float fraction) {
  return glm::normalize(glm::slerp(from, to, fraction));
}

float AngleBetween(const glm::quat& from, const glm::quat& to) {
  const glm::quat turn = glm::conjugate(from) * to;
  const float half = std::atan2(glm::length(glm::vec3(turn.x, turn.y, turn.z)), std::abs(turn.w));
  return 2 * half * radiansToDegrees;
}

}  // namespace engine
