#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "framework/kernel/debug_log_type.h"

namespace Brumbold::Ui {

// A button that shows and hides objects below it by its state, named "..._on", "..._off" and
// "..._down", and that repeats while it is held, faster and faster.
//
// Every press that starts has its end, also when the button is switched off in the middle of it.
class BrumboldButton : public engine::Button, public IDebugLogType {
 public:
  ENGINE_BASES(BrumboldButton, engine::Button, IDebugLogType);

  // With whether the button was interactable.
  engine::Event<bool>& PressHasStarted() { return pressHasStarted_; }
  // With whether it still is.
  engine::Event<bool>& PressHasRepeated() { return pressHasRepeated_; }
  // With whether that counts as a completed press: lifted over the button, too.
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

  bool awake_ = false;
  bool pressed_ = false;
  ObjectList onList_;
  ObjectList offList_;
  ObjectList downList_;
  engine::RoutineHandle repeatRoutine_;
  bool valid_ = false;
  bool hasFocus_ = false;
  engine::EventSource<bool> pressHasStarted_;
  engine::EventSource<bool> pressHasRepeated_;
  engine::EventSource<bool> pressHasEnded_;
};

}  // namespace Brumbold::Ui
