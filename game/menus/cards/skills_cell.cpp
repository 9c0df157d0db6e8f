#include "game/menus/cards/skills_cell.h"

#include "engine/type/type_builder.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/skills.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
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
  const IdleGame& game = *menu_->GetGame();
  offer_.Show(game, game.menus->GetCurrentPlayer(), skillType_);
  buyButton_->SetInteractable(
      SkillOffer::IsAffordable(game, game.menus->GetCurrentPlayer(), skillType_));
}

void SkillsCell::Upgrade() const {
  IdleGame& game = *menu_->GetGame();
  const PlayerIndex player = game.menus->GetCurrentPlayer();
  if (SkillOffer::IsAffordable(game, player, skillType_)) {
    Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Medium);
    menu_->TriggerBuyEffect(offer_.cost->GetTransform()->GetPosition());
    game.skills->Upgrade(player, skillType_);
    menu_->Refresh();
  }
}

void SkillsCell::HidePurchaseButton() const {
  buyButton_->GetSceneObject()->GetParent()->SetActive(false);
}

}  // namespace Game
