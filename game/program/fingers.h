#pragma once

#include <glm/vec2.hpp>
#include <vector>

namespace Game {

// Touches the screen like the player's fingers. Each gesture begins in the next frame. Several can
// run at the same time. Positions are in pixels from the lower left corner.
class Fingers {
 public:
  void Press(const glm::vec2& position, double duration) { Drag(position, position, duration); }
  // In a straight line, at an even speed.
  void Drag(const glm::vec2& from, const glm::vec2& to, double duration);
  // Two fingers side by side. The spreads are their distance at the start and at the end, in
  // pixels.
  void Pinch(const glm::vec2& centre, float startSpread, float endSpread, double duration);
  static void PressBack(double duration);

  // Whether any finger is on the screen.
  bool AreDown() const;

 private:
  int ReserveFinger(double duration);

  // When each finger leaves the screen.
  std::vector<double> busyUntil_;
};

}  // namespace Game
