#pragma once

#include "game/tutorial/tutorial_state.h"
#include "game/tutorial/ui_blocker.h"

namespace Game {

// Lets the player press only one element, and points at it. Derived classes find the element and
// store it in `focusOn_`.
class TutorialActionFocusOnButton : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionFocusOnButton, TutorialAction);

  void Execute(TutorialController& controller) override;

 protected:
  engine::Ref<engine::Component> focusOn_;
  // The canvas of `focusOn_`. Execute only searches for this canvas the first time. If `focusOn_`
  // can be on different canvases, the derived class must set `canvas_` itself.
  engine::Ref<engine::Canvas> canvas_;
  BlockerPointer pointer_ = BlockerPointer::Hand;
};

// Like TutorialActionFocusOnButton, but for a button in the world, such as the icon above a batter.
class TutorialActionFocusOnWorldButton : public TutorialActionFocusOnButton {
 public:
  ENGINE_BASES(TutorialActionFocusOnWorldButton, TutorialActionFocusOnButton);

  void Execute(TutorialController& controller) override;
};

}  // namespace Game
