#include "game/tutorial/tutorial_phase.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/idle/idle_game.h"
#include "game/tutorial/tutorial_controller.h"

namespace Game {

void TutorialPhase::Describe(engine::TypeBuilder<TutorialPhase>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TutorialPhase, name_, phaseConditions_, states_, newButton_, patience_);
}
ENGINE_REGISTER_TYPE(TutorialPhase);

void TutorialPhase::Setup(const engine::Ref<TutorialController>& controller) {
  SetTutorialController(controller);
  for (const engine::Ref<TutorialState>& state : states_) {
    state->Setup(controller);
  }
  nextState_ = 0;
  hasSpoken_ = false;
}

std::string TutorialPhase::GetSaveKey() const {
  return "tutorial_phase_" + name_;
}

bool TutorialPhase::IsComplete() const {
  return ReadSavedInt(controller_->GetSaveGameManager(), GetSaveKey(), 0, 0, 1) == 1;
}

void TutorialPhase::SetComplete(bool complete) {
  Brumbold::SaveGameManager& saves = controller_->GetSaveGameManager();
  saves.SetInt(GetSaveKey(), complete ? 1 : 0);
  saves.SaveInBackground();
}

bool TutorialPhase::IsSaved() const {
  return controller_->GetSaveGameManager().HasKey(GetSaveKey());
}

bool TutorialPhase::HasTask(TutorialTask task) const {
  return std::ranges::any_of(phaseConditions_, [this, task](const auto& condition) {
    return condition->GetTask(*controller_) == task;
  });
}

void TutorialPhase::CompleteIfDone() {
  if (!IsComplete() && HasTask(TutorialTask::Done) && !HasTask(TutorialTask::NotDone)) {
    SetComplete(true);
  }
}

bool TutorialPhase::GetConditionsMet() {
  return AreAllVerified(phaseConditions_, *controller_) &&
         engine::GetService<engine::FrameTime>().time >= pausedUntil_;
}

bool TutorialPhase::MayContinue() {
  // While the coach has said nothing yet, the player may do on their own what the lesson is about.
  return hasSpoken_ || (!IsComplete() && GetConditionsMet());
}

bool TutorialPhase::IsReadyToTeach() {
  return !IsComplete() && HasTask(TutorialTask::NotDone) && GetConditionsMet();
}

bool TutorialPhase::GetNextState() {
  // Start the next state that can start now.
  currentState_ = nullptr;
  needsTap_ = false;
  while (nextState_ < states_.size()) {
    const engine::Ref<TutorialState> state = states_[nextState_];
    ++nextState_;
    if (state->GetCanStart()) {
      currentState_ = state;
      needsTap_ = state->NeedsTap();
      hasSpoken_ = hasSpoken_ || state->ShowsCoach();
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
  // Until the coach has spoken, don't go on if an earlier phase is about to interrupt this one.
  // Otherwise, the coach might be interrupted in their first sentence.
  if (!hasSpoken_ && controller_->ShouldYieldToEarlierPhase()) {
    return true;
  }
  const engine::Ref<TutorialState> done = currentState_;
  controller_->GetGame()->LogDesignEvent({"Tutorial Step Complete", done->GetId()});
  done->ExecuteActions();
  done->Stop();
  const bool hasNextState = GetNextState();
  if (!hasNextState) {
    CompleteOrRepeat();
  }
  return hasNextState;
}

void TutorialPhase::CompleteOrRepeat() {
  if (!HasTask(TutorialTask::NotDone)) {
    SetComplete(true);
    return;
  }
  Setup(controller_);
  // If the player has opened something else, they may have missed what the coach said. In that
  // case, repeat the phase without a pause, but not twice in a row.
  const bool hasOpenedSomething = !controller_->IsNothingOpen();
  const bool wasRepeatedAtOnce = isRepeatedAtOnce_;
  isRepeatedAtOnce_ = hasOpenedSomething && !wasRepeatedAtOnce;
  if (!isRepeatedAtOnce_) {
    Pause();
  }
}

bool TutorialPhase::IsIgnored() const {
  const bool isWaiting =
      currentState_ && currentState_->ShowsCoach() && controller_->IsNothingOpen();
  const float waited = engine::GetService<engine::FrameTime>().time - controller_->GetStateTime();
  return patience_ > 0 && isWaiting && waited > patience_;
}

void TutorialPhase::Pause() {
  pausedUntil_ = engine::GetService<engine::FrameTime>().time + pauseLength_;
  // If the player ignores the phase again, they probably have other plans. Remind them less often.
  constexpr float laterPauseLength = 600;
  pauseLength_ = laterPauseLength;
}

}  // namespace Game
