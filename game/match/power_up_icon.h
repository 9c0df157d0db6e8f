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

// The icon of a team member's power-up, above their head. In the home team, it is a button while
// the power-up can be used. Waiting batters have a small icon.
class PowerUpIcon {
 public:
  explicit PowerUpIcon(Player& player) : player_(player) {}

  void Setup();
  void Update();
  void Hide();
  // Returns the icon's button, which uses the power-up. Null if the prefab has no icon.
  engine::Ref<engine::Button> GetButton() const;
  // Whether the player can use the power-up by tapping the icon now.
  bool IsButton() const { return shownSize_ == Size::Full; }

  // Set by the prefab. If `canvas` or `image` is missing, there is no icon.
  engine::Ref<engine::Canvas> canvas;
  engine::Ref<engine::Image> image;

 private:
  void OfferPowerup();
  // Whether this is the current batter or in the queue, and can use a power-up at the plate.
  bool HasPowerupForBatting() const;
  // Preview is a small icon of a power-up that can only be used later.
  enum class Size { Hidden, Preview, Full };
  void Show(Size size);
  // Moves the catcher's icon to the side, where the batter doesn't hide it.
  void UpdateSideOffset() const;
  void FaceCamera() const;

  Player& player_;
  glm::vec3 originalScale_{1};
  Size shownSize_ = Size::Hidden;
  engine::Subscription clicked_;
};

}  // namespace Game
