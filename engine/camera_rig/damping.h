#pragma once

#include <cmath>

namespace engine {

// Which share of a distance is left after some seconds, when the damping is the time in which all
// but a hundredth of it goes. The result does not depend on how the time is cut into frames.
inline float GetShareLeft(float damping, float seconds) {
  constexpr float rate = 4.6051702f;  // The logarithm of 100.
  return damping > 0 ? std::exp(-rate * seconds / damping) : 0;
}

}  // namespace engine
