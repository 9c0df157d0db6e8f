/*
 * Builds Euler angles from plain numbers and converts them to quaternions and text, leaving the
 * unit conversion and number format to Angle.
 */
#include "framework/utilities/maths/euler_angles.h"

#include "engine/maths/rotation.h"

namespace Brumbold::Maths {

EulerAngles EulerAngles::FromRadians(float x, float y, float z) {
  return {Angle::FromRadians(x), Angle::FromRadians(y), Angle::FromRadians(z)};
}

EulerAngles EulerAngles::FromDegrees(float x, float y, float z) {
  return {Angle::FromDegrees(x), Angle::FromDegrees(y), Angle::FromDegrees(z)};
}

glm::quat EulerAngles::ToQuaternion() const {
  // RotationFromEuler is given degrees, although the angles are stored in radians.
  return engine::RotationFromEuler(ToDegrees());
}

std::string EulerAngles::ToString() const {
  return "{" + x.ToString() + ", " + y.ToString() + ", " + z.ToString() + "}";
}

}  // namespace Brumbold::Maths
