#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <string>

#include "game/tutorial/tutorial_controller.h"

namespace Game::Soak {

// A new player, who does just what the tutorial tells him.
class Pupil {
 public:
  // Lets the game go on for some seconds.
  explicit Pupil(std::function<void(double)> pass) : pass_(std::move(pass)) {}

  // Does what the present step asks for. False when it asks for nothing, or waits until what is
  // open has been closed.
  bool Obey(TutorialController& tutorial);
  // False when it is not there.
  bool TapOn(const std::string& target);
  // The middle of the mask's hole; nothing without a mask.
  static std::optional<glm::vec2> FindHole();

 private:
  void Touch(const glm::vec2& place) { Swipe(place, place); }
  void Swipe(const glm::vec2& from, const glm::vec2& to);
  std::function<void(double)> pass_;
};

}  // namespace Game::Soak
