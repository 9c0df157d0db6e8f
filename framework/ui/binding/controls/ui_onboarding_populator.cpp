#include "framework/ui/binding/controls/ui_onboarding_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiOnboardingPopulator::Describe(engine::TypeBuilder<UiOnboardingPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeOnboarding>>();
  type.Member("_selectedComponent", &UiOnboardingPopulator::selectedComponent_);
  type.Member("_id", &UiOnboardingPopulator::id_);
  type.Member("onboardingData", &UiOnboardingPopulator::node_);
}

ENGINE_REGISTER_TYPE(UiOnboardingPopulator);

engine::Ref<engine::SceneObject> UiOnboardingPopulator::GetLinkedSceneObject() const {
  return selectedComponent_->GetSceneObject();
}

engine::Ref<engine::Transform> UiOnboardingPopulator::GetLinkedTransform() const {
  return selectedComponent_->GetTransform();
}

void UiOnboardingPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  BoundPopulator::Register(node);
  // Set the ID here already, because it may be needed before Setup runs in the first frame.
  if (node_) {
    InitialiseId();
  }
}

void UiOnboardingPopulator::InitialiseId() {
  idValue_ = StringValue(node_, node_->onboardingElementId, id_);
}

bool UiOnboardingPopulator::Setup() {
  if (!node_) {
    return false;
  }
  // Register, which also does this, isn't called for a node from the data file.
  InitialiseId();
  return true;
}

}  // namespace Brumbold::Ui
