/*
 * Links the buy button of a menu cell to the menu that makes the purchase. OnInstantiate gives
 * handlers to the BuyPress, and its trigger leads through TryToBuy, TriggerBuy and RequestPurchase
 * to GameMenu::BuyPressed. In the other direction, the menu calls SetState, and UpdateState passes
 * the state on to the button, the animator and the locked and upgradable objects. Both paths share
 * the animator's "Interactable" parameter: UpdateState writes it, and TriggerBuy reads it before
 * asking for a purchase.
 */
#include "game/menus/base/upgrade_cell.h"

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "game/menus/base/game_menu.h"

namespace Game {

void UpgradeCell::Describe(engine::TypeBuilder<UpgradeCell>& type) {
  using Class = UpgradeCell;
  type.Base<engine::Component>();
  // Keep the misspelt name "desciptionText", because the data files use it.
  ENGINE_MEMBERS(Class, animator_, titleText, desciptionText, costText, levelText, icon,
                 iconBacking, levelIcon, locked_, unlocked_, upgradable_, maxedOut_, buyButton,
                 badge, badgeText, lockedText, sounds_);
  type.Method("OnPointerUp", &Class::OnPointerUp);
}
ENGINE_REGISTER_TYPE(UpgradeCell);
ENGINE_REGISTER_TYPE(GateCell);

void UpgradeCell::Setup(const engine::Ref<GameMenu>& gameMenu, const std::string& itemId,
                        IdleUpgrade upgrade, bool canHoldBuy) {
  gameMenu_ = gameMenu;
  id = itemId;
  idleUpgrade = upgrade;
  SetCanHoldBuy(canHoldBuy);
  FindAnimator();
  if (animator_) {
    // Start with the initial animation each time the cell appears.
    animator_->keepsStateWhileInactive = false;
  }
}

void UpgradeCell::FindAnimator() {
  // Keep an animator that is already set. Otherwise search the children, including inactive ones,
  // because parts of the cell may be hidden at this moment.
  if (!animator_) {
    animator_ =
        GetSceneObject()->GetComponentInChildren<engine::Animator>(engine::Inactive::Include);
  }
}

void UpgradeCell::OnInstantiate() {
  BuyPress::Handlers handlers;
  // These handlers call virtual functions, so a derived cell can change the price check and the
  // reaction to a lack of money without replacing OnInstantiate.
  handlers.canAfford = [this] { return IsAffordable(); };
  handlers.trigger = [this](bool valid) { TryToBuy(valid); };
  handlers.cannotAfford = [this] { CannotAfford(); };
  handlers.onStarted = [this](bool wasInteractable) {
    if (wasInteractable && animator_ && animator_->GetBool("Interactable")) {
      animator_->SetTrigger("Click");
    }
  };
  handlers.onEnded = [this](bool wasInteractable) {
    if (wasInteractable) {
      OnPointerUp();
    }
  };
  press_.Listen(buyButton, GetSceneObject()->GetComponentInParent<engine::ScrollView>(),
                std::move(handlers));
}

void UpgradeCell::OnPointerUp() {
  if (animator_) {
    animator_->SetBool("Pressed", false);
  }
}

void UpgradeCell::OnCleared() {
  press_.StopListening();
}

void UpgradeCell::ScrollCellIndex(int newIndex) {
  // The list now uses this cell for another item.
  index = newIndex;
  // Runs on the first call and again after CellCleared. Other calls skip it, so that a cell that
  // merely changes its item doesn't connect its button twice. The menu must be found here, because
  // UpdateCell is called on it below.
  if (!initialised_) {
    SetCanHoldBuy(false);
    OnInstantiate();
    gameMenu_ = GetSceneObject()->GetComponentInParent<GameMenu>();
    FindAnimator();
    initialised_ = true;
  }
  gameMenu_->UpdateCell(*this, newIndex);
}

void UpgradeCell::CellCleared() {
  // OnCleared disconnects the button, so the next ScrollCellIndex must set up the cell again.
  initialised_ = false;
  // Menus may have added handlers for the item that the cell has shown so far.
  buyButton->Clicked().Clear();
  OnCleared();
}

void UpgradeCell::TryToBuy(bool valid) {
  if (valid && IsAffordable()) {
    sounds_.PlayBought();
    TriggerBuy();
    buySucceeded_.Raise();
  } else {
    sounds_.PlayFailed();
    buyFailed_.Raise();
  }
}

void UpgradeCell::TriggerBuy() {
  // Don't check state_ instead, because IAPUpgradesMenu never sets it. In its cells, "Interactable"
  // keeps its initial value, true.
  if (animator_ && animator_->GetBool("Interactable")) {
    RequestPurchase();
    animator_->SetTrigger("Bought");
  }
}

bool UpgradeCell::RequestPurchase() {
  // Without a menu, nobody can make the purchase, so report that none took place.
  if (!gameMenu_) {
    return false;
  }
  const glm::vec2 buttonPosition(buyButton->GetTransform()->GetPosition());
  return gameMenu_->BuyPressed(this, buttonPosition, idleUpgrade);
}

void UpgradeCell::SetState(UpgradeState state) {
  state_ = state;
  UpdateState();
}

void UpgradeCell::ShowLocked(bool locked) const {
  SetActive(locked_, locked);
  SetActive(upgradable_, !locked);
}

void UpgradeCell::UpdateState() {
  // A placeholder for future items always looks the same.
  if (state_ == UpgradeState::comingsoon) {
    // The new state is already stored, so GetState returns it, but the button, the animator and
    // the objects stay as they were.
    return;
  }
  if (state_ == UpgradeState::cantafford) {
    engine::GetService<engine::Logger>().Log(engine::LogType::Log, "Setting unaffordable");
  }
  ShowLocked(state_ == UpgradeState::locked);
  // Only `upgradeable` enables the button. For example, `cantafford` shows the upgradable object,
  // as for an unlocked item, but disables the button and sets the animator's "Locked".
  const bool buyable = state_ == UpgradeState::upgradeable;
  buyButton->SetInteractable(buyable);
  if (animator_) {
    animator_->SetBool("Interactable", buyable);
    animator_->SetBool("Complete", state_ == UpgradeState::maxedOut);
    animator_->SetBool("Locked",
                       state_ == UpgradeState::locked || state_ == UpgradeState::cantafford);
  }
}

}  // namespace Game
