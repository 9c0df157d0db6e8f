#pragma once

#include "engine/base/random.h"

namespace Brumbold::ExtensionMethods {

// Rounds to `digits` decimal places, with halfway values rounded to the even digit. If `digits` is
// negative, rounds to tens, hundreds and so on. Calculates in single precision.
float Round(float value, int digits);

// Returns a random number with `precision` decimal places. `minValue` is inclusive, `maxValue` is
// exclusive.
float Next(engine::Random& generator, float minValue, float maxValue, int precision);

// Easing curves over t from 0 to 1.
float EaseIn(float t);
float EaseOut(float t);
float EaseInOut(float t);
// Rises from 0 to 1 at t = 0.5, then falls back to 0.
float Spike(float t);

}  // namespace Brumbold::ExtensionMethods
