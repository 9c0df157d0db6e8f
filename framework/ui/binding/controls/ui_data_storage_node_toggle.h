#pragma once

#include "framework/kernel/notification.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeToggle final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeToggle>& type);

  // Called whenever the toggle changes, even if the game changed it by setting `ticked`. If there
  // are no event handlers, sends a UiToggleNotification instead.
  void OnTickedChanged(bool value);
  engine::Event<bool>& TickedAction() { return tickedAction_; }

  BooleanValue ticked;

 private:
  engine::EventSource<bool> tickedAction_;
};

// Sent when a toggle without event handlers changes.
class UiToggleNotification final : public NotificationManagement::BaseNotification {
 public:
  UiToggleNotification(const engine::Ref<UiDataStorageNodeToggle>& toggle, bool isTicked)
      : data(toggle), ticked(isTicked) {}

  const engine::Ref<UiDataStorageNodeToggle> data;
  const bool ticked;
};

class UiDataStorageNodeToggleGroup final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeToggleGroup>& type);

  // Whether all toggles of the group may be off at the same time.
  BooleanValue allowSwitchOff;
};

}  // namespace Brumbold::Ui
