#include "game/menus/base/buy_press.h"

#include <utility>

namespace Game {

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
  ends_ = button_->PressHasEnded().Subscribe([this](bool isClick) { OnEnded(isClick); });
  if (list_) {
    // Otherwise, the list could scroll under the finger.
    list_->SetEnabled(false);
  }
  if (isHold_) {
    repeats_ = button_->PressHasRepeated().Subscribe(handlers_.trigger);
    handlers_.trigger(isInteractable);
  }
  if (handlers_.onStarted) {
    handlers_.onStarted(isInteractable);
  }
}

void BuyPress::OnEnded(bool isClick) {
  if (!pressed_) {
    return;
  }
  pressed_ = false;
  repeats_.End();
  ends_.End();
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
