/*
 * Runs one row of the skills menu. Setup stores the skill and the menu and hands the button to
 * press_, whose handlers ask the button whether a level can be bought and then call Upgrade.
 * Upgrade ends in the menu's Refresh, which refreshes each cell, so the button's state is up to
 * date again after a purchase.
 */
#include "game/menus/cards/skills_cell.h"

#include "engine/type/type_builder.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/idle_economy.h"
#include "game/club/skills.h"
#include "game/menus/cards/skills_menu.h"

namespace Game {

void SkillsCell::Describe(engine::TypeBuilder<SkillsCell>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(SkillsCell, offer_, buyButton_, canHoldBuy_);
}
ENGINE_REGISTER_TYPE(SkillsCell);

void SkillsCell::Setup(Skill skill, SkillsMenu& menu) {
  skillType_ = skill;
  menu_ = &menu;
  BuyPress::Handlers handlers;
  // Refresh makes the button interactable only if the player can afford the upgrade.
  handlers.canAfford = [this] { return buyButton_->IsInteractable(); };
  handlers.trigger = [this](bool valid) {
    if (valid && buyButton_->IsInteractable()) {
      Upgrade();
    }
  };
  press_.canHoldBuy = canHoldBuy_;
  press_.Listen(buyButton_, GetSceneObject()->GetComponentInParent<engine::ScrollView>(),
                std::move(handlers));
}

void SkillsCell::Refresh() const {
  const PlayerIndex player = menu_->GetCurrentPlayer();
  const bool isAffordable =
      SkillOffer::IsAffordable(*menu_->GetEconomy().skills, player, skillType_);
  offer_.Show(*menu_->GetGame(), player, skillType_);
  buyButton_->SetInteractable(isAffordable);
}

void SkillsCell::Upgrade() const {
  Skills& skills = *menu_->GetEconomy().skills;
  const PlayerIndex player = menu_->GetCurrentPlayer();
  // The button only reflects the last Refresh, so the current skills are asked again before a
  // level is bought.
  if (SkillOffer::IsAffordable(skills, player, skillType_)) {
    Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Medium);
    menu_->TriggerBuyEffect(offer_.cost->GetTransform()->GetPosition());
    skills.Upgrade(player, skillType_);
    // The level, the point counter and the other cells can change too, so the whole menu is
    // redrawn.
    menu_->Refresh();
  }
}

void SkillsCell::HidePurchaseButton() const {
  buyButton_->GetSceneObject()->GetParent()->SetActive(false);
}

}  // namespace Game
