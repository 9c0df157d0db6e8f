#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "engine/maths/colour.h"

namespace engine {

struct DebugLine {
  glm::vec3 start{0};
  glm::vec3 end{0};
  Colour colour = white;
  // Seconds of real time; 0 for one frame.
  float duration = 0;
  // Whether things in front hide the line.
  bool depthTest = true;
};

// Lines in the world for debugging. They are only drawn while `visible` is true, which a
// command-line option for developers sets. Get them with GetService<DebugLines>().
class DebugLines {
 public:
  DebugLines();

  void Add(const DebugLine& line) { lines_.push_back(line); }
  // Returns the lines in the order in which they were added, with the remaining time as `duration`.
  const std::vector<DebugLine>& GetLines() const { return lines_; }

  bool visible = false;

 private:
  std::vector<DebugLine> lines_;
};

}  // namespace engine
