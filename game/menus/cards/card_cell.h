#pragma once

#include <vector>

#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/menus/cards/skill_bar.h"
#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// A whole card, with all that is to be known of the player.
class CardCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<CardCell>& type);

  // One of the card's skills.
  struct SkillInfo {
    static void Describe(engine::TypeBuilder<SkillInfo>& type);

    Skill skill = Skill::Player_Skill_Pitching_01;
    engine::Ref<engine::TextGraphic> title;
    engine::Ref<engine::TextGraphic> info;
    engine::Ref<SkillBar> controller;
  };

  void Setup(const engine::Ref<IdleGame>& game, PlayerIndex id);
  // Nothing happens before a set-up.
  void Refresh() const;

 private:
  void ShowPowerUp() const;
  void ShowSkills() const;

  engine::Ref<Brumbold::Ui::BrumboldImage> playerImage_;
  engine::Ref<Brumbold::Ui::BrumboldImage> playerBackground_;
  engine::Ref<engine::TextGraphic> playerNameText_;
  engine::Ref<engine::TextGraphic> playerLevelText_;
  // These six may be missing on smaller cards.
  engine::Ref<engine::TextGraphic> playerArchetypeText_;
  engine::Ref<engine::TextGraphic> abilityTitle_;
  engine::Ref<engine::TextGraphic> abilityDesc_;
  engine::Ref<engine::SceneObject> abilitySection_;
  engine::Ref<Brumbold::Ui::BrumboldImage> archetypeIcon_;
  engine::Ref<Brumbold::Ui::BrumboldImage> abilityIcon_;
  // As many are seen as the rarity is worth.
  std::vector<engine::Ref<Brumbold::Ui::BrumboldImage>> stars_;
  std::vector<SkillInfo> skillInfos_;

  engine::Ref<IdleGame> game_;
  PlayerIndex card_{};
};

}  // namespace Game
