/*
 * Plays an animation by moving a normalised time between 0 and 1, once per update. SetAnimateState
 * chooses the direction or jumps to an end, and OnUpdate then advances the time and reports when
 * an end is reached. While it plays, the affected nodes are marked through their animator count,
 * and isAnimating records which marks this animation has to take back. Playback waits until
 * SetAnimationTimeValues has supplied the length.
 */
#include "framework/ui/data/ui_data_storage_node_animate.h"

#include <algorithm>
#include <cmath>

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

namespace {

// Continues at the other end of the animation: 1.2 becomes 0.2, and -0.2 becomes 0.8.
float WrapPlaybackTime(float time) {
  return time - std::floor(time);
}

}  // namespace

void UiDataStorageNodeAnimate::Describe(engine::TypeBuilder<UiDataStorageNodeAnimate>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeAnimate, allowDisableSceneObjectState, forwardAudio,
                 backwardAudio);
  type.Member("animateState", &UiDataStorageNodeAnimate::animateState_).Private();
  ENGINE_MEMBERS(UiDataStorageNodeAnimate, looping);
  type.Member("animationSpeedScale", &UiDataStorageNodeAnimate::animationSpeedScale_).Private();
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeAnimate);

// Start and End move the time, but Forward and Backward keep it. An animation that is reversed at
// 0.7 therefore plays back from 0.7.
void UiDataStorageNodeAnimate::SetAnimateState(State value) {
  switch (value) {
    case State::Start:
      normalizedPlaybackTime_ = 0;
      break;
    case State::End:
      normalizedPlaybackTime_ = 1;
      break;
    // If the animation has finished, animateState_ is Start or End, and previousState_ is the
    // direction in which it played. Only play a sound if it now plays in the other direction.
    case State::Forward:
      if (previousState_ == State::Backward) {
        TriggerAnimationAudio(forwardAudio, GetManager());
      }
      break;
    case State::Backward:
      if (previousState_ == State::Forward) {
        TriggerAnimationAudio(backwardAudio, GetManager());
      }
      break;
  }
  // Must stay below the switch, which still needs the older state. After a forward run has ended,
  // previousState_ is Forward and animateState_ is End. Setting Backward then plays backwardAudio
  // and leaves End and Backward in the two fields.
  previousState_ = animateState_;
  animateState_ = value;
  if (animateState_ != previousState_) {
    // Tells listeners that the animation is already at the end towards which it is asked to play.
    const bool hasNothingToPlay =
        (previousState_ == State::End && animateState_ == State::Forward) ||
        (previousState_ == State::Start && animateState_ == State::Backward);
    stateHasChangedEvent_.Raise(hasNothingToPlay);
  }
}

float UiDataStorageNodeAnimate::GetNormalizedPlaybackTime() const {
  // The state decides at both ends, because a state that was loaded from a data file hasn't passed
  // through SetAnimateState, which sets the time.
  switch (animateState_) {
    case State::Start:
      return 0;
    case State::End:
      return 1;
    default:
      return normalizedPlaybackTime_;
  }
}

void UiDataStorageNodeAnimate::SetAnimationTimeValues(float animationLength) {
  animationLength_ = animationLength;
  // A separate flag, because a length of 0 is valid and makes the animation finish in one step.
  isLengthKnown_ = true;
}

void UiDataStorageNodeAnimate::RegisterAffectedNode(const engine::Ref<UiDataStorageNode>& node) {
  affectedNodeList_.push_back({node});
}

void UiDataStorageNodeAnimate::UnregisterAffectedNode(const engine::Ref<UiDataStorageNode>& node) {
  const auto found =
      std::find_if(affectedNodeList_.begin(), affectedNodeList_.end(),
                   [&node](const AffectedNode& affected) { return affected.node == node; });
  if (found != affectedNodeList_.end()) {
    // Takes back the mark only if this animation has set it. A node that registered after the last
    // update isn't marked yet.
    if (found->isAnimating) {
      node->StopAnimator();
    }
    affectedNodeList_.erase(found);
  }
}

// Doesn't test isAnimating, so call StopAnimators first. Otherwise a node would be counted twice,
// but released only once.
void UiDataStorageNodeAnimate::StartAnimators() {
  for (AffectedNode& affected : affectedNodeList_) {
    affected.node->StartAnimator();
    affected.isAnimating = true;
  }
}

void UiDataStorageNodeAnimate::StopAnimators() {
  for (AffectedNode& affected : affectedNodeList_) {
    if (affected.isAnimating) {
      affected.isAnimating = false;
      affected.node->StopAnimator();
    }
  }
}

void UiDataStorageNodeAnimate::ReachedEndOfPlayback() {
  // The state changes before the event is raised, so a handler sees End and may start the next
  // run, for example by setting Backward.
  SetAnimateState(State::End);
  reachedEndOfPlaybackEvent_.Raise();
}

void UiDataStorageNodeAnimate::ReachedStartOfPlayback() {
  SetAnimateState(State::Start);
  reachedStartOfPlaybackEvent_.Raise();
}

void UiDataStorageNodeAnimate::OnInitialise(const engine::Ref<UiDataStorageNode>& original) {
  UiDataStorageNode::OnInitialise(original);
  RegisterForUpdate(Execution::UpdateType::Update);
}

void UiDataStorageNodeAnimate::OnShutdown() {
  UnregisterForUpdate(Execution::UpdateType::Update);
  // Must come before the list is cleared, because the list knows which nodes are marked. When such
  // a node unregisters later, it isn't found and its count stays as it is.
  StopAnimators();
  affectedNodeList_.clear();
  reachedEndOfPlaybackEvent_.Clear();
  reachedStartOfPlaybackEvent_.Clear();
  stateHasChangedEvent_.Clear();
  UiDataStorageNode::OnShutdown();
}

float UiDataStorageNodeAnimate::GetStep() const {
  // The share of the animation that one update covers. With a frame of 0.02 seconds, a length of
  // 0.5 and a scale of 1, it is 0.04, so the animation takes about 25 updates. Without a positive
  // length, one step covers everything, which also avoids a division by zero.
  return animationLength_ > 0
             ? GetManager()->GetDeltaTime() / animationLength_ * animationSpeedScale_
             : 1;
}

Execution::UpdateState UiDataStorageNodeAnimate::OnUpdate() {
  if (!isLengthKnown_) {
    return Execution::UpdateState::Updating;
  }
  // Unmark the nodes here, not as soon as the animation ends, so that UI components still show its
  // last position.
  StopAnimators();
  const bool playsForward = animateState_ == State::Forward;
  const bool isPlaying = playsForward || animateState_ == State::Backward;
  if (!isPlaying) {
    // An idle animation stays registered for updates, because only OnInitialise registers it. A
    // later change of state is thus noticed at the next update.
    return Execution::UpdateState::Updating;
  }
  // Marks the nodes again in each update, including those that have registered since. The marks
  // set in the update that reaches the end remain until the next one.
  StartAnimators();
  normalizedPlaybackTime_ += playsForward ? GetStep() : -GetStep();
  const bool hasFinished =
      playsForward ? normalizedPlaybackTime_ >= 1 : normalizedPlaybackTime_ <= 0;
  // A looping animation keeps its state, so it raises no event when it wraps. Playing forward from
  // 0.98 with a step of 0.04 gives 1.02 and continues at about 0.02. Without looping, the same
  // step ends at exactly 1, because SetAnimateState resets the time.
  if (hasFinished && looping) {
    normalizedPlaybackTime_ = WrapPlaybackTime(normalizedPlaybackTime_);
  } else if (hasFinished && playsForward) {
    ReachedEndOfPlayback();
  } else if (hasFinished) {
    ReachedStartOfPlayback();
  }
  return Execution::UpdateState::Updating;
}

}  // namespace Brumbold::Ui
