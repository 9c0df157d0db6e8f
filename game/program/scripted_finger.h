#pragma once

#include <string>
#include <vector>

#include "game/program/fingers.h"
#include "game/program/touch_script.h"

namespace Game {

// Runs a touch script in the game, and prints each step with the position that it touches. If the
// object of a step isn't there, reports an exception and goes on with the next step.
class ScriptedFinger {
 public:
  explicit ScriptedFinger(std::vector<TouchStep> steps) : steps_(std::move(steps)) {}

  // To be called before each frame, with the game time at the end of that frame. Runs the steps
  // that are due by then.
  void Play(double time);

 private:
  // Start the gesture. Return a text to print behind the step, such as the touched places.
  std::string PlayStep(const TouchStep& step);
  std::string Drag(const TouchStep& step);

  std::vector<TouchStep> steps_;
  std::size_t next_ = 0;
  Fingers fingers_;
};

}  // namespace Game
