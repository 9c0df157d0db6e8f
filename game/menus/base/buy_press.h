#pragma once

#include <functional>
#include <optional>

#include "engine/base/event.h"
#include "engine/ui/controls/scroll_view.h"
#include "framework/ui/widgets/brumbold_button.h"

namespace Game {

// Turns presses of a buy button into purchases. Normally, the player buys once, when they release
// the button. With `canHoldBuy`, they buy when they touch the button, and then again and again,
// faster and faster, while they hold it. The list around the button doesn't scroll during a press.
//
// Because the price rises with each purchase, the player could spend all their money by holding the
// button. So a hold always buys once, but stops before it has spent more than a quarter of the
// money that the player had at the start. They can press again to go on. A hold or quick taps also
// stop before an item that needs a deliberate press.
//
// The cell that contains the button owns this object. It must call Stop or StopListening when it is
// disabled.
class BuyPress {
 public:
  using Button = engine::Ref<Brumbold::Ui::BrumboldButton>;

  struct Budget {
    double funds = 0;
    double price = 0;
    // Whether the item can only be bought with a new press, some time after the last press that
    // bought something. For items that cost much more than the ones before them.
    bool needsDeliberatePress = false;
  };

  struct Handlers {
    // Returns whether the player can afford the item. Only called when a press starts.
    std::function<bool()> canAfford;
    // Makes the purchase if `valid`, that is, if the button was interactable at the start of the
    // press and still is. Otherwise, may tell the player that the purchase has failed.
    std::function<void(bool valid)> trigger;
    // The following handlers are optional.
    std::function<void(bool wasInteractable)> onStarted;
    std::function<void(bool wasInteractable)> onEnded;
    // Called when the player releases the button, if they could not afford the item at the start of
    // the press.
    std::function<void()> cannotAfford;
    // Returns the item's price and the player's money. Without this handler, a hold buys as long as
    // the button is interactable. Called before each purchase while the player holds the button.
    std::function<Budget()> getBudget;
    // Called when the result of HasReachedLimit changes. Not called while the button is hidden.
    std::function<void()> onLimitChanged;
  };

  // `list` is the scroll view that contains the button, or null. Calling this again replaces the
  // previous button and its handlers.
  void Listen(const Button& button, const engine::Ref<engine::ScrollView>& list, Handlers handlers);
  // Ends the current press without a purchase, and stops listening to the button.
  void StopListening();
  // Ends the current press without a purchase.
  void Stop() { OnEnded(false); }
  // Whether buying has stopped although the player still holds the button, because one press may
  // only spend a limited amount, or because the next item needs a deliberate press.
  bool HasReachedLimit() const { return limitReached_; }

  bool canHoldBuy = false;

 private:
  void OnStarted(bool isInteractable);
  // `isClick` tells whether the press counts as a click, so that it may buy something.
  void OnEnded(bool isClick);
  void BuyWhileHeld(bool isInteractable);
  // Whether the current press may buy the next item.
  bool MayBuy(const Budget& budget) const;
  void SetLimitReached(bool reached);

  Button button_;
  engine::Ref<engine::ScrollView> list_;
  Handlers handlers_;
  engine::Subscription starts_;

  // The state of the current press.
  bool pressed_ = false;
  bool wasInteractable_ = false;
  bool couldAfford_ = false;
  bool isHold_ = false;
  // Whether this press follows the last purchase so quickly that the player may not have looked.
  bool isQuickTap_ = false;
  // How much more money the player may spend while they hold the button. Empty before the first
  // purchase of a press.
  std::optional<double> allowance_;
  bool limitReached_ = false;
  engine::Subscription repeats_;
  engine::Subscription ends_;

  // When the last press that bought something ended, in seconds of real time. Empty before the
  // first purchase. Only set with `canHoldBuy`.
  std::optional<double> lastPurchaseEnd_;
};

}  // namespace Game
