#include "game/menus/base/buy_press.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"

namespace Game {

namespace {

// How much of the player's money a single press may spend while they hold the button.
constexpr double heldBudgetFraction = 0.25;
// Players who buy one level after the other tap several times per second.
constexpr double quickTapSeconds = 0.7;

double GetNow() {
  return engine::GetService<engine::FrameTime>().preciseUnscaledTime;
}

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

void BuyPress::OnStarted(bool isInteractable) {
  Stop();
  pressed_ = true;
  wasInteractable_ = isInteractable;
  couldAfford_ = handlers_.canAfford();
  isHold_ = canHoldBuy;
  isQuickTap_ = lastPurchaseEnd_ && GetNow() - *lastPurchaseEnd_ < quickTapSeconds;
  ends_ = button_->PressHasEnded().Subscribe([this](bool isClick) { OnEnded(isClick); });
  if (list_) {
    // Otherwise, the list could scroll under the finger.
    list_->SetEnabled(false);
  }
  if (isHold_) {
    allowance_.reset();
    repeats_ = button_->PressHasRepeated().Subscribe(
        [this](bool isStillInteractable) { BuyWhileHeld(isStillInteractable); });
    BuyWhileHeld(isInteractable);
  }
  if (handlers_.onStarted) {
    handlers_.onStarted(isInteractable);
  }
}

void BuyPress::BuyWhileHeld(bool isInteractable) {
  if (isInteractable && handlers_.getBudget) {
    const Budget budget = handlers_.getBudget();
    if (!MayBuy(budget)) {
      // Stop buying until the next press, even if the player earns more money while they hold the
      // button.
      repeats_.End();
      SetLimitReached(true);
      return;
    }
    allowance_ = allowance_.value_or(budget.funds * heldBudgetFraction) - budget.price;
  }
  // If the button isn't interactable, this only reports a failed purchase.
  handlers_.trigger(isInteractable);
}

bool BuyPress::MayBuy(const Budget& budget) const {
  const bool isFirstPurchase = !allowance_;
  if (budget.needsDeliberatePress) {
    return isFirstPurchase && !isQuickTap_;
  }
  // The first purchase of a press may cost any amount.
  return isFirstPurchase || budget.price <= *allowance_;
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

void BuyPress::OnEnded(bool isClick) {
  if (!pressed_) {
    return;
  }
  pressed_ = false;
  if (allowance_) {
    // Ignore presses that bought nothing. Otherwise, players who keep tapping quickly could never
    // buy an item that needs a deliberate press.
    lastPurchaseEnd_ = GetNow();
  }
  repeats_.End();
  ends_.End();
  SetLimitReached(false);
  if (list_) {
    list_->SetEnabled(true);
  }
  // Use the answer from the start of the press, because a held button may have spent the money.
  if (isClick && !couldAfford_) {
    if (handlers_.cannotAfford) {
      handlers_.cannotAfford();
    }
  } else if (isClick && !isHold_) {
    // With `canHoldBuy`, the player has already bought when they touched the button.
    handlers_.trigger(true);
  }
  if (handlers_.onEnded) {
    handlers_.onEnded(wasInteractable_);
  }
}

}  // namespace Game
