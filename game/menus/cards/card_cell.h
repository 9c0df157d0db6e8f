#pragma once

#include <vector>

#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/menus/cards/skill_bar.h"
#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// A full-size card, with all details of the team member.
class CardCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<CardCell>& type);

  struct SkillInfo {
    static void Describe(engine::TypeBuilder<SkillInfo>& type);

    Skill skill = Skill::Player_Skill_Pitching_01;
    engine::Ref<engine::TextGraphic> title;
    engine::Ref<engine::TextGraphic> info;
    engine::Ref<SkillBar> controller;
  };

  void Setup(const engine::Ref<IdleGame>& game, PlayerIndex id);
  // Does nothing before Setup.
  void Refresh() const;
  PlayerIndex GetCard() const { return card_; }

 private:
  void ShowPowerUp() const;
  void ShowSkills() const;

  engine::Ref<Brumbold::Ui::BrumboldImage> playerImage_;
  engine::Ref<Brumbold::Ui::BrumboldImage> playerBackground_;
  engine::Ref<engine::TextGraphic> playerNameText_;
  engine::Ref<engine::TextGraphic> playerLevelText_;
  // Prefabs of smaller cards may leave out the following six members.
  engine::Ref<engine::TextGraphic> playerArchetypeText_;
  engine::Ref<engine::TextGraphic> abilityTitle_;
  engine::Ref<engine::TextGraphic> abilityDesc_;
  engine::Ref<engine::SceneObject> abilitySection_;
  engine::Ref<Brumbold::Ui::BrumboldImage> archetypeIcon_;
  engine::Ref<Brumbold::Ui::BrumboldImage> abilityIcon_;
  // The rarer the card, the more of these are shown.
  std::vector<engine::Ref<Brumbold::Ui::BrumboldImage>> stars_;
  std::vector<SkillInfo> skillInfos_;

  engine::Ref<IdleGame> game_;
  PlayerIndex card_{};
};

}  // namespace Game
