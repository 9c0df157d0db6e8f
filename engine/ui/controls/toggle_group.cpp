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
  // Use a copy, because event handlers may remove toggles.
  for (const Ref<Toggle>& toggle : std::vector(toggles_)) {
    if (toggle && toggle->IsOn()) {
      // SetOn would refuse to turn off the last toggle.
      toggle->Change(false);
    }
  }
}

void ToggleGroup::OnEnabled() {
  StartRoutine(EnsureOneOnAtEndOfFrame());
}

// Waits until the end of the frame, because the toggles below the group in the tree become active
// after the group.
Routine ToggleGroup::EnsureOneOnAtEndOfFrame() {
  co_await EndOfFrame();
  EnsureOneOn();
}

void ToggleGroup::EnsureOneOn() {
  if (!IsActiveAndEnabled()) {
    return;
  }
  TurnOffAllButLatest();
  if (allowSwitchOff_ || toggles_.empty()) {
    return;
  }
  const bool isAnyOn =
      std::ranges::any_of(toggles_, [](const Ref<Toggle>& toggle) { return toggle->IsOn(); });
  if (!isAnyOn) {
    toggles_.front()->SetOn(true);
  }
}

void ToggleGroup::Add(Toggle& toggle) {
  toggles_.emplace_back(&toggle);
  // While the group is inactive, several toggles may be on.
  if (toggle.IsGrouped()) {
    TurnOffAllButLatest();
  }
}

void ToggleGroup::TurnOffAllButLatest() {
  const Toggle* latest = nullptr;
  for (const Ref<Toggle>& toggle : toggles_) {
    if (toggle->IsOn() && (latest == nullptr || toggle->lastTurnOn_ >= latest->lastTurnOn_)) {
      latest = &*toggle;
    }
  }
  if (latest != nullptr) {
    TurnOthersOff(*latest);
  }
}

void ToggleGroup::Remove(Toggle& toggle) {
  std::erase(toggles_, Ref<Toggle>(&toggle));
}

bool ToggleGroup::MayTurnOff(const Toggle& toggle) const {
  if (allowSwitchOff_) {
    return true;
  }
  return std::ranges::any_of(toggles_, [&toggle](const Ref<Toggle>& other) {
    return &*other != &toggle && other->IsOn();
  });
}

void ToggleGroup::TurnOthersOff(const Toggle& toggle) {
  // Use a copy, because event handlers may remove toggles.
  for (const Ref<Toggle>& other : std::vector(toggles_)) {
    if (other && &*other != &toggle) {
      other->SetOn(false);
    }
  }
}

}  // namespace engine
