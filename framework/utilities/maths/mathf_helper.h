#pragma once

#include <cmath>

namespace Brumbold::Helper::MathfHelper {

inline float Max(float a, float b) {
  return a > b ? a : b;
}
inline float Min(float a, float b) {
  return a < b ? a : b;
}
// When either is not a number, the result is the second.
inline double Max(double a, double b) {
  return a > b ? a : b;
}
inline double Min(double a, double b) {
  return a < b ? a : b;
}

inline double Abs(double d) {
  return std::abs(d);
}

// A value that is not a number stays so.
inline double Clamp01(double value) {
  return value < 0 ? 0.0 : value > 1 ? 1.0 : value;
}

// With t held to 0..1.
inline double Lerp(double a, double b, double t) {
  return (b - a) * Clamp01(t) + a;
}

}  // namespace Brumbold::Helper::MathfHelper
