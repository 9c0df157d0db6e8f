#include "framework/ui/binding/ui_data_storage_node_enable.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeEnable::Describe(engine::TypeBuilder<UiDataStorageNodeEnable>& type) {
  type.Base<UiDataStorageNodeSelectorEnumeration<EnableState>>();
  ENGINE_MEMBERS(UiDataStorageNodeEnable, enabledSelf);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeEnable);

void UiDataStorageNodeEnable::OnInitialise(const engine::Ref<UiDataStorageNode>& original) {
  UiDataStorageNodeSelectorEnumeration::OnInitialise(original);
  // Subscribe to both OnSet and OnChanged, because OnChanged isn't raised if the first value that
  // code sets is false. OnAssigned can't replace them, because it is also raised by Unset.
  enabledSelfSet_ =
      enabledSelf.OnSet().Subscribe([this](bool value) { UpdateCurrentState(value); });
  enabledSelfChanged_ =
      enabledSelf.OnChanged().Subscribe([this](bool /*from*/, bool to) { UpdateCurrentState(to); });
  enabledSelfUnset_ = enabledSelf.OnUnset().Subscribe([this] { SetCurrentState(State::Default); });
}

void UiDataStorageNodeEnable::OnShutdown() {
  enabledSelfSet_.End();
  enabledSelfChanged_.End();
  enabledSelfUnset_.End();
  UiDataStorageNodeSelectorEnumeration::OnShutdown();
}

void UiDataStorageNodeEnable::UpdateCurrentState(bool isEnabled) {
  SetCurrentState(isEnabled ? State::Enabled : State::Disabled);
}

}  // namespace Brumbold::Ui
