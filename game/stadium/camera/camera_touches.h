#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <optional>

#include "engine/platform/input.h"

namespace Game {

// The fingers that move the stadium's camera: the first two on the screen. They are ignored until
// one of them has touched the world rather than a UI element.
class CameraTouches {
 public:
  CameraTouches() { Reset(); }

  // Forgets all fingers until the next Update.
  void Reset();
  // Call this once per frame.
  void Update();

  // The number of fingers that move the camera.
  int GetCount() const { return count_; }
  // In pixels. Both are zero if there is no finger.
  glm::vec2 GetAveragePosition() const;
  glm::vec2 GetAverageDelta() const;

  struct Pinch {
    // How many pixels the fingers have moved towards each other. Negative if they have moved apart.
    float closer = 0;
    // How many degrees the fingers have turned clockwise.
    float turn = 0;
  };
  // Returns how the two fingers have moved since the last call, or since the second finger came
  // down. Turning the mouse wheel also counts as a pinch. Empty if there was no pinch.
  std::optional<Pinch> TakePinch();

 private:
  void ForgetFingers();
  void UpdateFingers();
  void UpdateFinger(const engine::Touch& touch);
  bool IsAnyDown() const;
  void SetPinchStart(const glm::vec2& between);

  // The index is the finger's ID.
  std::array<engine::Touch, 2> touches_;
  int count_ = 0;
  // Whether the fingers move the view. False until a finger touches the world rather than a UI
  // element.
  bool movesView_ = false;
  glm::vec2 lastFingerOffset_{0};
  float lastFingerDistance_ = 0;
  // How much the mouse wheel has zoomed since the last call of TakePinch: the distance in pixels by
  // which two fingers would have to move apart to zoom as much.
  float wheelDistance_ = 0;
};

}  // namespace Game
