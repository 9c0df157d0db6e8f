#pragma once

#include <functional>
#include <optional>

#include "engine/base/event.h"
#include "engine/ui/controls/scroll_view.h"
#include "framework/ui/widgets/brumbold_button.h"

namespace Game {

// Turns presses of a buy button into purchases: one when it is released over the button, or one at
// the touch and more and more while it is held. The list around the button stays still meanwhile.
//
// Prices rise under the finger. So a hold buys once, and more only as far as a quarter of what was
// there at its start pays for; the next press goes on.
//
// A member of the cell that the button belongs to. The cell ends a press by Stop when it is
// switched off, for then the finger's end never reaches the button.
class BuyPress {
 public:
  using Button = engine::Ref<Brumbold::Ui::BrumboldButton>;

  // What a purchase is paid from, and what the next one costs.
  struct Purse {
    double funds = 0;
    double price = 0;
  };

  struct Handlers {
    // Asked at each start; what counts for the whole press.
    std::function<bool()> canAfford;
    // Buys if it is valid: the button took the press and has not been switched off since.
    std::function<void(bool valid)> trigger;
    // These may be missing.
    std::function<void(bool startedValid)> onStarted;
    std::function<void(bool startedValid)> onEnded;
    // In place of a purchase, when a press ends well on what could not be afforded at its start.
    std::function<void()> cannotAfford;
    // Asked while there is something to buy. Only a button that cannot be held does without it, and
    // without the next one.
    std::function<Purse()> getPurse;
    // A hold buys no more, though the finger is still there; or that finger has gone. The button
    // has to tell, for there may be enough left to pay with. Not called once it is hidden.
    std::function<void()> onSpentChanged;
  };

  // The list may be missing. A further call replaces the former one.
  void Listen(const Button& button, const engine::Ref<engine::ScrollView>& list, Handlers handlers);
  // Ends the present press without a purchase, and hears no more of the button.
  void Ignore();
  // Ends the present press without a purchase.
  void Stop() { OnEnded(false); }
  // The present hold has bought all that it may: it takes another press to go on.
  bool IsSpent() const { return spent_; }

  bool canHoldBuy = false;

 private:
  void OnStarted(bool valid);
  void OnEnded(bool valid);
  void BuyByHold(bool valid);
  void SetSpent(bool spent);

  Button button_;
  engine::Ref<engine::ScrollView> list_;
  Handlers handlers_;
  engine::Subscription starts_;

  // Of the present press.
  bool pressed_ = false;
  bool startedValid_ = false;
  bool couldAfford_ = false;
  bool holds_ = false;
  // What a hold may still spend on further purchases; nothing before its first one.
  std::optional<double> allowance_;
  bool spent_ = false;
  engine::Subscription repeats_;
  engine::Subscription ends_;
};

}  // namespace Game
