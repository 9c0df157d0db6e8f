/*
 * Runs a list of states one after another and saves when the list is finished. GetNextState starts
 * a state, then UpdatePhase polls it, and on completion runs its actions, stops it and moves on. A
 * false result from UpdatePhase tells the controller that the phase is over.
 */
#include "game/tutorial/tutorial_phase.h"

#include "engine/type/type_builder.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/idle/idle_game.h"
#include "game/tutorial/tutorial_controller.h"

namespace Game {

void TutorialPhase::Describe(engine::TypeBuilder<TutorialPhase>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TutorialPhase, name_, phaseConditions_, states_);
}
ENGINE_REGISTER_TYPE(TutorialPhase);

void TutorialPhase::Setup(const engine::Ref<TutorialController>& controller) {
  SetTutorialController(controller);
  for (const engine::Ref<TutorialState>& state : states_) {
    state->Setup(controller);
  }
  nextState_ = 0;
}

std::string TutorialPhase::GetSaveKey() const {
  return "tutorial_phase_" + name_;
}

// Reads the save at each call instead of keeping a flag, so the controller must be set first.
bool TutorialPhase::IsComplete() const {
  return ReadSavedInt(controller_->GetSaveGameManager(), GetSaveKey(), 0, 0, 1) == 1;
}

void TutorialPhase::SetComplete(bool complete) {
  Brumbold::SaveGameManager& saves = controller_->GetSaveGameManager();
  saves.SetInt(GetSaveKey(), complete ? 1 : 0);
  saves.SaveInBackground();
}

bool TutorialPhase::GetConditionsMet() {
  return AreAllVerified(phaseConditions_, *controller_);
}

bool TutorialPhase::GetNextState() {
  // Start the next state that can start now.
  currentState_ = nullptr;
  needsTap_ = false;
  while (nextState_ < states_.size()) {
    const engine::Ref<TutorialState> state = states_[nextState_];
    // Advance before the check: a state that can't start now is passed over, not tried again
    // later.
    ++nextState_;
    if (state->GetCanStart()) {
      currentState_ = state;
      needsTap_ = state->NeedsTap();
      state->Start();
      controller_->MarkStateTime();
      return true;
    }
  }
  return false;
}

bool TutorialPhase::UpdatePhase() {
  if (!currentState_) {
    return false;
  }
  if (!currentState_->GetIsComplete()) {
    return true;
  }
  const engine::Ref<TutorialState> done = currentState_;
  controller_->GetGame()->LogDesignEvent({"Tutorial Step Complete", done->GetId()});
  // Finish the old state before GetNextState starts another, so that its actions and Stop can't
  // undo what the new state's Start sets up.
  done->ExecuteActions();
  done->Stop();
  const bool hasNextState = GetNextState();
  // This is also reached when states remain but none of them can start, so the phase counts as
  // complete then too.
  if (!hasNextState) {
    SetComplete(true);
  }
  return hasNextState;
}

}  // namespace Game
