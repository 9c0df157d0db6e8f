/*
 * Ties a fixed fielding position to a label, a card and a button, and leaves the selection itself
 * to the team menu.
 */
#pragma once

#include "engine/ui/controls/button.h"
#include "game/menus/cards/card_cell_basic.h"

namespace Game {

class TeamMenu;

// One position on the field, with the card that plays there.
class FieldPosSelect final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<FieldPosSelect>& type);

  // Must be called before Refresh and Select, which both use the menu stored here.
  void Setup(TeamMenu& menu);
  void Refresh();
  void SetSelected(bool selected) const { cardCell_->SetSelected(selected); }
  void Select();
  FieldPosition GetFieldPos() const { return fieldPosition_; }

 private:
  FieldPosition fieldPosition_ = FieldPosition::Pitcher;
  engine::Ref<CardCellBasic> cardCell_;
  engine::Ref<engine::TextGraphic> postionText_;
  engine::Ref<engine::Button> button_;

  engine::Ref<TeamMenu> menu_;
};

}  // namespace Game
