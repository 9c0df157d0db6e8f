/*
 * Switches a canvas object on and off around an animated fade. Show activates it at once, while
 * Hide only starts the fade and leaves the deactivation to a delayed call.
 */
#include "game/tutorial/tutorial_canvas_listener.h"

#include "engine/animation/animator.h"
#include "engine/scene/delayed_calls.h"
#include "engine/type/type_builder.h"

namespace Game {

void TutorialCanvasListener::Describe(engine::TypeBuilder<TutorialCanvasListener>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TutorialCanvasListener, toHide_);
  type.Method("Show", &TutorialCanvasListener::Show);
  type.Method("Hide", &TutorialCanvasListener::Hide);
  type.Method("HideDelayed", &TutorialCanvasListener::HideDelayed);
}
ENGINE_REGISTER_TYPE(TutorialCanvasListener);

void TutorialCanvasListener::Show() {
  GetComponent<engine::Animator>()->SetBool("Show", true);
  toHide_->SetActive(true);
  // If Hide ran less than half a second ago, its call is still pending and would deactivate the
  // canvas that was just shown again.
  engine::CancelCalls(this, &TutorialCanvasListener::HideDelayed);
}

void TutorialCanvasListener::Hide() {
  constexpr float fadeTime = 0.5f;
  GetComponent<engine::Animator>()->SetBool("Show", false);
  engine::CallLater(this, &TutorialCanvasListener::HideDelayed, fadeTime);
}

void TutorialCanvasListener::HideDelayed() {
  toHide_->SetActive(false);
}

}  // namespace Game
