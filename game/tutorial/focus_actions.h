#pragma once

#include "game/tutorial/tutorial_state.h"
#include "game/tutorial/ui_blocker.h"

namespace Game {

// Lets the player press only one element, and points at it. Derived classes choose the element. If
// they don't find it, the previous element is used again.
class TutorialActionFocusOnButton : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionFocusOnButton, TutorialAction);

  void Execute(TutorialController& controller) override;

 protected:
  engine::Ref<engine::Component> focusOn_;
  // The canvas of the element. If a derived class doesn't set it, the canvas of the first element
  // is always used.
  engine::Ref<engine::Canvas> canvas_;
  BlockerPointer pointer_ = BlockerPointer::Hand;
};

// Like TutorialActionFocusOnButton, but for an element in the world, such as the icon above a
// batter. Moves an image on the screen to the same place, and focuses on the image.
class TutorialActionFocusOnWorldButton : public TutorialActionFocusOnButton {
 public:
  ENGINE_BASES(TutorialActionFocusOnWorldButton, TutorialActionFocusOnButton);

  void Execute(TutorialController& controller) override;
};

}  // namespace Game
