#pragma once

#include <cmath>
#include <compare>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>

#include "engine/maths/vectors.h"

namespace Brumbold::Maths {

class Normal;

// An angle, stored in radians. It is never wrapped to a single turn: 7 radians stay 7 radians.
// Comparisons are exact, without a tolerance for rounding errors.
class Angle {
 public:
  static const Angle zero;
  static const Angle degrees0;
  static const Angle degrees90;
  static const Angle degrees180;
  static const Angle degrees270;
  static const Angle degrees360;
  static const Angle radians0;
  static const Angle radiansPiOver2;
  static const Angle radiansPi;
  static const Angle radians3PiOver2;
  static const Angle radians2Pi;

  constexpr Angle() = default;

  static constexpr Angle FromRadians(float radians) { return Angle(radians); }
  static constexpr Angle FromDegrees(float degrees) {
    return Angle(degrees * engine::degreesToRadians);
  }

  constexpr float ToRadians() const { return radians_; }
  constexpr float ToDegrees() const { return radians_ * engine::radiansToDegrees; }

  Angle Abs() const { return Angle(std::abs(radians_)); }
  Angle Clamp(Angle min, Angle max) const {
    if (*this < min) {
      return min;
    }
    return *this > max ? max : *this;
  }
  // Returns this angle divided by `unit`, and clamps the result to -1..1 if `clamp` is true.
  float Normalise(Angle unit, bool clamp) const;

  float Cos() const { return std::cos(radians_); }
  float Sin() const { return std::sin(radians_); }
  float Tan() const { return std::tan(radians_); }
  static Angle Acos(float cosine) { return Angle(std::acos(cosine)); }
  static Angle Asin(float sine) { return Angle(std::asin(sine)); }
  static Angle Atan(float tangent) { return Angle(std::atan(tangent)); }
  static Angle Atan(float y, float x) { return Angle(std::atan2(y, x)); }

  constexpr auto operator<=>(const Angle&) const = default;

  constexpr Angle operator*(float scale) const { return Angle(radians_ * scale); }
  constexpr Angle operator/(float scale) const { return Angle(radians_ / scale); }
  constexpr float operator/(Angle unit) const { return radians_ / unit.radians_; }
  constexpr Angle operator+(Angle other) const { return Angle(radians_ + other.radians_); }
  constexpr Angle operator-(Angle other) const { return Angle(radians_ - other.radians_); }
  constexpr Angle operator-() const { return Angle(-radians_); }

  // Lerp and LerpUnclamped interpolate the plain numbers and don't wrap around: from 350 to 10
  // degrees, they pass 180.
  static Angle Lerp(Angle from, Angle to, float t);
  static Angle LerpUnclamped(Angle from, Angle to, float t);

  // Returns an angle from 0 to pi.
  static Angle CalculateAngleBetween(const Normal& normal1, const Normal& normal2);
  // Uses 0 as the z component of `vector2`.
  static Angle CalculateAngleBetween(const glm::vec3& vector1, const glm::vec2& vector2);

  // In degrees with one decimal place, formatted for the current culture.
  std::string ToString() const;

 private:
  explicit constexpr Angle(float radians) : radians_(radians) {}

  float radians_ = 0;
};

inline constexpr Angle Angle::zero(0.0f);
inline constexpr Angle Angle::degrees0(0.0f);
inline constexpr Angle Angle::degrees90(1.5707964f);
inline constexpr Angle Angle::degrees180(3.1415927f);
inline constexpr Angle Angle::degrees270(4.712389f);
inline constexpr Angle Angle::degrees360(6.2831855f);
inline constexpr Angle Angle::radians0 = degrees0;
inline constexpr Angle Angle::radiansPiOver2 = degrees90;
inline constexpr Angle Angle::radiansPi = degrees180;
inline constexpr Angle Angle::radians3PiOver2 = degrees270;
inline constexpr Angle Angle::radians2Pi = degrees360;

}  // namespace Brumbold::Maths
