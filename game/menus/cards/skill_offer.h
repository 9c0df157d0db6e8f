#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/menus/cards/skill_bar.h"
#include "game/rules/enums.h"

namespace Game {

class IdleGame;
class Skills;

// The contents of a row that sells the next level of a card's skill.
struct SkillOffer {
  static void Describe(engine::TypeBuilder<SkillOffer>& type);

  void Show(const IdleGame& game, PlayerIndex player, Skill skill) const;
  static bool IsAffordable(const Skills& skills, PlayerIndex player, Skill skill);

  engine::Ref<Brumbold::Ui::BrumboldImage> icon;
  engine::Ref<engine::TextGraphic> title;
  // The current level and the highest possible one, such as "3/8".
  engine::Ref<engine::TextGraphic> level;
  engine::Ref<engine::TextGraphic> cost;
  engine::Ref<SkillBar> controller;
  // The buy button's animator, with the parameters "max" and "buy".
  engine::Ref<engine::Animator> buttonAnim;

 private:
  void ShowBar(const Skills& skills, PlayerIndex player, Skill skill) const;
};

}  // namespace Game
