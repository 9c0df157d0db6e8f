/*
 * Holds an on/off state and announces changes made through SetOn.
 */
#include "engine/ui/toggle.h"

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Toggle);

void Toggle::Describe(TypeBuilder<Toggle>& type) {
  type.Base<Component>();
  type.Member("isOn", &Toggle::isOn_);
}

void Toggle::SetOn(bool isOn) {
  if (isOn_ != isOn) {
    // Stored before the event, so that handlers already see the new state.
    isOn_ = isOn;
    valueChanged_.Raise(isOn);
  }
}

}  // namespace engine
