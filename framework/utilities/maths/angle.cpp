#include "framework/utilities/maths/angle.h"

#include <algorithm>

#include "engine/maths/interpolation.h"
#include "engine/text/culture.h"
#include "framework/utilities/maths/normal.h"

namespace Brumbold::Maths {

float Angle::Normalise(Angle unit, bool clamp) const {
  const float ratio = *this / unit;
  return clamp ? std::clamp(ratio, -1.0f, 1.0f) : ratio;
}

Angle Angle::Lerp(Angle from, Angle to, float t) {
  return LerpUnclamped(from, to, engine::Clamp01(t));
}

Angle Angle::LerpUnclamped(Angle from, Angle to, float t) {
  return from + (to - from) * t;
}

Angle Angle::CalculateAngleBetween(const Normal& normal1, const Normal& normal2) {
  // Rounding errors can make the dot product slightly larger than 1.
  return Acos(std::clamp(Normal::Dot(normal1, normal2), -1.0f, 1.0f));
}

Angle Angle::CalculateAngleBetween(const glm::vec3& vector1, const glm::vec2& vector2) {
  return CalculateAngleBetween(Normal::FromNonNormalisedVector(vector1),
                               Normal::FromNonNormalisedVector(glm::vec3(vector2, 0)));
}

std::string Angle::ToString() const {
  return engine::Culture::GetCurrent().FormatNumber(ToDegrees(), "N1") + "°";
}

}  // namespace Brumbold::Maths
