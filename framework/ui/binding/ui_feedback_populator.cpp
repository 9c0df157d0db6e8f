/*
 * Drives Feedback from late updates and from enabling, in both cases only while a node exists.
 */
#include "framework/ui/binding/ui_feedback_populator.h"

namespace Brumbold::Ui {

void UiFeedbackPopulator::OnEnabled() {
  UiPopulator::OnEnabled();
  // The component can be enabled before its setup has succeeded, when there is nothing to report
  // yet.
  if (WasSetup() && GetNode()) {
    Feedback();
  }
}

Execution::UpdateState UiFeedbackPopulator::OnLateUpdate() {
  if (GetNode()) {
    Feedback();
  }
  return Execution::UpdateState::Updating;
}

void UiFeedbackPopulator::RegisterForUpdate() {
  UiPopulator::RegisterForUpdate();
  RegisterForUpdate(Execution::UpdateType::LateUpdate);
}

void UiFeedbackPopulator::UnregisterForUpdate() {
  UnregisterForUpdate(Execution::UpdateType::LateUpdate);
  UiPopulator::UnregisterForUpdate();
}

}  // namespace Brumbold::Ui
