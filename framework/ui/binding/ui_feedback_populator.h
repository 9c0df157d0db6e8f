#pragma once

#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// Base class of UI components that report the player's input to their data node. Subclasses collect
// the input events. Feedback then reports these events in every late update, and when the component
// is enabled again.
class UiFeedbackPopulator : public UiPopulator {
 public:
  ENGINE_BASES(UiFeedbackPopulator, UiPopulator);

  void OnEnabled() override;
  Execution::UpdateState OnLateUpdate() override;

 protected:
  // Reports the collected input to the data node. Only called while the node exists.
  virtual void Feedback() = 0;

  using UiPopulator::RegisterForUpdate;
  using UiPopulator::UnregisterForUpdate;
  void RegisterForUpdate() override;
  void UnregisterForUpdate() override;
};

}  // namespace Brumbold::Ui
