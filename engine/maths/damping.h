#pragma once

#include <cmath>

namespace engine {

// What moves by a share of its distance must not do so once a frame: on a fast screen it would
// arrive sooner. These tell the share for a length of time; the result does not depend on how that
// is cut into frames.

// Which share of a distance is left after some seconds, when the damping is the time in which all
// but a hundredth of it goes.
inline float GetShareLeft(float damping, float seconds) {
  constexpr float rate = 4.6051702f;  // The logarithm of 100.
  return damping > 0 ? std::exp(-rate * seconds / damping) : 0;
}

// The same for what begins gently and is drawn ever harder: which share of the distance at the time
// `from` is left at the time `to`, both counted from the beginning.
inline float GetShareLeft(float damping, float from, float to) {
  return damping > 0 ? GetShareLeft(damping * damping, to * to - from * from) : 0;
}

}  // namespace engine
