#pragma once

#include <algorithm>
#include <cmath>

namespace Brumbold::Helper::MathfHelper {

inline float Max(float a, float b) {
  return a > b ? a : b;
}
inline float Min(float a, float b) {
  return a < b ? a : b;
}
// Max and Min return `b` if either argument is NaN.
inline double Max(double a, double b) {
  return a > b ? a : b;
}
inline double Min(double a, double b) {
  return a < b ? a : b;
}

inline double Abs(double d) {
  return std::abs(d);
}

// NaN stays NaN.
inline double Clamp01(double value) {
  return std::clamp(value, 0.0, 1.0);
}

// Clamps `t` to 0..1.
inline double Lerp(double a, double b, double t) {
  return (b - a) * Clamp01(t) + a;
}

}  // namespace Brumbold::Helper::MathfHelper
