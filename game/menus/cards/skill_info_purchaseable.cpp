/*
 * Draws one skill row for the team menu's current card and buys a level of that skill when its
 * button is pressed. Setup must run before the first press, because PurchaseSkill reaches the
 * economy and the card through menu_.
 */
#include "game/menus/cards/skill_info_purchaseable.h"

#include "engine/type/type_builder.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/idle_economy.h"
#include "game/club/skills.h"
#include "game/menus/cards/team_menu.h"

namespace Game {

void SkillInfoPurchaseable::Describe(engine::TypeBuilder<SkillInfoPurchaseable>& type) {
  using Class = SkillInfoPurchaseable;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, skill_, offer_, purchaseButton_);
}
ENGINE_REGISTER_TYPE(SkillInfoPurchaseable);

void SkillInfoPurchaseable::Setup(TeamMenu& menu) {
  menu_ = &menu;
  purchaseButton_->Clicked().Add(this, &SkillInfoPurchaseable::PurchaseSkill);
}

void SkillInfoPurchaseable::SetInfo(const engine::Ref<IdleGame>& game, PlayerIndex player) const {
  offer_.Show(*game, player, skill_);
}

void SkillInfoPurchaseable::PurchaseSkill() {
  Skills& skills = *menu_->GetEconomy().skills;
  const PlayerIndex player = menu_->GetCurrentPlayer();
  // SetInfo passes affordability to the animator but does not set the button's interactable state,
  // so a press for a maxed or too expensive skill is stopped here.
  if (SkillOffer::IsAffordable(skills, player, skill_)) {
    Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Medium);
    skills.Upgrade(player, skill_);
    menu_->TriggerBuyEffect(purchaseButton_->GetTransform()->GetPosition());
    menu_->Refresh();
  }
}

}  // namespace Game
