#include "engine/ui/controls/toggle.h"

#include "engine/type/type_builder.h"
#include "engine/ui/controls/toggle_group.h"
#include "engine/ui/graphic.h"

namespace engine {

ENGINE_REGISTER_TYPE(Toggle);

void Toggle::Describe(TypeBuilder<Toggle>& type) {
  type.Base<Selectable>();
  ENGINE_MEMBERS(Toggle, isOn_, graphic_, group_);
}

void Toggle::SetOn(bool isOn) {
  if (isOn_ == isOn || (!isOn && IsGrouped() && !group_->MayTurnOff(*this))) {
    // The toggle doesn't change. If it is on, still record that it was turned on last, because only
    // the last one stays on when an inactive group becomes active.
    RecordTurnOn();
    return;
  }
  Change(isOn);
}

void Toggle::Change(bool isOn) {
  isOn_ = isOn;
  RecordTurnOn();  // Does nothing if the toggle is off.
  UpdateCheckmark();
  if (isOn && IsGrouped()) {
    group_->TurnOthersOff(*this);
  }
  valueChanged_.Raise(isOn);
}

bool Toggle::IsGrouped() const {
  return group_ && group_->IsActiveAndEnabled() && IsActiveAndEnabled();
}

void Toggle::SetGroup(const Ref<ToggleGroup>& group) {
  const bool isActive = HasBeenCreated() && IsActiveAndEnabled();
  if (group_ && isActive) {
    group_->Remove(*this);
  }
  group_ = group;
  // If the toggle is on, the new group keeps it on and turns the others off.
  RecordTurnOn();
  if (group_ && isActive) {
    group_->Add(*this);
  }
}

void Toggle::RecordTurnOn() {
  if (isOn_ && group_) {
    lastTurnOn_ = ++group_->turnOnCount_;
  }
}

void Toggle::OnCreated() {
  Selectable::OnCreated();
  UpdateCheckmark();
}

void Toggle::OnEnabled() {
  Selectable::OnEnabled();
  if (group_) {
    group_->Add(*this);
  }
}

void Toggle::OnDisabled() {
  if (group_) {
    group_->Remove(*this);
  }
  Selectable::OnDisabled();
}

void Toggle::OnPointerClick(PointerEventData&) {
  if (IsInteractable()) {
    SetOn(!isOn_);
  }
}

void Toggle::UpdateCheckmark() const {
  if (graphic_) {
    graphic_->SetAlpha(isOn_ ? 1 : 0);
  }
}

}  // namespace engine
