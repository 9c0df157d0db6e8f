#pragma once

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"

namespace Brumbold::Ui {

// An on/off switch.
class UiDataStorageNodeSwitch : public UiDataStorageNodeInteractable {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSwitch>& type);

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;

  // Called by UiSwitchPopulator.
  virtual void OnPressed(engine::PointerEventData* data);

  // A press changes the state, then raises these three events in this order. They only differ in
  // their arguments.
  engine::Event<>& ToggledAction() { return toggledAction_; }
  engine::Event<const engine::Ref<UiDataStorageNodeSwitch>&>& ToggledActionShared() {
    return toggledActionShared_;
  }
  engine::Event<engine::PointerEventData*>& ToggledActionWithData() {
    return toggledActionWithData_;
  }
  void ClearPressedActionList();
  void ClearAllActions() { ClearPressedActionList(); }

  BooleanValue state;
  // The state when the panel opens.
  bool defaultState = false;

 private:
  engine::EventSource<> toggledAction_;
  engine::EventSource<const engine::Ref<UiDataStorageNodeSwitch>&> toggledActionShared_;
  engine::EventSource<engine::PointerEventData*> toggledActionWithData_;
};

}  // namespace Brumbold::Ui
