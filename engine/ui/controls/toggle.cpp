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
    // Remember that this toggle was chosen last, because others may have been turned on while the
    // group was inactive.
    NoteTurn();
    return;
  }
  Change(isOn);
}

void Toggle::Change(bool isOn) {
  isOn_ = isOn;
  NoteTurn();
  ShowMark();
  if (isOn && IsGrouped()) {
    group_->TurnOthersOff(*this);
  }
  valueChanged_.Raise(isOn);
}

bool Toggle::IsGrouped() const {
  return group_ && group_->IsActiveAndEnabled() && IsActiveAndEnabled();
}

void Toggle::SetGroup(const Ref<ToggleGroup>& group) {
  const bool isSeen = HasBeenCreated() && IsActiveAndEnabled();
  if (group_ && isSeen) {
    group_->Remove(*this);
  }
  group_ = group;
  NoteTurn();
  if (group_ && isSeen) {
    group_->Add(*this);
  }
}

void Toggle::NoteTurn() {
  if (isOn_ && group_) {
    turn_ = ++group_->turns_;
  }
}

void Toggle::OnCreated() {
  Selectable::OnCreated();
  ShowMark();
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

void Toggle::ShowMark() const {
  if (graphic_) {
    graphic_->SetAlpha(isOn_ ? 1 : 0);
  }
}

}  // namespace engine
