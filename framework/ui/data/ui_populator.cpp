/*
 * Runs a populator's life cycle. OnStart performs Setup and then picks one of two refresh paths by
 * UsesObservers: polling through OnUpdate, or subscriptions that end in NotifyDataValueChanged.
 * Neither path refreshes once a node that existed at the start is gone. wasSetup_ gates the work
 * of OnEnabled, OnDisabled and OnDestroyed.
 */
#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

void UiPopulator::OnStart() {
  ExtendedSerialisationBehaviour::OnStart();
  if (!Setup()) {
    // wasSetup_ is still false here, so OnDisabled doesn't unregister an update that was never
    // registered, and OnDestroyed skips Shutdown.
    SetEnabled(false);
    return;
  }
  hadNode_ = static_cast<bool>(GetNode());
  if (UsesObservers()) {
    RegisterObservers();
  } else if (IsActiveAndEnabled()) {
    // A populator that is inactive now is registered later by OnEnabled, which then finds
    // wasSetup_ true.
    RegisterForUpdate();
  }
  wasSetup_ = true;
  Refresh();
}

void UiPopulator::OnEnabled() {
  ExtendedSerialisationBehaviour::OnEnabled();
  if (!wasSetup_) {
    // OnStart will register and refresh the populator.
    return;
  }
  if (!UsesObservers()) {
    RegisterForUpdate();
  }
  if (IsNodeAlive()) {
    Refresh();
  }
}

void UiPopulator::OnDisabled() {
  if (wasSetup_ && !UsesObservers()) {
    UnregisterForUpdate();
  }
  ExtendedSerialisationBehaviour::OnDisabled();
}

void UiPopulator::OnDestroyed() {
  if (wasSetup_) {
    // Dropping the subscriptions first keeps value changes during Shutdown from triggering a
    // refresh.
    subscriptions_.clear();
    Shutdown();
  }
  ExtendedSerialisationBehaviour::OnDestroyed();
}

Execution::UpdateState UiPopulator::OnUpdate() {
  const engine::Ref<UiDataStorageNode> node = GetNode();
  const bool isNodeDestroyed = hadNode_ && !node;
  if (isNodeDestroyed) {
    // Keep showing the node's last values.
    return Execution::UpdateState::Updating;
  }
  if (node && node->GetAnimatorReferenceCount() > 0) {
    OnNodeAnimate();
  }
  Refresh();
  return Execution::UpdateState::Updating;
}

void UiPopulator::RegisterForUpdate() {
  RegisterForUpdate(Execution::UpdateType::Update);
}

void UiPopulator::UnregisterForUpdate() {
  UnregisterForUpdate(Execution::UpdateType::Update);
}

void UiPopulator::NotifyDataValueChanged() {
  if (IsNodeAlive()) {
    OnDataValueChanged();
  }
}

bool UiPopulator::IsNodeAlive() const {
  return !hadNode_ || GetNode();
}

}  // namespace Brumbold::Ui
