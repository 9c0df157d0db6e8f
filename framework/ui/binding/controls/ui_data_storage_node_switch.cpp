#include "framework/ui/binding/controls/ui_data_storage_node_switch.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeSwitch::Describe(engine::TypeBuilder<UiDataStorageNodeSwitch>& type) {
  type.Base<UiDataStorageNodeInteractable>();
  ENGINE_MEMBERS(UiDataStorageNodeSwitch, state, defaultState);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeSwitch);

void UiDataStorageNodeSwitch::OnInitialise(const engine::Ref<UiDataStorageNode>& original) {
  UiDataStorageNodeInteractable::OnInitialise(original);
  state.SetValue(defaultState);
}

void UiDataStorageNodeSwitch::OnPressed(engine::PointerEventData* data) {
  state.SetValue(!state.GetValue());
  toggledAction_.Raise();
  toggledActionShared_.Raise(this);
  toggledActionWithData_.Raise(data);
}

void UiDataStorageNodeSwitch::ClearPressedActionList() {
  toggledAction_.Clear();
  toggledActionShared_.Clear();
  toggledActionWithData_.Clear();
}

}  // namespace Brumbold::Ui
