#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "framework/kernel/debug_log_type.h"

namespace Brumbold::Ui {

// A button that raises PressHasRepeated faster and faster while it is held. It shows child objects
// whose names end with "_on" while it is enabled, "_off" while it is disabled, and "_down" while it
// is pressed.
//
// PressHasEnded follows every PressHasStarted, even if the button is disabled during the press.
class BrumboldButton : public engine::Button, public IDebugLogType {
 public:
  ENGINE_BASES(BrumboldButton, engine::Button, IDebugLogType);

  // The bool tells whether the button was interactable when the press started.
  engine::Event<bool>& PressHasStarted() { return pressHasStarted_; }
  // The bool tells whether the button is still interactable.
  engine::Event<bool>& PressHasRepeated() { return pressHasRepeated_; }
  // Raised with true if the press counts as a click: the pointer was released over the button,
  // which was interactable at the start and the end.
  engine::Event<bool>& PressHasEnded() { return pressHasEnded_; }

  void OnCreated() override;
  void OnStart() override;
  void OnDisabled() override;
  void OnPointerDown(engine::PointerEventData& data) override;
  void OnPointerUp(engine::PointerEventData& data) override;
  void OnPointerEnter(engine::PointerEventData& data) override;
  void OnPointerExit(engine::PointerEventData& data) override;

 protected:
  void OnStateChanged(engine::SelectionState state, engine::StateChange change) override;

 private:
  using ObjectList = std::vector<engine::Ref<engine::SceneObject>>;

  void ShowEnabled(bool on);
  void ShowPressed();
  engine::Routine Repeat();
  void EndPress(bool valid);

  bool pressed_ = false;
  ObjectList onList_;
  ObjectList offList_;
  ObjectList downList_;
  engine::RoutineHandle repeatRoutine_;
  // Whether the button was interactable when the press started.
  bool valid_ = false;
  // Whether the pointer is over the button.
  bool hasFocus_ = false;
  engine::EventSource<bool> pressHasStarted_;
  engine::EventSource<bool> pressHasRepeated_;
  engine::EventSource<bool> pressHasEnded_;
};

}  // namespace Brumbold::Ui
