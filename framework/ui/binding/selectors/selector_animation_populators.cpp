#include "framework/ui/binding/selectors/selector_animation_populators.h"

#include <algorithm>
#include <utility>

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/ui/binding/selectors/selector_matching.h"

namespace Brumbold::Ui {

namespace {

bool HasState(const std::vector<std::string>& states, std::string_view name) {
  return std::find(states.begin(), states.end(), name) != states.end();
}

}  // namespace

void UiSelectorPopulatorAnimation::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, animation);
}

void UiSelectorPopulatorAnimation::Describe(
    engine::TypeBuilder<UiSelectorPopulatorAnimation>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorAnimation, stateList_, animationObject_, animateSingleClip_,
                 animateAtStartup_);
}

void UiSelectorPopulatorAnimator::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, selectorAnimator);
}

void UiSelectorPopulatorAnimator::Describe(engine::TypeBuilder<UiSelectorPopulatorAnimator>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorAnimator, defaultAnimator_, stateList_);
  type.Method("Trigger", &UiSelectorPopulatorAnimator::Trigger);
}

void UiSelectorPopulatorBoolAnimator::AnimationTrigger::Describe(
    engine::TypeBuilder<AnimationTrigger>& type) {
  ENGINE_MEMBERS(AnimationTrigger, parameter, parameterState);
}

void UiSelectorPopulatorBoolAnimator::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, animatorTriggers);
}

void UiSelectorPopulatorBoolAnimator::Describe(
    engine::TypeBuilder<UiSelectorPopulatorBoolAnimator>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorBoolAnimator, stateList_, animator_);
}

ENGINE_REGISTER_TYPE(UiSelectorPopulatorAnimation);
ENGINE_REGISTER_TYPE(UiSelectorPopulatorAnimator);
ENGINE_REGISTER_TYPE(UiSelectorPopulatorBoolAnimator);

bool UiSelectorPopulatorAnimation::Setup() {
  if (!UiSelectorPopulator::Setup() || (!animationObject_ && !animateSingleClip_)) {
    return false;
  }
  for (const State& state : stateList_) {
    if (animationObject_) {
      animationObject_->AddClip(state.animation, state.animation->GetName());
    } else {
      animateSingleClip_->AddClip(state.animation, state.animation->GetName());
    }
  }
  return true;
}

void UiSelectorPopulatorAnimation::Refresh() {
  const std::string& name = GetSelector()->GetCurrentStateString();
  if (currentState_ == nullptr || currentState_->state != name) {
    const bool isFirst = currentState_ == nullptr;
    currentState_ = FindState(stateList_, name);
    if (currentState_ != nullptr) {
      GetSelector()->OnStateStarted(currentState_->state);
      if (animateSingleClip_ || animateAtStartup_ || !isFirst) {
        Play(*currentState_);
      }
    }
  }
  if (playing_ && !(animationObject_ && animationObject_->IsPlaying())) {
    playing_ = false;
    ReportComplete();
  }
}

void UiSelectorPopulatorAnimation::Play(const State& state) {
  if (animateSingleClip_) {
    animateSingleClip_->SetClip(state.animation);
    stateChangeSubscription_ =
        animateSingleClip_->GetAnimationDataStorageNode()->StateHasChangedEvent().Subscribe(
            [this](bool /*inconsequential*/) {
              stateChangeSubscription_.End();
              ReportComplete();
            });
  } else if (animationObject_) {
    animationObject_->SetClip(state.animation);
    animationObject_->Play();
    playing_ = true;
  }
}

void UiSelectorPopulatorAnimation::ReportComplete() {
  // currentState_ is null if the selector has changed to a state without an entry in stateList_
  // while the clip was playing.
  if (currentState_ != nullptr && GetSelector()) {
    GetSelector()->OnStateComplete(currentState_->state);
  }
}

bool UiSelectorPopulatorAnimator::Setup() {
  if (!UiSelectorPopulator::Setup()) {
    return false;
  }
  for (const State& state : stateList_) {
    if (state.selectorAnimator) {
      state.selectorAnimator->Initialise(this);
    }
  }
  return true;
}

void UiSelectorPopulatorAnimator::Refresh() {
  const std::string& current = GetSelector()->GetCurrentStateString();
  if (previousState_ == current) {
    return;
  }
  previousState_ = current;
  std::vector<std::string> active;
  for (const std::string_view name : SplitStates(*previousState_)) {
    if (FindLastState(name) != nullptr && !HasState(active, name)) {
      active.emplace_back(name);
    }
  }
  const std::vector<std::string> previous = std::exchange(previousStateSet_, active);
  std::vector<std::string> entered;
  std::vector<std::string> left;
  std::copy_if(active.begin(), active.end(), std::back_inserter(entered),
               [&previous](const std::string& name) { return !HasState(previous, name); });
  std::copy_if(previous.begin(), previous.end(), std::back_inserter(left),
               [&active](const std::string& name) { return !HasState(active, name); });
  for (const std::string& name : left) {
    SetActive(name, false);
  }
  for (const std::string& name : entered) {
    SetActive(name, true);
  }
  waitingStateSet_ = std::move(entered);
  waitingStateSet_.insert(waitingStateSet_.end(), left.begin(), left.end());
  changingStates_ = engine::Join(waitingStateSet_, ",");
  GetSelector()->OnStateChangeStarted(std::string(changingStates_));
}

void UiSelectorPopulatorAnimator::Trigger(const std::string& state) {
  if (std::erase(waitingStateSet_, state) > 0 && waitingStateSet_.empty() && GetSelector()) {
    GetSelector()->OnStateChangeEnded(std::string(changingStates_));
  }
}

const UiSelectorPopulatorAnimator::State* UiSelectorPopulatorAnimator::FindLastState(
    std::string_view name) const {
  // If several states have the same name, the last one is used.
  const auto found =
      std::find_if(stateList_.rbegin(), stateList_.rend(),
                   [name](const State& state) { return !name.empty() && state.state == name; });
  return found != stateList_.rend() ? &*found : nullptr;
}

void UiSelectorPopulatorAnimator::SetActive(const std::string& name, bool isActive) const {
  const State& state = *FindLastState(name);
  const engine::Ref<engine::Animator> animator =
      state.selectorAnimator && state.selectorAnimator->GetAnimator()
          ? state.selectorAnimator->GetAnimator()
          : defaultAnimator_;
  if (animator) {
    animator->SetBool(name, isActive);
  }
}

void UiSelectorPopulatorBoolAnimator::Refresh() {
  const std::string& name = GetSelector()->GetCurrentStateString();
  if (currentState_ != nullptr && currentState_->state == name) {
    return;
  }
  currentState_ = FindState(stateList_, name);
  if (currentState_ != nullptr) {
    GetSelector()->OnStateStarted(currentState_->state);
    for (const AnimationTrigger& trigger : currentState_->animatorTriggers) {
      animator_->SetBool(trigger.parameter, trigger.parameterState);
    }
  }
}

}  // namespace Brumbold::Ui
