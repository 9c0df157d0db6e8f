#pragma once

#include "framework/kernel/notification.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class UiDataStorageNodeToggle final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeToggle>& type);

  // Every change of the toggle, also one that the slot has brought about. One that nobody waits for
  // is published on the notification bus.
  void OnTickedChanged(bool value);
  engine::Event<bool>& TickedAction() { return tickedAction_; }

  BooleanValue ticked;

 private:
  engine::EventSource<bool> tickedAction_;
};

// A change that nobody waited for.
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

  // Whether all toggles may be off.
  BooleanValue allowSwitchOff;
};

}  // namespace Brumbold::Ui
