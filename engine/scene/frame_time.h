#pragma once

#include <cstdint>

namespace engine {

// The time in the current frame. Get it with GetService<FrameTime>(). Any code may set the time
// scale, but only the application changes the other members.
struct FrameTime {
  // The first frame is 1.
  std::int64_t frameCount = 0;

  // `time` is the game time since the start, and `deltaTime` the length of this frame, both in
  // seconds. `timeScale` slows game time down, speeds it up or stops it. During a fixed step,
  // `deltaTime` is the length of the step.
  float time = 0;
  float deltaTime = 0;
  float timeScale = 1;

  float unscaledTime = 0;
  float unscaledDeltaTime = 0;
  float fixedDeltaTime = 0.02f;
  // How far this frame lies between the last fixed step and the next one, from 0 to 1.
  float fixedStepProgress = 0;

  // time and unscaledTime in full precision, for code that must stay exact in a long run.
  double preciseTime = 0;
  double preciseUnscaledTime = 0;
};

}  // namespace engine
