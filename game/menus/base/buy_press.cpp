#include "game/menus/base/buy_press.h"

#include <utility>

namespace Game {

namespace {

// How much of the player's money a single press may spend while they hold the button.
constexpr double heldBudgetFraction = 0.25;

}  // namespace

void BuyPress::Listen(const Button& button, const engine::Ref<engine::ScrollView>& list,
                      Handlers handlers) {
  StopListening();
  button_ = button;
  list_ = list;
  handlers_ = std::move(handlers);
  starts_ = button->PressHasStarted().Subscribe([this](bool valid) { OnStarted(valid); });
}

void BuyPress::StopListening() {
  Stop();
  starts_.End();
}

void BuyPress::OnStarted(bool valid) {
  Stop();
  pressed_ = true;
  wasInteractable_ = valid;
  couldAfford_ = handlers_.canAfford();
  isHold_ = canHoldBuy;
  ends_ = button_->PressHasEnded().Subscribe([this](bool endedValid) { OnEnded(endedValid); });
  if (list_) {
    list_->SetEnabled(false);
  }
  if (isHold_) {
    allowance_.reset();
    repeats_ = button_->PressHasRepeated().Subscribe(
        [this](bool stillValid) { BuyWhileHeld(stillValid); });
    BuyWhileHeld(valid);
  }
  if (handlers_.onStarted) {
    handlers_.onStarted(valid);
  }
}

void BuyPress::BuyWhileHeld(bool valid) {
  if (valid) {
    const Budget budget = handlers_.getBudget();
    if (!allowance_) {
      // The first purchase of a press is always allowed, even if it costs more than this.
      allowance_ = budget.funds * heldBudgetFraction;
    } else if (budget.price > *allowance_) {
      // Stop buying until the next press, even if the player earns more money while they hold the
      // button.
      repeats_.End();
      SetLimitReached(true);
      return;
    }
    *allowance_ -= budget.price;
  }
  handlers_.trigger(valid);
}

void BuyPress::SetLimitReached(bool reached) {
  if (limitReached_ == reached) {
    return;
  }
  limitReached_ = reached;
  const bool isShown = button_ && button_->GetSceneObject()->IsActiveInHierarchy();
  if (isShown && handlers_.onLimitChanged) {
    handlers_.onLimitChanged();
  }
}

void BuyPress::OnEnded(bool valid) {
  if (!pressed_) {
    return;
  }
  pressed_ = false;
  repeats_.End();
  ends_.End();
  SetLimitReached(false);
  if (list_) {
    list_->SetEnabled(true);
  }
  if (valid && !couldAfford_) {
    if (handlers_.cannotAfford) {
      handlers_.cannotAfford();
    }
  } else if (valid && !isHold_) {
    // With `canHoldBuy`, the player has already bought when they touched the button.
    handlers_.trigger(true);
  }
  if (handlers_.onEnded) {
    handlers_.onEnded(wasInteractable_);
  }
}

}  // namespace Game
