#pragma once

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"

namespace Brumbold::Ui {

// Shows and hides enableSceneObject_. This is usually not the component's own object, because a
// component on an inactive object never starts.
class UiEnablePopulator final : public BoundPopulator<UiDataStorageNodeEnable> {
 public:
  static void Describe(engine::TypeBuilder<UiEnablePopulator>& type);

  // Activates the component's own object, so that the component can start.
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void Refresh() override;
  void RegisterObservers() override;

 private:
  engine::Ref<engine::SceneObject> enableSceneObject_;
  BooleanValue enabledSelf_;
};

}  // namespace Brumbold::Ui
