#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <string>

#include "game/tutorial/tutorial_controller.h"

namespace Game::Soak {

// A new player, who does exactly what the tutorial asks for.
class TutorialPlayer {
 public:
  // `runGame` must run the game for the given number of seconds.
  explicit TutorialPlayer(std::function<void(double)> runGame) : runGame_(std::move(runGame)) {}

  // Does what the current step of the tutorial asks for. Returns false if there is nothing to do.
  // The tutorial may then be waiting for a menu or popup to be closed.
  bool DoCurrentStep(TutorialController& tutorial);
  // Returns false if the target isn't there.
  bool TapOn(const std::string& target);
  // The centre of the hole in the tutorial's mask, which darkens the rest of the screen. Empty if
  // there is no mask.
  static std::optional<glm::vec2> FindMaskHole();

 private:
  // Returns false if the current step asks for nothing.
  bool DoTask(TutorialController& tutorial);
  void Touch(const glm::vec2& place);

  std::function<void(double)> runGame_;
};

}  // namespace Game::Soak
