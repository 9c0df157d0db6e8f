#pragma once

#include <string>
#include <vector>

#include "game/program/fingers.h"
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

  std::vector<TouchStep> steps_;
  std::size_t next_ = 0;
  double time_ = 0;
  Fingers fingers_;
};

}  // namespace Game
