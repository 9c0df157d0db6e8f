#pragma once

#include <string>
#include <vector>

#include "engine/platform/input.h"
#include "game/program/touch_script.h"

namespace Game {

// Plays a touch script on the running game, and prints each step with the place that it meets. A
// step whose object isn't there is reported as an exception, and the others go on.
class ScriptedFinger {
 public:
  explicit ScriptedFinger(std::vector<TouchStep> steps) : steps_(std::move(steps)) {}

  // Before each frame, with the game's time at the frame's end. The input comes with that frame.
  void Play(double time);

 private:
  void Play(const TouchStep& step);
  void PlayPinch(const TouchStep& step, const glm::vec2& centre);
  // Moves a finger in a straight line, at an even speed.
  void Move(const glm::vec2& from, const glm::vec2& to, double duration);
  int TakeFinger(double duration);

  std::vector<TouchStep> steps_;
  std::size_t next_ = 0;
  double time_ = 0;
  // Until when each finger is on the screen.
  std::vector<double> busyFingers_;
};

}  // namespace Game
