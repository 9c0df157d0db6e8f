/*
 * Declares a cell that pairs a number in the batting order with a small card. It stores no player
 * itself: SetInfo hands the player to the card cell, and GetPlayerIndex reads it back from there.
 */
#pragma once

#include "engine/ui/controls/button.h"
#include "game/menus/cards/card_cell_basic.h"

namespace Game {

class TeamMenu;

// A place in the batting order, with the card that bats there.
class BattingOrderCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<BattingOrderCell>& type);

  void Setup(TeamMenu& menu);
  void SetInfo(const engine::Ref<IdleGame>& game, PlayerIndex player, int index);
  void SetSelected(bool selected) const { cardCell_->SetSelected(selected); }
  void SelectBatter();
  PlayerIndex GetPlayerIndex() const { return cardCell_->GetPlayerIndex(); }

 private:
  engine::Ref<engine::TextGraphic> orderText_;
  engine::Ref<CardCellBasic> cardCell_;
  engine::Ref<engine::Button> button_;

  // Null until Setup.
  engine::Ref<TeamMenu> menu_;
};

}  // namespace Game
