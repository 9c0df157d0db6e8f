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

// Lines in the world that help developers to see what code computes. A service. Players never see
// them: the picture shows them only while they are visible.
class DebugLines {
 public:
  DebugLines();

  void Add(const DebugLine& line) { lines_.push_back(line); }
  // In the order of their addition, with the time that is left to each.
  const std::vector<DebugLine>& GetLines() const { return lines_; }

  bool visible = false;

 private:
  std::vector<DebugLine> lines_;
};

}  // namespace engine
