#include "framework/ui/binding/selectors/ui_selector_populator_slide.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiSelectorPopulatorSlide::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, transform, origin);
}

void UiSelectorPopulatorSlide::Describe(engine::TypeBuilder<UiSelectorPopulatorSlide>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorSlide, stateList_, offset_, duration_, reverse_);
}

ENGINE_REGISTER_TYPE(UiSelectorPopulatorSlide);

glm::vec3 UiSelectorPopulatorSlide::State::GetPosition() const {
  return {transform->GetAnchoredPosition(), transform->GetLocalPosition().z};
}

void UiSelectorPopulatorSlide::State::SetPosition(const glm::vec3& position) const {
  const glm::vec3& current = transform->GetLocalPosition();
  if (current.z != position.z) {
    transform->SetLocalPosition({current.x, current.y, position.z});
  }
  transform->SetAnchoredPosition(glm::vec2(position));
}

void UiSelectorPopulatorSlide::State::Show() {
  if (!transform) {
    return;
  }
  if (!hasOrigin) {
    hasOrigin = true;
    origin = GetPosition();
  }
  transform->GetSceneObject()->SetActive(true);
}

void UiSelectorPopulatorSlide::State::Hide() {
  if (!transform) {
    return;
  }
  if (hasOrigin) {
    hasOrigin = false;
    SetPosition(origin);
  }
  transform->GetSceneObject()->SetActive(false);
}

bool UiSelectorPopulatorSlide::Setup() {
  if (!UiSelectorPopulator::Setup()) {
    return false;
  }
  for (State& state : stateList_) {
    // If several states have the same name, only the last one is used. Leave the others alone.
    if (FindPanel(state.state) == &state) {
      state.Hide();
    }
  }
  return true;
}

void UiSelectorPopulatorSlide::Refresh() {
  const bool wasSliding = !IsSamePanel(currentState_, previousState_);
  // During a slide, ignore new states until the slide has finished.
  if (!wasSliding) {
    currentState_ = FindPanel(GetSelector()->GetCurrentStateString());
    timer_ = 0;
    const bool hasNewPanel = !IsSamePanel(currentState_, previousState_);
    if (!hasNewPanel) {
      return;
    }
  }

  // The events report the selector's current state, even if it has changed during the slide. Copy
  // the name, because the event handlers may set another state.
  const std::string name = GetSelector()->GetCurrentStateString();
  if (!wasSliding) {
    GetSelector()->OnStateStarted(name);
    GetSelector()->OnStateChangeStarted(name);
  }
  if (currentState_ != nullptr) {
    currentState_->Show();
  }
  timer_ += GetSelector()->GetManager()->GetDeltaTime();
  if (timer_ >= duration_) {
    FinishSlide(name);
  } else {
    MovePanels(timer_ / duration_);
  }
}

void UiSelectorPopulatorSlide::MovePanels(float progress) {
  if (previousState_ != nullptr && previousState_->transform) {
    // The old panel leaves on the side opposite to the one where the new panel enters. With
    // reverse_, it leaves on the same side.
    const glm::vec3 endOffset = reverse_ ? offset_ : -offset_;
    previousState_->SetPosition(previousState_->origin + endOffset * progress);
  }
  if (currentState_ != nullptr && currentState_->transform) {
    currentState_->SetPosition(currentState_->origin + offset_ * (1 - progress));
  }
}

void UiSelectorPopulatorSlide::FinishSlide(const std::string& stateName) {
  if (currentState_ != nullptr && currentState_->transform) {
    currentState_->SetPosition(currentState_->origin);
  }
  if (previousState_ != nullptr) {
    previousState_->Hide();
  }
  previousState_ = currentState_;
  GetSelector()->OnStateComplete(stateName);
  GetSelector()->OnStateChangeEnded(stateName);
}

UiSelectorPopulatorSlide::State* UiSelectorPopulatorSlide::FindPanel(const std::string& name) {
  // If several states have the same name, the last one is used.
  const auto found =
      std::find_if(stateList_.rbegin(), stateList_.rend(), [&name](const State& state) {
        return !name.empty() && state.state == name && state.transform;
      });
  return found != stateList_.rend() ? &*found : nullptr;
}

bool UiSelectorPopulatorSlide::IsSamePanel(const State* first, const State* second) {
  if (first == nullptr || second == nullptr) {
    return first == second;
  }
  return first->state == second->state || first->transform == second->transform;
}

}  // namespace Brumbold::Ui
