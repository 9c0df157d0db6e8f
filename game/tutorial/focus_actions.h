#pragma once

#include "game/tutorial/tutorial_state.h"
#include "game/tutorial/ui_blocker.h"

namespace Game {

// Lets the player press only one element, and points at it. Derived classes choose the element. If
// they don't find one, the last one is used again.
class TutorialActionFocusOnButton : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionFocusOnButton, TutorialAction);

  void Execute(TutorialController& controller) override;

 protected:
  engine::Ref<engine::Component> focusOn_;
  // Taken from the first element, and then kept.
  engine::Ref<engine::Canvas> canvas_;
  BlockerPointer pointer_ = BlockerPointer::Hand;
};

// The same for an element in the world. Places an image on the screen in front of the element, and
// focuses on that.
class TutorialActionFocusOnWorldButton : public TutorialActionFocusOnButton {
 public:
  ENGINE_BASES(TutorialActionFocusOnWorldButton, TutorialActionFocusOnButton);

  void Execute(TutorialController& controller) override;
};

}  // namespace Game
