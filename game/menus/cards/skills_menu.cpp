/*
 * Shows one card with its rating, its place in the team and its skills, which the player can
 * upgrade. OnMenuEnabled copies the card's index from Menus into playerId_, and Refresh and the
 * cells work from that copy. A purchase in a cell comes back through Refresh, so the level, the
 * points and the cells are rewritten together.
 */
#include "game/menus/cards/skills_menu.h"

#include "engine/type/type_builder.h"
#include "game/club/cards.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/idle/home_team.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/customisation_data.h"

namespace Game {

void SkillsMenu::Describe(engine::TypeBuilder<SkillsMenu>& type) {
  using Class = SkillsMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, levelText_, nameText_, fieldingPosText_, battingPosText_, ageText_,
                 infoText_, nationalityText_, icon_, starLevel_, skillsCells_, backButton_,
                 skillPoints_);
}
ENGINE_REGISTER_TYPE(SkillsMenu);

void SkillsMenu::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  // The cells are in the order of the enumeration Skill.
  for (std::size_t index = 0; index < skillsCells_.size(); ++index) {
    // The index itself becomes the skill, so a cell inserted in the middle of the list would shift
    // the skill of those after it.
    skillsCells_[index]->Setup(static_cast<Skill>(index), *this);
  }
  backButton_->Clicked().Add(this, &SkillsMenu::ReturnToTeamManagement);
}

void SkillsMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  // The card is read once per opening. A later change of the selection in Menus does not reach
  // this menu until it is enabled again.
  playerId_ = GetGame()->menus->GetCurrentPlayer();
}

void SkillsMenu::Refresh() {
  GameMenu::Refresh();
  const IdleGame& game = *GetGame();
  skillPoints_->Refresh(game);
  icon_->SetSprite(
      GetCustomisation(game).GetPlayerFaceSprite(game.cards->GetPlayer(playerId_)->genderVariant));
  nameText_->SetText(GetCardName(game, playerId_));
  starLevel_->SetStarRating(game.cards->GetPlayerStarRanking(playerId_));
  const int level = game.skills->GetPlayerLevel(playerId_);
  levelText_->SetText(Localise("player_level", idleSheet) + std::to_string(level));
  ShowPlaceInTeam();
  // The following three texts are the same for every card.
  nationalityText_->SetText(Localise("nationality", idleSheet));
  ageText_->SetText(Localise("age", idleSheet) + "28");
  infoText_->SetText(Localise("right_handed", idleSheet));
  for (const engine::Ref<SkillsCell>& cell : skillsCells_) {
    cell->Refresh();
  }
}

void SkillsMenu::ShowPlaceInTeam() const {
  const IdleGame& game = *GetGame();
  // HomeTeam is asked for positions only if the card is in the team. For a benched card, the
  // batting text is emptied, or it would still show the slot of the card before.
  if (!game.teamSlots->PlayerInCurrentTeam(playerId_)) {
    fieldingPosText_->SetText(Localise("benched", playersSheet));
    battingPosText_->SetText("");
    return;
  }
  fieldingPosText_->SetText(
      Localise("fielding_pos", idleSheet) + " " +
      GetShortPositionName(game, game.homeTeam->GetPlayerFieldingPosition(playerId_)));
  // Batting positions count from 0 but the text keys from 1, so position 0 gives the key "bat1".
  const std::string slot = std::to_string(game.homeTeam->GetPlayerBattingPosition(playerId_) + 1);
  battingPosText_->SetText(Localise("batting_pos", idleSheet) + " " +
                           Localise("bat" + slot, playersSheet));
}

void SkillsMenu::HidePurchaseButtons() const {
  // Refresh only changes whether a button can be pressed, so it does not bring the hidden ones
  // back.
  for (const engine::Ref<SkillsCell>& cell : skillsCells_) {
    cell->HidePurchaseButton();
  }
}

void SkillsMenu::ReturnToTeamManagement() {
  GetGame()->menus->OpenPanel("TeamManagement");
}

}  // namespace Game
