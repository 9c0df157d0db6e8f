#pragma once

#include <functional>

#include "engine/base/event.h"
#include "engine/ui/controls/scroll_view.h"
#include "framework/ui/widgets/brumbold_button.h"

namespace Game {

// Turns presses of a buy button into purchases. Normally, the player buys once, when they release
// the button. With `canHoldBuy`, they buy when they touch the button, and then again and again,
// faster and faster, while they hold it. The list around the button doesn't scroll during a press.
//
// The cell that contains the button owns this object. It must call Stop or StopListening when it is
// disabled.
class BuyPress {
 public:
  using Button = engine::Ref<Brumbold::Ui::BrumboldButton>;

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
  };

  // `list` is the scroll view that contains the button, or null. Calling this again replaces the
  // previous button and its handlers.
  void Listen(const Button& button, const engine::Ref<engine::ScrollView>& list, Handlers handlers);
  // Ends the current press without a purchase, and stops listening to the button.
  void StopListening();
  // Ends the current press without a purchase.
  void Stop() { OnEnded(false); }

  bool canHoldBuy = false;

 private:
  void OnStarted(bool isInteractable);
  // `isClick` tells whether the press counts as a click, so that it may buy something.
  void OnEnded(bool isClick);

  Button button_;
  engine::Ref<engine::ScrollView> list_;
  Handlers handlers_;
  engine::Subscription starts_;

  // The state of the current press.
  bool pressed_ = false;
  bool wasInteractable_ = false;
  bool couldAfford_ = false;
  bool isHold_ = false;
  engine::Subscription repeats_;
  engine::Subscription ends_;
};

}  // namespace Game
