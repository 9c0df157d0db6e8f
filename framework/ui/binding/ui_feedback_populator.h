#pragma once

#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// A populator that also tells its node what the player did, late in each frame and whenever it is
// enabled again. Classes collect the player's events in between.
class UiFeedbackPopulator : public UiPopulator {
 public:
  ENGINE_BASES(UiFeedbackPopulator, UiPopulator);

  void OnEnabled() override;
  Execution::UpdateState OnLateUpdate() override;

 protected:
  // The node is there.
  virtual void Feedback() = 0;

  using UiPopulator::RegisterForUpdate;
  using UiPopulator::UnregisterForUpdate;
  void RegisterForUpdate() override;
  void UnregisterForUpdate() override;
};

}  // namespace Brumbold::Ui
