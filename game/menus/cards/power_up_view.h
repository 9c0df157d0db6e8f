#pragma once

#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// The part of a menu that describes a card's power-up. Any of its references may be null.
struct PowerUpView {
  // Hides everything if the card has no power-up.
  void Show(const IdleGame& game, PlayerIndex card) const;

  engine::Ref<engine::SceneObject> section;
  // The icon's parent is a frame, which is hidden with the icon.
  engine::Ref<Brumbold::Ui::BrumboldImage> icon;
  engine::Ref<engine::TextGraphic> title;
  engine::Ref<engine::TextGraphic> description;
};

}  // namespace Game
