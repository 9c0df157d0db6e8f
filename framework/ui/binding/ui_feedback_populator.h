#pragma once

#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// A UI component that also reports the player's input to its data node, in every late update and
// when it is enabled again. Subclasses collect the input events in between.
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
