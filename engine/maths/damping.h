#pragma once

#include <cmath>

namespace engine {

// For movements that cover a share of the remaining distance. A fixed share per frame would make
// them faster at a higher frame rate. These functions return the share for a length of time, so the
// result does not depend on the frame rate.

// Returns the share of a distance that is left after some seconds. `damping` is the time after
// which only a hundredth is left.
inline float GetRemainingFraction(float damping, float seconds) {
  constexpr float rate = 4.6051702f;  // The logarithm of 100.
  return damping > 0 ? std::exp(-rate * seconds / damping) : 0;
}

// The same for a movement that starts slowly and gets faster: returns the share of the distance at
// the time `from` that is left at the time `to`. Both times count from the start of the movement.
inline float GetRemainingFraction(float damping, float from, float to) {
  return damping > 0 ? GetRemainingFraction(damping * damping, to * to - from * from) : 0;
}

}  // namespace engine
