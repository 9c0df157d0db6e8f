#pragma once

#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// A small card: picture, level, archetype and power-up.
class CardCellBasic final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<CardCellBasic>& type);

  // The player's own card, as he has trained it.
  void SetInfo(const IdleGame& game, PlayerIndex player);
  // Somebody else's.
  void SetInfo(const IdleGame& game, PlayerIndex player, int level);
  void SetSelected(bool selected);
  PlayerIndex GetPlayerIndex() const { return playerIndex_; }

 private:
  engine::Ref<engine::TextGraphic> cardLevel_;
  engine::Ref<Brumbold::Ui::BrumboldImage> cardImage_;
  engine::Ref<Brumbold::Ui::BrumboldImage> cardBackground_;
  engine::Ref<Brumbold::Ui::BrumboldImage> archetypeIcon_;
  // Its parent is the frame, which goes when there is no power-up.
  engine::Ref<Brumbold::Ui::BrumboldImage> abilityIcon_;
  engine::Ref<Brumbold::Ui::BrumboldImage> selectedImage_;

  PlayerIndex playerIndex_{};
};

}  // namespace Game
