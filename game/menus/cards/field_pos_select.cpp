/*
 * Shows who plays at one fielding position and reports a press to the team menu. Refresh asks the
 * home team for the current player, so it has to run again after the line-up changes.
 */
#include "game/menus/cards/field_pos_select.h"

#include "engine/type/type_builder.h"
#include "game/idle/home_team.h"
#include "game/idle/idle_game.h"
#include "game/menus/cards/card_texts.h"
#include "game/menus/cards/team_menu.h"

namespace Game {

void FieldPosSelect::Describe(engine::TypeBuilder<FieldPosSelect>& type) {
  using Class = FieldPosSelect;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, fieldPosition_, cardCell_, postionText_, button_);
}
ENGINE_REGISTER_TYPE(FieldPosSelect);

void FieldPosSelect::Setup(TeamMenu& menu) {
  menu_ = &menu;
  button_->Clicked().Add(this, &FieldPosSelect::Select);
}

void FieldPosSelect::Refresh() {
  const auto& game = menu_->GetGame();
  postionText_->SetText(GetShortPositionName(*game, fieldPosition_));
  cardCell_->SetInfo(*game, game->homeTeam->GetPlayerAtFieldingPosition(fieldPosition_));
}

void FieldPosSelect::Select() {
  // The card comes from the cell, so the menu receives the one that was last shown there.
  menu_->SelectPlayer(cardCell_->GetPlayerIndex(), fieldPosition_);
}

}  // namespace Game
