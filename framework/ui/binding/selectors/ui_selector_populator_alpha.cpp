/*
 * Moves the alpha value of a canvas group towards the value for the selector's state, one step per
 * refresh. Refresh starts a new fade when the wanted value differs from targetAlpha_, and
 * ContinueFade then runs until the group has reached it. The selector is told when a fade starts
 * and when it arrives.
 */
#include "framework/ui/binding/selectors/ui_selector_populator_alpha.h"

#include <cmath>

#include "engine/type/type_builder.h"
#include "framework/ui/binding/selectors/selector_matching.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiSelectorPopulatorAlpha::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, alphaData);
}

void UiSelectorPopulatorAlpha::Describe(engine::TypeBuilder<UiSelectorPopulatorAlpha>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorAlpha, canvasGroup_, duration_, disableRaycastAtZero_,
                 stateList_);
}

ENGINE_REGISTER_TYPE(UiSelectorPopulatorAlpha);

bool UiSelectorPopulatorAlpha::Setup() {
  if (!UiSelectorPopulator::Setup() || !canvasGroup_) {
    return false;
  }
  defaultAlpha_ = canvasGroup_->GetAlpha();
  // With the target at the current value, a first state that wants the same alpha starts no fade.
  targetAlpha_ = defaultAlpha_;
  for (State& state : stateList_) {
    state.alphaValue = FloatValue(GetSelector(), state.alphaData, defaultAlpha_);
  }
  return true;
}

void UiSelectorPopulatorAlpha::Refresh() {
  if (!canvasGroup_) {
    return;
  }
  const State* const state = FindState(stateList_, GetSelector()->GetCurrentStateString());
  const float target = state != nullptr ? state->alphaValue.GetValue() : defaultAlpha_;
  // Exact comparison of floats works here, because the last step of a fade sets targetAlpha_
  // itself.
  const bool isAtRest = target == targetAlpha_ && canvasGroup_->GetAlpha() == targetAlpha_;
  if (isAtRest) {
    // This is so in most frames, so avoid the copy below, which may allocate memory.
    return;
  }
  // Copy the state's name, because the event handlers that are called below may set another state.
  const std::string name = GetSelector()->GetCurrentStateString();
  if (target != targetAlpha_) {
    StartFade(target, name);
  }
  if (canvasGroup_->GetAlpha() != targetAlpha_) {
    ContinueFade(name);
  }
}

void UiSelectorPopulatorAlpha::StartFade(float targetAlpha, const std::string& stateName) {
  targetAlpha_ = targetAlpha;
  GetSelector()->OnStateChangeStarted(stateName);
  // Without a duration, ContinueFade needs no rate, because it sets the target immediately.
  if (duration_ > 0) {
    // The rate is negative when fading out: from 1 to 0 in 0.5 seconds, it is -2. It is based on
    // the current alpha, so a fade that replaces an unfinished one also takes the full duration.
    rate_ = (targetAlpha_ - canvasGroup_->GetAlpha()) / duration_;
  }
  // In this case Refresh won't call ContinueFade, so the end must be reported here.
  if (canvasGroup_->GetAlpha() == targetAlpha_) {
    GetSelector()->OnStateChangeEnded(stateName);
  }
}

void UiSelectorPopulatorAlpha::ContinueFade(const std::string& stateName) {
  const float alpha = canvasGroup_->GetAlpha();
  const float step = rate_ * GetSelector()->GetManager()->GetDeltaTime();
  // A step that would reach or pass the target is replaced by the target. With alpha 0.1, target 0
  // and step -0.2, the alpha becomes 0 and not -0.1.
  const bool isStillFading = duration_ > 0 && std::abs(step) < std::abs(targetAlpha_ - alpha);
  SetAlpha(isStillFading ? alpha + step : targetAlpha_);
  if (canvasGroup_->GetAlpha() == targetAlpha_) {
    GetSelector()->OnStateChangeEnded(stateName);
  }
}

void UiSelectorPopulatorAlpha::SetAlpha(float alpha) {
  canvasGroup_->SetAlpha(alpha);
  if (disableRaycastAtZero_) {
    // This runs only when a fade sets the alpha, so until then the group keeps its original
    // raycast setting.
    canvasGroup_->SetBlocksRaycasts(alpha > 0);
  }
}

}  // namespace Brumbold::Ui
