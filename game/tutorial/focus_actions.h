#pragma once

#include "game/tutorial/tutorial_state.h"
#include "game/tutorial/ui_blocker.h"

namespace Game {

// Leaves only one element free to be pressed, and points at it. The kinds that derive from this one
// say which; one that finds nothing points at what it has found before.
class TutorialActionFocusOnButton : public TutorialAction {
 public:
  ENGINE_BASES(TutorialActionFocusOnButton, TutorialAction);

  void Execute(TutorialController& controller) override;

 protected:
  engine::Ref<engine::Component> focusOn_;
  // Found with the first element, and kept.
  engine::Ref<engine::Canvas> canvas_;
  BlockerPointer pointer_ = BlockerPointer::Hand;
};

// The same for an element in the world: the player presses a point of the screen in front of it.
class TutorialActionFocusOnWorldButton : public TutorialActionFocusOnButton {
 public:
  ENGINE_BASES(TutorialActionFocusOnWorldButton, TutorialActionFocusOnButton);

  void Execute(TutorialController& controller) override;
};

}  // namespace Game
