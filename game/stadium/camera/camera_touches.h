#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <optional>

#include "engine/platform/input.h"

namespace Game {

// The fingers that move the stadium's camera: the first two, from the moment when one of them
// touches the world and not an element in front of it.
class CameraTouches {
 public:
  CameraTouches() { Reset(); }

  // Forgets all fingers. They count again when they next move.
  void Reset();
  // Those that are down count, too, although they began on an element.
  void TakeOver() { active_ = true; }
  // Once a frame, with the player's touches.
  void Update();

  // Those included that were lifted in this frame after a last way.
  int GetCount() const { return count_; }
  bool AreDown() const;
  // Both are zero without a finger; in pixels.
  glm::vec2 GetAveragePosition() const;
  glm::vec2 GetAverageDelta() const;

  struct Pinch {
    // How much nearer the fingers have come to each other, in pixels.
    float closer = 0;
    // How far they have turned clockwise, in degrees.
    float turn = 0;
  };
  // Since the last call, or since the second finger came. The wheel of a mouse pinches too. Empty
  // without either.
  std::optional<Pinch> TakePinch();

 private:
  // The view stands still while a finger only slips.
  void HoldSlip();
  void MeasureFrom(const glm::vec2& between);

  // By the number of the finger.
  std::array<engine::Touch, 2> touches_;
  int count_ = 0;
  // A gesture that began in the world is under way.
  bool active_ = false;
  // The finger that went down last, and where, as long as that may still be a click.
  std::optional<engine::Touch> press_;
  glm::vec2 lastBetween_{0};
  float lastDistance_ = 0;
  // By how many pixels the wheel has spread the fingers since the last pinch.
  float wheelWay_ = 0;
};

}  // namespace Game
