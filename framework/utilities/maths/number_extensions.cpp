/*
 * Rounds and draws decimal numbers by scaling them with a power of ten, and shapes values with
 * easing curves that are all built from EaseIn and Flip.
 */
#include "framework/utilities/maths/number_extensions.h"

#include <cmath>

#include "engine/maths/interpolation.h"
#include "engine/text/numbers.h"

namespace Brumbold {

namespace {

float PowerOfTen(int exponent) {
  return std::pow(10.0f, static_cast<float>(exponent));
}

float Flip(float x) {
  return 1 - x;
}

}  // namespace

float ExtensionMethods::Round(float value, int digits) {
  const float scale = PowerOfTen(digits);
  return engine::RoundHalfToEven(value * scale) / scale;
}

float ExtensionMethods::Next(engine::Random& generator, float minValue, float maxValue,
                             int precision) {
  const float scale = PowerOfTen(precision);
  // Draws a whole number of decimal steps. For 0.5 to 1.25 with precision 2, it draws from 50 to
  // 124, which gives 0.5 to 1.24.
  const int drawn = generator.Range(engine::SaturatingCast<int>(minValue * scale),
                                    engine::SaturatingCast<int>(maxValue * scale));
  return static_cast<float>(drawn) / scale;
}

float ExtensionMethods::EaseIn(float t) {
  return t * t;
}

float ExtensionMethods::EaseOut(float t) {
  // Mirrors EaseIn in both directions: 0.25 becomes 0.75, then 0.5625, then 0.4375.
  return Flip(EaseIn(Flip(t)));
}

float ExtensionMethods::EaseInOut(float t) {
  return engine::Lerp(EaseIn(t), EaseOut(t), t);
}

float ExtensionMethods::Spike(float t) {
  return t <= 0.5f ? EaseIn(2 * t) : EaseIn(2 * Flip(t));
}

}  // namespace Brumbold
