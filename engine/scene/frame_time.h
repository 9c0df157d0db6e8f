#pragma once

#include <cstdint>

namespace engine {

// What time it is in the frame that runs now. A service; only the frame changes it, but for the
// time scale.
struct FrameTime {
  // The first frame is 1.
  std::int64_t frameCount = 0;

  // Seconds since the start, and of this frame, slowed, sped up or stopped by the time scale.
  // During a fixed step the frame time is the step's.
  float time = 0;
  float deltaTime = 0;
  float timeScale = 1;

  float unscaledTime = 0;
  float unscaledDeltaTime = 0;
  float fixedDeltaTime = 0.02f;
  // How far this frame lies between the last fixed step and the next one, from 0 to 1.
  float betweenFixedSteps = 0;

  // The same clocks in full precision, for what has to stay exact over a long run.
  double preciseTime = 0;
  double preciseUnscaledTime = 0;
};

}  // namespace engine
