/*
 * Declares the components that link a toggle, or a group of toggles, to a data node.
 */
#pragma once

#include "engine/ui/controls/toggle.h"
#include "engine/ui/controls/toggle_group.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_toggle.h"

namespace Brumbold::Ui {

class UiTogglePopulator final : public BoundPopulator<UiDataStorageNodeToggle> {
 public:
  static void Describe(engine::TypeBuilder<UiTogglePopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  void OnChanged(bool value);
  void ShowTicked(bool isTicked) const;

  // Only active while the toggle is on.
  engine::Ref<engine::SceneObject> toggleOnSceneObject_;
  engine::Ref<engine::Toggle> toggle_;
  // Bound to the node's `ticked` in Setup. Refresh copies it to toggle_.
  BooleanValue ticked_;
};

// Copies the node's allowSwitchOff to a toggle group. Unlike UiTogglePopulator, it subscribes to
// nothing and reports nothing back to the node.
class UiToggleGroupPopulator final : public BoundPopulator<UiDataStorageNodeToggleGroup> {
 public:
  static void Describe(engine::TypeBuilder<UiToggleGroupPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::ToggleGroup> toggleGroup_;
  BooleanValue allowSwitchOff_;
};

}  // namespace Brumbold::Ui
