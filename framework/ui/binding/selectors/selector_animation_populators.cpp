/*
 * Turns changes of a selector's state into animations, in three different ways.
 * UiSelectorPopulatorAnimation plays one clip per state and reports its end, which it finds by
 * polling in Refresh or through an event of the single clip's data node.
 * UiSelectorPopulatorAnimator compares the old and new sets of states, switches the animators'
 * parameters, and then waits until Trigger has been called for the changed states.
 * UiSelectorPopulatorBoolAnimator sets a list of parameters per state and waits for nothing. All
 * three remember the last state, so a refresh without a change starts no new animation.
 */
#include "framework/ui/binding/selectors/selector_animation_populators.h"

#include <algorithm>

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/ui/binding/selectors/selector_matching.h"

namespace Brumbold::Ui {

namespace {

bool HasState(const std::vector<std::string>& states, std::string_view name) {
  return std::find(states.begin(), states.end(), name) != states.end();
}

// Returns the states that are in `states`, but not in `excluded`.
std::vector<std::string> ExcludeStates(const std::vector<std::string>& states,
                                       const std::vector<std::string>& excluded) {
  std::vector<std::string> remaining;
  for (const std::string& state : states) {
    if (!HasState(excluded, state)) {
      remaining.push_back(state);
    }
  }
  return remaining;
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
  // One of the two players is enough. Without either, nothing could show the clips, so the setup
  // fails.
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
  // While the selector is in a state without an entry, currentState_ stays null. Each refresh then
  // repeats the lookup, and EnterState returns without reporting anything.
  if (currentState_ == nullptr || currentState_->state != name) {
    EnterState(name);
  }
  const bool isClipPlaying = animationObject_ && animationObject_->IsPlaying();
  if (playing_ && !isClipPlaying) {
    // Clear the flag before reporting, so that the end of a clip is reported once and not again in
    // each later refresh.
    playing_ = false;
    ReportComplete();
  }
}

void UiSelectorPopulatorAnimation::EnterState(const std::string& name) {
  // This is false for the first listed state, and also for a listed state that follows one without
  // an entry, because that lookup left currentState_ null.
  const bool hadState = currentState_ != nullptr;
  currentState_ = FindState(stateList_, name);
  if (currentState_ == nullptr) {
    return;
  }
  // The start is reported even if the condition below skips the clip.
  GetSelector()->OnStateStarted(currentState_->state);
  // animateSingleClip_ always needs the clip, because its data node decides when to play it.
  // Without animateAtStartup_, other animations don't play for the first state.
  if (animateSingleClip_ || animateAtStartup_ || hadState) {
    Play(*currentState_);
  }
}

void UiSelectorPopulatorAnimation::Play(const State& state) {
  // This branch doesn't set playing_, so Refresh never reports the end of this clip. The event
  // handler does it instead.
  if (animateSingleClip_) {
    animateSingleClip_->SetClip(state.animation);
    stateChangeSubscription_ =
        animateSingleClip_->GetAnimationDataStorageNode()->StateHasChangedEvent().Subscribe(
            [this](bool /*inconsequential*/) { OnSingleClipStateChanged(); });
  } else if (animationObject_) {
    animationObject_->SetClip(state.animation);
    animationObject_->Play();
    // From now on, Refresh watches for the moment when the clip stops.
    playing_ = true;
  }
}

void UiSelectorPopulatorAnimation::OnSingleClipStateChanged() {
  // The first change of the animation's state counts as the end of the clip.
  stateChangeSubscription_.End();
  ReportComplete();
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
      // Until this call, the SelectorAnimator has no owner to pass its triggers to. Entries
      // without one rely on defaultAnimator_.
      state.selectorAnimator->Initialise(this);
    }
  }
  return true;
}

void UiSelectorPopulatorAnimator::Refresh() {
  const std::string& current = GetSelector()->GetCurrentStateString();
  // An optional without a value differs from every string, so the first refresh always gets past
  // this check.
  if (previousState_ == current) {
    return;
  }
  previousState_ = current;
  const std::vector<std::string> states = GetKnownStates(current);
  // For example, if A and B were active and the new string is "B,C", then `entered` is C and
  // `left` is A. B is in both sets, so its parameter isn't touched.
  const std::vector<std::string> entered = ExcludeStates(states, activeStates_);
  const std::vector<std::string> left = ExcludeStates(activeStates_, states);
  // Replace the old set only now, because both comparisons above need it.
  activeStates_ = states;
  for (const std::string& state : left) {
    SetActive(state, false);
  }
  for (const std::string& state : entered) {
    SetActive(state, true);
  }
  // Entered and left states form a single change with one start and one end. In the example above,
  // it is reported as "C,A".
  std::vector<std::string> changedStates = entered;
  changedStates.insert(changedStates.end(), left.begin(), left.end());
  StartChange(changedStates);
}

// If the previous change hasn't ended yet, the new one replaces it: the states that were still
// waiting are forgotten, and the end of the old change isn't reported.
void UiSelectorPopulatorAnimator::StartChange(const std::vector<std::string>& changedStates) {
  // The change ends when the animations have called Trigger for each of these states.
  waitingStates_ = changedStates;
  // Trigger removes names from waitingStates_, so the full list is kept here as text. The end of
  // the change is then reported with the same text as its start.
  changingStates_ = engine::Join(changedStates, ",");
  // Pass a copy, because an event handler may cause the next change.
  GetSelector()->OnStateChangeStarted(std::string(changingStates_));
}

void UiSelectorPopulatorAnimator::Trigger(const std::string& state) {
  // Names that aren't waiting are ignored, so a repeated call can't report the end twice. If C and
  // A are waiting, Trigger("A") leaves C, and Trigger("C") then ends the change.
  const bool wasWaiting = std::erase(waitingStates_, state) > 0;
  if (wasWaiting && waitingStates_.empty() && GetSelector()) {
    // Pass a copy, because an event handler may cause the next change.
    GetSelector()->OnStateChangeEnded(std::string(changingStates_));
  }
}

std::vector<std::string> UiSelectorPopulatorAnimator::GetKnownStates(
    std::string_view stateString) const {
  std::vector<std::string> states;
  for (const std::string_view name : SplitStates(stateString)) {
    // SetActive relies on this filter, because it uses the entry of each name without checking
    // that there is one. If only A is listed, "A,X,A" gives just A.
    if (FindLastState(name) != nullptr && !HasState(states, name)) {
      states.emplace_back(name);
    }
  }
  return states;
}

// An empty name finds nothing, even if an entry has an empty name. Note that the other two classes
// use FindState, which takes the first match instead of the last.
const UiSelectorPopulatorAnimator::State* UiSelectorPopulatorAnimator::FindLastState(
    std::string_view name) const {
  // If several states have the same name, the last one is used.
  const auto found =
      std::find_if(stateList_.rbegin(), stateList_.rend(),
                   [name](const State& state) { return !name.empty() && state.state == name; });
  return found != stateList_.rend() ? &*found : nullptr;
}

void UiSelectorPopulatorAnimator::SetActive(const std::string& state, bool isActive) const {
  // The entry exists, because the names come from GetKnownStates and stateList_ doesn't change in
  // between.
  const engine::Ref<SelectorAnimator> selectorAnimator = FindLastState(state)->selectorAnimator;
  engine::Ref<engine::Animator> animator = defaultAnimator_;
  // A SelectorAnimator may have no animator of its own. It then only passes on triggers, and the
  // default animator gets the parameter.
  if (selectorAnimator && selectorAnimator->GetAnimator()) {
    animator = selectorAnimator->GetAnimator();
  }
  if (animator) {
    // The animator's parameter must have the same name as the state.
    animator->SetBool(state, isActive);
  }
}

void UiSelectorPopulatorBoolAnimator::Refresh() {
  const std::string& name = GetSelector()->GetCurrentStateString();
  if (currentState_ != nullptr && currentState_->state == name) {
    return;
  }
  // In a state without an entry this becomes null, so a return to the earlier state counts as a
  // change and sets its parameters again.
  currentState_ = FindState(stateList_, name);
  if (currentState_ != nullptr) {
    GetSelector()->OnStateStarted(currentState_->state);
    // The parameters are set in list order, so if one occurs twice, its last value stays.
    for (const AnimationTrigger& trigger : currentState_->animatorTriggers) {
      animator_->SetBool(trigger.parameter, trigger.parameterState);
    }
  }
}

}  // namespace Brumbold::Ui
