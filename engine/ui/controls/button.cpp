/*
 * Turns a pointer click into the button's authored calls and its event.
 */
#include "engine/ui/controls/button.h"

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Button);

void Button::Describe(TypeBuilder<Button>& type) {
  type.Base<Selectable>();
  ENGINE_MEMBERS(Button, calls_);
}

void Button::OnPointerClick(PointerEventData&) {
  // Checked only once, so Clicked is still raised if one of the calls makes the button
  // non-interactable.
  if (IsInteractable()) {
    Run(calls_);
    clicked_.Raise();
  }
}

}  // namespace engine
