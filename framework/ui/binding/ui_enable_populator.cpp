/*
 * Copies a node's enabledSelf to the active flag of a scene object, with the object's own flag as
 * the fallback.
 */
#include "framework/ui/binding/ui_enable_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiEnablePopulator::Describe(engine::TypeBuilder<UiEnablePopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeEnable>>();
  type.Member("enableData", &UiEnablePopulator::node_);
  ENGINE_MEMBERS(UiEnablePopulator, enableSceneObject_);
}

ENGINE_REGISTER_TYPE(UiEnablePopulator);

void UiEnablePopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  // The node is registered before the activation, so that a component that starts because of it
  // already has its node.
  BoundPopulator::Register(node);
  GetSceneObject()->SetActive(true);
}

bool UiEnablePopulator::Setup() {
  if (!node_ || !enableSceneObject_) {
    return false;
  }
  // Captured before the first write in Refresh, which would otherwise change the fallback.
  enabledSelf_ = BooleanValue(node_, node_->enabledSelf, enableSceneObject_->IsActiveSelf());
  return true;
}

void UiEnablePopulator::Refresh() {
  if (enableSceneObject_) {
    enableSceneObject_->SetActive(enabledSelf_.GetValue());
  }
}

void UiEnablePopulator::RegisterObservers() {
  RegisterForObservation(enabledSelf_);
}

}  // namespace Brumbold::Ui
