/*
 * Shows one place in the batting order and reports clicks on it to the team menu. Setup must run
 * before the first click, because SelectBatter uses the menu stored there.
 */
#include "game/menus/cards/batting_order_cell.h"

#include "engine/type/type_builder.h"
#include "game/menus/cards/team_menu.h"

namespace Game {

void BattingOrderCell::Describe(engine::TypeBuilder<BattingOrderCell>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(BattingOrderCell, orderText_, cardCell_, button_);
}
ENGINE_REGISTER_TYPE(BattingOrderCell);

void BattingOrderCell::Setup(TeamMenu& menu) {
  menu_ = &menu;
  button_->Clicked().Add(this, &BattingOrderCell::SelectBatter);
}

void BattingOrderCell::SetInfo(const engine::Ref<IdleGame>& game, PlayerIndex player, int index) {
  // Indices start at 0, but players count from 1, so index 0 is shown as "1".
  orderText_->SetText(std::to_string(index + 1));
  cardCell_->SetInfo(*game, player);
}

void BattingOrderCell::SelectBatter() {
  menu_->SelectBatter(GetPlayerIndex());
}

}  // namespace Game
