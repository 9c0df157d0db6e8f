#pragma once

#include "engine/base/random.h"

namespace Brumbold::ExtensionMethods {

// To that many decimal places, halves to the even neighbour, in single precision throughout.
// Negative digits round to tens, hundreds and so on.
float Round(float value, int digits);

// A number with `precision` decimal places from the first limit, included, to the second, excluded.
float Next(engine::Random& generator, float minValue, float maxValue, int precision);

// Easing curves over t from 0 to 1.
float EaseIn(float t);
float EaseOut(float t);
float EaseInOut(float t);
// Up from 0 to 1 in the middle, and back.
float Spike(float t);

}  // namespace Brumbold::ExtensionMethods
