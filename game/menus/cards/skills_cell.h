#pragma once

#include "game/menus/base/buy_press.h"
#include "game/menus/cards/skill_offer.h"

namespace Game {

class SkillsMenu;

// Sells levels of one skill for the card shown in the menu. Holding the button buys several.
class SkillsCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SkillsCell>& type);

  void Setup(Skill skill, SkillsMenu& menu);
  void Refresh() const;
  // Buys a level if the player can afford it and the skill has not reached its maximum.
  void Upgrade() const;
  void HidePurchaseButton() const;

  void OnDisabled() override { press_.Stop(); }

 private:
  SkillOffer offer_;
  // HidePurchaseButton hides this button's parent, with everything in it.
  engine::Ref<Brumbold::Ui::BrumboldButton> buyButton_;
  bool canHoldBuy_ = true;

  Skill skillType_ = Skill::Player_Skill_Pitching_01;
  engine::Ref<SkillsMenu> menu_;
  BuyPress press_;
};

}  // namespace Game
