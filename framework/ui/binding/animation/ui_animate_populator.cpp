#include "framework/ui/binding/animation/ui_animate_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiAnimatePopulator::Describe(engine::TypeBuilder<UiAnimatePopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeAnimate>>();
  type.Member("animationData", &UiAnimatePopulator::node_);
  ENGINE_MEMBERS(UiAnimatePopulator, allowDisableSceneObjectOnState_, disableSceneObjectState_);
}

void UiAnimatePopulator::OnEnabled() {
  BoundPopulator::OnEnabled();
  if (WasSetup() && node_) {
    DataUpdate();
    RefreshAnimate();
  }
}

Execution::UpdateState UiAnimatePopulator::OnUpdate() {
  const Execution::UpdateState state = BoundPopulator::OnUpdate();
  if (node_) {
    // Tell the node the animation's length in every frame, because the animation may be replaced.
    DataUpdate();
    RefreshAnimate();
  }
  return state;
}

void UiAnimatePopulator::Initialise() {
  allowDisableValue_ =
      BooleanValue(node_, node_->allowDisableSceneObjectState, allowDisableSceneObjectOnState_);
  // Keep this subscription while the object is inactive, because a change of the animation's state
  // may activate the object again.
  AddSubscription(node_->StateHasChangedEvent().Subscribe(
      [this](bool inconsequential) { StateHasChangedListener(inconsequential); }));
}

void UiAnimatePopulator::StateHasChangedListener(bool inconsequential) {
  if (!inconsequential) {
    UpdateSceneObjectActiveStateFromData();
  }
}

bool UiAnimatePopulator::Setup() {
  if (!node_) {
    return false;
  }
  Initialise();
  DataUpdate();
  RefreshAnimate();
  // Apply the node's current state now, because StateHasChangedEvent only reports later changes.
  allowDisableSceneObjectOnState_ = allowDisableValue_.GetValue();
  UpdateSceneObjectActiveStateFromData();
  return true;
}

void UiAnimatePopulator::Refresh() {
  const bool isAllowed = allowDisableValue_.GetValue();
  if (allowDisableSceneObjectOnState_ != isAllowed) {
    allowDisableSceneObjectOnState_ = isAllowed;
    UpdateSceneObjectActiveStateFromData();
  }
}

void UiAnimatePopulator::DataUpdate() const {
  node_->SetAnimationTimeValues(GetTotalAnimationTime());
}

void UiAnimatePopulator::UpdateSceneObjectActiveStateFromData() const {
  if (allowDisableSceneObjectOnState_) {
    GetSceneObject()->SetActive(node_->GetAnimateState() != disableSceneObjectState_);
  }
}

}  // namespace Brumbold::Ui
