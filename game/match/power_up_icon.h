#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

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
  // Whether a tap at this place of the screen is probably meant for the icon. Also true for a
  // moment after the icon has gone, for taps that come too late.
  bool IsMeantByTap(const glm::vec2& position) const;

  // Set by the prefab. If `canvas` or `image` is missing, there is no icon.
  engine::Ref<engine::Canvas> canvas;
  engine::Ref<engine::Image> image;

 private:
  void OfferPowerup();
  // Whether the power-up would end without any effect if the player used it now.
  bool WouldBeWasted() const;
  // Whether this is the current batter or in the queue, and can use a power-up at the plate.
  bool HasPowerupForBatting() const;
  // Preview is a small icon of a power-up that can only be used later.
  enum class Size { Hidden, Preview, Full };
  void Show(Size size);
  // Moves the catcher's icon to the side, where the batter doesn't hide it.
  void UpdateSideOffset() const;
  void FaceCamera() const;
  void RememberPlace();

  Player& player_;
  glm::vec3 originalScale_{1};
  Size shownSize_ = Size::Hidden;
  bool acceptsTaps_ = false;
  // When and where the icon was last visible, and how large. Empty if it has never been visible.
  struct Appearance {
    float time;
    glm::vec3 position;
    Size size;
  };
  std::optional<Appearance> lastAppearance_;
  engine::Subscription clicked_;
};

}  // namespace Game
