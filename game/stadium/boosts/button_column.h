#pragma once

#include <vector>

#include "game/stadium/boosts/ad_power_up_button.h"

namespace Game {

// The order of the power-ups' buttons on the screen, and their places: the visible ones stand below
// each other, and glide there.
class ButtonColumn {
 public:
  void Add(const engine::Ref<AdPowerUpButton>& button);
  const std::vector<engine::Ref<AdPowerUpButton>>& GetButtons() const { return buttons_; }

  // A button that appears comes from the top.
  void MoveToFront(const engine::Ref<AdPowerUpButton>& button);
  void MoveToBack(const engine::Ref<AdPowerUpButton>& button);

  // Once a frame. Cheap while all stand where they belong.
  void Arrange(float spacing);

 private:
  void Take(const engine::Ref<AdPowerUpButton>& button, std::ptrdiff_t index);

  std::vector<engine::Ref<AdPowerUpButton>> buttons_;
  std::vector<glm::vec2> velocities_;
  bool moving_ = false;
};

}  // namespace Game
