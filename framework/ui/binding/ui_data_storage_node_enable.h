#pragma once

#include "framework/ui/data/ui_data_storage_node_selector_enumeration.h"

namespace Brumbold::Ui {

enum class EnableState { Default = 0, Enabled = 1, Disabled = 2 };
ENGINE_ENUMERATION(EnableState, Default, Enabled, Disabled);

// Shows or hides an object. If enabledSelf has no value, the object stays as it is.
//
// This node is also a selector, which is a node with named states, so that other UI elements can
// change with it. The state is Enabled or Disabled, or Default if code hasn't set enabledSelf.
class UiDataStorageNodeEnable final : public UiDataStorageNodeSelectorEnumeration<EnableState> {
 public:
  using State = EnableState;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeEnable>& type);

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void OnShutdown() override;

  BooleanValue enabledSelf;

 private:
  void UpdateCurrentState(bool isEnabled);

  engine::Subscription enabledSelfSet_;
  engine::Subscription enabledSelfChanged_;
  engine::Subscription enabledSelfUnset_;
};

}  // namespace Brumbold::Ui
