/*
 * Connects toggles and toggle groups to their data nodes. Setup binds the values and reads the
 * control's own state, which has to happen before Refresh writes to the control. For a toggle,
 * data flows both ways: Refresh sets the control from the node, and ValueChanged leads through
 * OnChanged back to the node. For a group, it flows only from the node to the control.
 */
#include "framework/ui/binding/controls/ui_toggle_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiTogglePopulator::Describe(engine::TypeBuilder<UiTogglePopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeToggle>>();
  type.Member("toggleData", &UiTogglePopulator::node_);
  ENGINE_MEMBERS(UiTogglePopulator, toggleOnSceneObject_, toggle_);
}
ENGINE_REGISTER_TYPE(UiTogglePopulator);

void UiToggleGroupPopulator::Describe(engine::TypeBuilder<UiToggleGroupPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeToggleGroup>>();
  type.Member("toggleGroupData", &UiToggleGroupPopulator::node_);
  ENGINE_MEMBERS(UiToggleGroupPopulator, toggleGroup_);
}
ENGINE_REGISTER_TYPE(UiToggleGroupPopulator);

bool UiTogglePopulator::Setup() {
  if (!node_ || !toggle_) {
    return false;
  }
  AddSubscription(toggle_->ValueChanged().Subscribe([this](bool value) { OnChanged(value); }));
  ticked_ = BooleanValue(node_, node_->ticked, toggle_->IsOn());
  // Refresh never calls ShowTicked itself, so without this call the object would keep its old
  // state until ValueChanged is first raised.
  ShowTicked(ticked_.GetValue());
  return true;
}

void UiTogglePopulator::Refresh() {
  if (toggle_) {
    toggle_->SetOn(ticked_.GetValue());
  }
}

void UiTogglePopulator::OnChanged(bool value) {
  // The object follows the toggle even if the node is gone.
  ShowTicked(value);
  if (node_) {
    node_->OnTickedChanged(value);
  }
}

void UiTogglePopulator::ShowTicked(bool isTicked) const {
  if (toggleOnSceneObject_) {
    toggleOnSceneObject_->SetActive(isTicked);
  }
}

bool UiToggleGroupPopulator::Setup() {
  if (!node_ || !toggleGroup_) {
    return false;
  }
  allowSwitchOff_ = BooleanValue(node_, node_->allowSwitchOff, toggleGroup_->AllowsSwitchOff());
  return true;
}

void UiToggleGroupPopulator::Refresh() {
  if (toggleGroup_) {
    toggleGroup_->SetAllowsSwitchOff(allowSwitchOff_.GetValue());
  }
}

}  // namespace Brumbold::Ui
