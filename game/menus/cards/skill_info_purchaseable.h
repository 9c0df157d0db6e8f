#pragma once

#include "engine/ui/controls/button.h"
#include "game/menus/cards/skill_offer.h"

namespace Game {

class TeamMenu;

// Sells levels of one skill for the card selected in the team menu.
class SkillInfoPurchaseable final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SkillInfoPurchaseable>& type);

  void Setup(TeamMenu& menu);
  void SetInfo(const engine::Ref<IdleGame>& game, PlayerIndex player) const;
  void PurchaseSkill();

 private:
  Skill skill_ = Skill::Player_Skill_Pitching_01;
  SkillOffer offer_;
  engine::Ref<engine::Button> purchaseButton_;

  engine::Ref<TeamMenu> menu_;
};

}  // namespace Game
