#include "game/menus/base/buy_press.h"

#include <utility>

namespace Game {

namespace {

constexpr double holdShare = 0.25;

}  // namespace

void BuyPress::Listen(const Button& button, const engine::Ref<engine::ScrollView>& list,
                      Handlers handlers) {
  Ignore();
  button_ = button;
  list_ = list;
  handlers_ = std::move(handlers);
  starts_ = button->PressHasStarted().Subscribe([this](bool valid) { OnStarted(valid); });
}

void BuyPress::Ignore() {
  Stop();
  starts_.End();
}

void BuyPress::OnStarted(bool valid) {
  Stop();
  pressed_ = true;
  startedValid_ = valid;
  couldAfford_ = handlers_.canAfford();
  holds_ = canHoldBuy;
  ends_ = button_->PressHasEnded().Subscribe([this](bool endedValid) { OnEnded(endedValid); });
  if (list_) {
    list_->SetEnabled(false);
  }
  if (holds_) {
    allowance_.reset();
    repeats_ =
        button_->PressHasRepeated().Subscribe([this](bool stillValid) { BuyByHold(stillValid); });
    BuyByHold(valid);
  }
  if (handlers_.onStarted) {
    handlers_.onStarted(valid);
  }
}

void BuyPress::BuyByHold(bool valid) {
  if (valid) {
    const Purse purse = handlers_.getPurse();
    if (allowance_ && purse.price > *allowance_) {
      // This ends the hold for good, even if more money comes in before the button is released.
      repeats_.End();
      SetSpent(true);
      return;
    }
    allowance_ = allowance_.value_or(purse.funds * holdShare) - purse.price;
  }
  handlers_.trigger(valid);
}

void BuyPress::SetSpent(bool spent) {
  if (std::exchange(spent_, spent) != spent && handlers_.onSpentChanged && button_ &&
      button_->GetSceneObject()->IsActiveInHierarchy()) {
    handlers_.onSpentChanged();
  }
}

void BuyPress::OnEnded(bool valid) {
  if (!std::exchange(pressed_, false)) {
    return;
  }
  repeats_.End();
  ends_.End();
  SetSpent(false);
  if (list_) {
    list_->SetEnabled(true);
  }
  if (valid && !couldAfford_) {
    if (handlers_.cannotAfford) {
      handlers_.cannotAfford();
    }
  } else if (valid && !holds_) {
    handlers_.trigger(true);
  }
  if (handlers_.onEnded) {
    handlers_.onEnded(startedValid_);
  }
}

}  // namespace Game
