#pragma once

#include <cmath>

namespace engine {

// For movements that cover a fraction of the remaining distance in each frame. With a constant
// fraction, they would be faster at a higher frame rate. So these functions calculate the fraction
// from the elapsed time.

// Returns the share of a distance that is left after some seconds. `damping` is the time after
// which only a hundredth is left.
inline float GetRemainingFraction(float damping, float seconds) {
  constexpr float rate = 4.6051702f;  // The logarithm of 100.
  return damping > 0 ? std::exp(-rate * seconds / damping) : 0;
}

// For a movement that starts and ends slowly. Returns 0.25 if a quarter of the distance that is
// left at the time `from` is still left at the time `to`. Both are in seconds since the movement
// started.
inline float GetRemainingFraction(float damping, float from, float to) {
  return damping > 0 ? GetRemainingFraction(damping * damping, to * to - from * from) : 0;
}

}  // namespace engine
