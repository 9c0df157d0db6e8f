#pragma once

#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// A small card with the team member's picture, level, archetype and power-up.
class CardCellBasic final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<CardCellBasic>& type);

  void SetInfo(const IdleGame& game, PlayerIndex player);
  void SetSelected(bool selected);
  PlayerIndex GetPlayerIndex() const { return playerIndex_; }

 private:
  engine::Ref<engine::TextGraphic> cardLevel_;
  engine::Ref<Brumbold::Ui::BrumboldImage> cardImage_;
  engine::Ref<Brumbold::Ui::BrumboldImage> cardBackground_;
  engine::Ref<Brumbold::Ui::BrumboldImage> archetypeIcon_;
  // The icon of the card's power-up. Its parent is a frame, which is hidden if the card has no
  // power-up.
  engine::Ref<Brumbold::Ui::BrumboldImage> abilityIcon_;
  engine::Ref<Brumbold::Ui::BrumboldImage> selectedImage_;

  PlayerIndex playerIndex_{};
};

}  // namespace Game
