#include "engine/ui/controls/button.h"

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Button);

void Button::OnPointerClick(PointerEventData& data) {
  if (data.button == PointerButton::Left && IsInteractable()) {
    clicked_.Raise();
  }
}

}  // namespace engine
