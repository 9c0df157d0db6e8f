#pragma once

#include <cstdint>
#include <deque>
#include <string>

#include "engine/base/random.h"
#include "engine/base/ref.h"
#include "engine/scene/scene_object.h"
#include "game/program/fingers.h"

namespace Game::Soak {

// Touches the screen at random: usually something that can be pressed, sometimes any place. Uses
// taps, holds, drags, pinches and the back key.
class RandomHand {
 public:
  explicit RandomHand(std::uint64_t seed) : random_(seed) {}

  // Returns how long the gesture takes.
  double TouchAtRandom();
  void Tap(const engine::Ref<engine::SceneObject>& object, const glm::vec2& position);
  void Drag(const glm::vec2& from, const glm::vec2& to);
  void PressBack();

  bool IsDown() const { return fingers_.AreDown(); }
  engine::Random& GetRandom() { return random_; }

  void AddToHistory(const std::string& text);
  // Returns the last gestures and notes, one per line. Gestures look similar to the steps of a
  // touch script (see game/program/touch_script.h).
  std::string DescribeHistory() const;

 private:
  struct Target {
    engine::Ref<engine::SceneObject> object;
    glm::vec2 position;
  };
  // Picks an object that handles touches, or a random position.
  Target PickTarget();
  glm::vec2 GetRandomPosition();
  // These functions return how long the gesture takes.
  double DragAtRandom(const Target& target);
  double PinchAtRandom(const Target& target);
  double HoldAtRandom(const Target& target);
  // `details` is the rest of the gesture's line, after its name and place.
  void AddGestureToHistory(const std::string& gesture, const glm::vec2& place,
                           const std::string& details,
                           const engine::Ref<engine::SceneObject>& object = nullptr);

  engine::Random random_;
  Fingers fingers_;
  std::deque<std::string> history_;
};

}  // namespace Game::Soak
