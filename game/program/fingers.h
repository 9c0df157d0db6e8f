#pragma once

#include <glm/vec2.hpp>
#include <vector>

namespace Game {

// Touches the screen like the player's fingers. Each gesture begins in the next frame. Several
// gestures can run at the same time. Positions are in pixels from the lower left corner.
class Fingers {
 public:
  void Press(const glm::vec2& position, double duration) { Drag(position, position, duration); }
  // Moves one finger in a straight line at a constant speed.
  void Drag(const glm::vec2& from, const glm::vec2& to, double duration);
  // Moves two fingers, which lie side by side, away from each other or towards each other.
  // startSpread and endSpread are the distances between the fingers in pixels.
  void Pinch(const glm::vec2& centre, float startSpread, float endSpread, double duration);
  static void PressBack(double duration);

  // Whether any finger is on the screen.
  bool AreDown() const;

 private:
  int ReserveFinger(double duration);

  // For each finger, the time when it leaves the screen.
  std::vector<double> busyUntil_;
};

}  // namespace Game
