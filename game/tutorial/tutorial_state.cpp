/*
 * Runs one step of a tutorial phase. Setup must store the controller first, because Start,
 * GetIsComplete and ExecuteActions all dereference it. Start sets the input filter, the coach and
 * the hand, then starts the conditions, which GetIsComplete checks on each call. ExecuteActions
 * runs the step's actions in list order.
 */
#include "game/tutorial/tutorial_state.h"

#include <algorithm>

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "game/idle/idle_game.h"
#include "game/idle/world_input.h"
#include "game/tutorial/player_conditions.h"
#include "game/tutorial/tutorial_controller.h"

namespace Game {

bool AreAllVerified(const TutorialConditions& conditions, TutorialController& controller) {
  // Don't stop at the first condition that fails, because the others may start a timer.
  bool areAllVerified = true;
  for (const engine::Ref<TutorialCondition>& condition : conditions) {
    if (!condition->GetIsVerified(controller)) {
      areAllVerified = false;
    }
  }
  return areAllVerified;
}

void TutorialDataObject::Describe(engine::TypeBuilder<TutorialDataObject>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(TutorialDataObject, guid_);
}

void TutorialState::Describe(engine::TypeBuilder<TutorialState>& type) {
  type.Base<TutorialDataObject>();
  ENGINE_MEMBERS(TutorialState, id_, ftueText_, padding_, inputAllowed_, handGesture_, position_,
                 conditions_, actions_, expanded_);
}
ENGINE_REGISTER_TYPE(TutorialState);

void TutorialState::Setup(const engine::Ref<TutorialController>& controller) {
  controller_ = controller;
}

void TutorialState::Start() {
  IdleGame& game = *controller_->GetGame();
  game.worldInput->SetNewTypeOfInputAllowed(inputAllowed_);
  controller_->SetText(engine::ToLower(ftueText_));
  controller_->SetHandGesture(handGesture_);
  controller_->SetCharacterPosition(position_);
  for (const engine::Ref<TutorialCondition>& condition : conditions_) {
    condition->Start();
  }
  game.LogDesignEvent({"Tutorial Step", id_});
}

// A single tap condition is enough, even if others must hold as well. The cast gives null for
// conditions of other types, and a step without conditions needs no tap.
bool TutorialState::NeedsTap() const {
  return std::ranges::any_of(conditions_, [](const engine::Ref<TutorialCondition>& condition) {
    return static_cast<bool>(condition.As<TutorialConditionTap>());
  });
}

// Not a plain getter: the check may start timers in the conditions. A step without conditions is
// complete at the first call.
bool TutorialState::GetIsComplete() {
  return AreAllVerified(conditions_, *controller_);
}

void TutorialState::ExecuteActions() {
  for (const engine::Ref<TutorialAction>& action : actions_) {
    action->Execute(*controller_);
  }
}

}  // namespace Game
