#include "engine/ui/controls/toggle_group.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "engine/ui/controls/toggle.h"

namespace engine {

ENGINE_REGISTER_TYPE(ToggleGroup);

void ToggleGroup::Describe(TypeBuilder<ToggleGroup>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(ToggleGroup, allowSwitchOff_);
}

void ToggleGroup::TurnAllOff() {
  for (const Ref<Toggle>& toggle : std::vector(toggles_)) {
    if (toggle && toggle->IsOn()) {
      toggle->Change(false);
    }
  }
}

void ToggleGroup::OnStart() {
  const bool isAnyOn = std::any_of(toggles_.begin(), toggles_.end(),
                                   [](const Ref<Toggle>& toggle) { return toggle->IsOn(); });
  if (!allowSwitchOff_ && !isAnyOn && !toggles_.empty()) {
    toggles_.front()->SetOn(true);
  }
}

void ToggleGroup::Add(Toggle& toggle) {
  toggles_.emplace_back(&toggle);
  const bool isOutdated = std::ranges::any_of(toggles_, [&toggle](const Ref<Toggle>& other) {
    return other->IsOn() && other->turn_ > toggle.turn_;
  });
  if (toggle.IsOn() && isOutdated) {
    toggle.SetOn(false);
  } else if (toggle.IsOn()) {
    TurnOthersOff(toggle);
  }
}

void ToggleGroup::Remove(Toggle& toggle) {
  std::erase(toggles_, Ref<Toggle>(&toggle));
}

bool ToggleGroup::MayTurnOff(const Toggle& toggle) const {
  return allowSwitchOff_ ||
         std::any_of(toggles_.begin(), toggles_.end(), [&toggle](const Ref<Toggle>& other) {
           return &*other != &toggle && other->IsOn();
         });
}

void ToggleGroup::TurnOthersOff(const Toggle& toggle) {
  // The handlers of a change may take toggles away.
  for (const Ref<Toggle>& other : std::vector(toggles_)) {
    if (other && &*other != &toggle) {
      other->SetOn(false);
    }
  }
}

}  // namespace engine
