#include "framework/ui/binding/controls/ui_data_storage_node_toggle.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiDataStorageNodeToggle::Describe(engine::TypeBuilder<UiDataStorageNodeToggle>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeToggle, ticked);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeToggle);

void UiDataStorageNodeToggleGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeToggleGroup>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeToggleGroup, allowSwitchOff);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeToggleGroup);

void UiDataStorageNodeToggle::OnTickedChanged(bool value) {
  ticked.SetValue(value);
  if (tickedAction_.HasHandlers()) {
    tickedAction_.Raise(value);
  } else {
    GetManager()->Trigger(UiToggleNotification(this, value));
  }
}

}  // namespace Brumbold::Ui
