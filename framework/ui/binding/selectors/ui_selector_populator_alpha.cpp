#include "framework/ui/binding/selectors/ui_selector_populator_alpha.h"

#include <cmath>
#include <limits>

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
  defaultAlpha_ = targetAlpha_ = canvasGroup_->GetAlpha();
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
  if (target == targetAlpha_ && canvasGroup_->GetAlpha() == targetAlpha_) {
    return;
  }
  // Copy the state's name, because the event handlers that are called below may set another state.
  const std::string name = GetSelector()->GetCurrentStateString();
  if (target != targetAlpha_) {
    targetAlpha_ = target;
    GetSelector()->OnStateChangeStarted(name);
    rate_ = (targetAlpha_ - canvasGroup_->GetAlpha()) / duration_;
    if (canvasGroup_->GetAlpha() == targetAlpha_) {
      GetSelector()->OnStateChangeEnded(name);
    }
  }
  const float alpha = canvasGroup_->GetAlpha();
  if (alpha == targetAlpha_) {
    return;
  }
  const float step = rate_ * GetSelector()->GetManager()->GetDeltaTime();
  const bool isStillFading = duration_ > std::numeric_limits<float>::denorm_min() &&
                             std::abs(step) < std::abs(targetAlpha_ - alpha);
  SetAlpha(isStillFading ? alpha + step : targetAlpha_);
  if (canvasGroup_->GetAlpha() == targetAlpha_) {
    GetSelector()->OnStateChangeEnded(name);
  }
}

void UiSelectorPopulatorAlpha::SetAlpha(float alpha) {
  canvasGroup_->SetAlpha(alpha);
  if (disableRaycastAtZero_) {
    canvasGroup_->SetBlocksRaycasts(alpha > std::numeric_limits<float>::denorm_min());
  }
}

}  // namespace Brumbold::Ui
