#pragma once

#include <glm/vec2.hpp>
#include <vector>

namespace Game {

// A hand that touches the screen in place of the player's. Each gesture begins with the coming
// frame; several may go on at once. Positions are pixels from the lower left corner.
class Fingers {
 public:
  void Press(const glm::vec2& position, double duration) { Drag(position, position, duration); }
  // In a straight line, at an even speed.
  void Drag(const glm::vec2& from, const glm::vec2& to, double duration);
  // Two fingers side by side, so many pixels apart at the start and at the end.
  void Pinch(const glm::vec2& centre, float startSpread, float endSpread, double duration);
  static void PressBack(double duration);

  // Whether any finger is on the screen.
  bool AreDown() const;

 private:
  int Take(double duration);

  // Until when each finger is on the screen.
  std::vector<double> busy_;
};

}  // namespace Game
