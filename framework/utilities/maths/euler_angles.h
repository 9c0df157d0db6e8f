/*
 * Groups three Angle values into one rotation that can be created from radians or degrees, scaled,
 * added and converted. The vector overloads forward to the versions with three floats, so the
 * conversion of units stays in Angle.
 */
#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <string>

#include "framework/utilities/maths/angle.h"

namespace Brumbold::Maths {

// Rotation angles around the three axes.
struct EulerAngles {
  Angle x;
  Angle y;
  Angle z;

  // Only declared here, because the struct is still incomplete inside its own body. The definition
  // follows below it.
  static const EulerAngles zero;

  static EulerAngles FromAngles(Angle x, Angle y, Angle z) { return {x, y, z}; }
  static EulerAngles FromRadians(float x, float y, float z);
  static EulerAngles FromRadians(const glm::vec3& radians) {
    return FromRadians(radians.x, radians.y, radians.z);
  }
  static EulerAngles FromDegrees(float x, float y, float z);
  static EulerAngles FromDegrees(const glm::vec3& degrees) {
    return FromDegrees(degrees.x, degrees.y, degrees.z);
  }

  glm::vec3 ToRadians() const { return {x.ToRadians(), y.ToRadians(), z.ToRadians()}; }
  glm::vec3 ToDegrees() const { return ToRadians() * engine::radiansToDegrees; }
  // Rotates around the z axis first, then around x, then around y.
  glm::quat ToQuaternion() const;

  EulerAngles operator*(float scale) const { return {x * scale, y * scale, z * scale}; }
  EulerAngles operator/(float scale) const { return {x / scale, y / scale, z / scale}; }
  // Adds axis by axis. This is generally not the same as performing one rotation after the other,
  // for which quaternions must be multiplied.
  EulerAngles operator+(const EulerAngles& other) const {
    return {x + other.x, y + other.y, z + other.z};
  }
  EulerAngles operator-(const EulerAngles& other) const {
    return {x - other.x, y - other.y, z - other.z};
  }

  std::string ToString() const;
};

// The empty braces leave each Angle at its default of 0 radians.
inline constexpr EulerAngles EulerAngles::zero{};

}  // namespace Brumbold::Maths
