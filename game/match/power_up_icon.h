#pragma once

#include <glm/vec3.hpp>

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace engine {
class Button;
class Canvas;
class Image;
}  // namespace engine

namespace Game {

class Player;

// The picture of a player's power-up above his head. At home it is a button while the power-up can
// be used; batters who wait show theirs small.
class PowerUpIcon {
 public:
  explicit PowerUpIcon(Player& player) : player_(player) {}

  void Setup();
  void Update();
  void Hide();
  // For a finger that the tutorial leads there; empty without an authored icon.
  engine::Ref<engine::Button> GetButton() const;

  // Authored with the figure; without them nothing is shown.
  engine::Ref<engine::Canvas> canvas;
  engine::Ref<engine::Image> image;

 private:
  void OfferPowerup();
  void ShowBatterPowerup();
  void Show(float scale);
  void FaceCamera() const;

  Player& player_;
  glm::vec3 authoredScale_{1};
  // 0 while hidden.
  float shownScale_ = 0;
  bool takesFingers_ = false;
  engine::Subscription clicked_;
};

}  // namespace Game
