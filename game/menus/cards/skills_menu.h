/*
 * Declares the menu that ties one card to a list of skill cells. The cells keep a reference to the
 * menu, ask GetCurrentPlayer for the card and call Refresh after a purchase. This makes playerId_
 * the one value that decides which card is shown and upgraded.
 */
#pragma once

#include <vector>

#include "game/menus/base/game_menu.h"
#include "game/menus/cards/skill_point_counter.h"
#include "game/menus/cards/skills_cell.h"
#include "game/menus/cards/star_level.h"

namespace Game {

// Shows the card that the player has selected in another menu (Menus::GetCurrentPlayer). The player
// can improve its skills here.
class SkillsMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<SkillsMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Refresh() override;

  PlayerIndex GetCurrentPlayer() const { return playerId_; }
  void HidePurchaseButtons() const;
  void ReturnToTeamManagement();

 private:
  void ShowPlaceInTeam() const;

  engine::Ref<engine::TextGraphic> levelText_;
  engine::Ref<engine::TextGraphic> nameText_;
  engine::Ref<engine::TextGraphic> fieldingPosText_;
  engine::Ref<engine::TextGraphic> battingPosText_;
  engine::Ref<engine::TextGraphic> ageText_;
  engine::Ref<engine::TextGraphic> infoText_;
  engine::Ref<engine::TextGraphic> nationalityText_;
  engine::Ref<Brumbold::Ui::BrumboldImage> icon_;
  engine::Ref<StarLevel> starLevel_;
  // Indexed by Skill.
  std::vector<engine::Ref<SkillsCell>> skillsCells_;
  engine::Ref<engine::Button> backButton_;
  engine::Ref<SkillPointCounter> skillPoints_;

  // Holds a value-initialised index until OnMenuEnabled first sets it, so the menu has to be
  // enabled before its contents mean anything.
  PlayerIndex playerId_{};
};

}  // namespace Game
