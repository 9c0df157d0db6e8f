/*
 * Enables or disables a list of graphics together with the toggle on the same object, which
 * reports its changes to OnValueChanged.
 */
#include "framework/utilities/ui/toggle_graphics.h"

#include "engine/type/type_builder.h"
#include "engine/ui/controls/toggle.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(ToggleGraphics);

void ToggleGraphics::Describe(engine::TypeBuilder<ToggleGraphics>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(ToggleGraphics, graphic_);
}

void ToggleGraphics::OnCreated() {
  if (const engine::Ref<engine::Toggle> toggle = GetComponent<engine::Toggle>()) {
    toggle->ValueChanged().Add(this, &ToggleGraphics::OnValueChanged);
    // Apply the current state too, so the graphics already match the toggle before its first
    // change.
    OnValueChanged(toggle->IsOn());
  }
}

void ToggleGraphics::OnValueChanged(bool isOn) {
  for (const engine::Ref<engine::Graphic>& graphic : graphic_) {
    if (graphic) {
      graphic->SetEnabled(isOn);
    }
  }
}

}  // namespace Brumbold
