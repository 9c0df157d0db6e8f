/*
 * Lets an Animator lead a group of fans through an activity. StartActivity hides or shows the
 * fans, switches their agents off and starts the animation. While trackedFans_ is above 0,
 * UpdateActivity copies the animated places to the fans on each update. Meanwhile, events in the
 * clips reach this activity through the listener on the animator's object, and can show fans, stop
 * the tracking or send the fans to the exit. EndActivity gives the fans back their agents before
 * the base class lets them go.
 */
#include "game/stadium/buildings/animator_activity.h"

#include <algorithm>

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "game/stadium/buildings/building.h"

namespace Game {

namespace {

constexpr engine::Animator::ParameterId charactersParameter = "characters";
constexpr engine::Animator::ParameterId animationSpeedParameter = "speed_multiplier";

}  // namespace

void AnimatorActivity::Describe(engine::TypeBuilder<AnimatorActivity>& type) {
  type.Base<Activity>();
  ENGINE_MEMBERS(AnimatorActivity, animator_, characterPosition_);
}
ENGINE_REGISTER_TYPE(AnimatorActivity);

void AnimatorActivity::Reset() {
  Activity::Reset();
  SetTracking(false);
}

engine::Ref<engine::Transform> AnimatorActivity::CharacterEngaged(const FanReference& fan) {
  const engine::Ref<engine::Transform> sharedPlace = Activity::CharacterEngaged(fan);
  if (!HasIndividualPositions()) {
    return sharedPlace;
  }
  // Activity::CharacterEngaged has added the fan at the end of the list.
  const std::size_t index = GetCurrentCharacters().size() - 1;
  const engine::Ref<engine::SceneObject>& places = characterPosition_->GetSceneObject();
  // With 2 places, the third fan has index 2 and is sent to the shared place instead.
  return index < places->GetChildCount() ? places->GetChild(index)->GetTransform() : sharedPlace;
}

void AnimatorActivity::StartActivity() {
  Activity::StartActivity();
  ListenToAnimator();
  // Keep the number from the start, because fans can drop out of the list during the run, and
  // DisableNextTracking counts from this number.
  fansAtStart_ = GetCurrentCharacters().size();
  trackedFans_ = fansAtStart_;
  PlaceFans();
  StartAnimation();
}

void AnimatorActivity::ListenToAnimator() {
  const engine::Ref<engine::SceneObject>& stage = animator_->GetSceneObject();
  engine::Ref<AnimatorActivityEventListener> listener =
      stage->GetComponent<AnimatorActivityEventListener>();
  if (!listener) {
    listener = stage->AddComponent<AnimatorActivityEventListener>();
  }
  // If several activities share an animator, its events go to the one that started last.
  listener->activity = this;
}

void AnimatorActivity::PlaceFans() {
  ForEachFan([this](const FanReference& fan, std::size_t) {
    fan->ResetAgentPosition();
    fan->SetVisible(HasIndividualPositions());
    // UpdateActivity sets the position from now on, so the agent must not move the fan as well.
    fan->SetAgentActive(false);
    fan->GetFanObject()->GetTransform()->SetPosition(characterPosition_->GetPosition());
    fan->SetProgressExtraOffset(GetProgressMeterExtraOffset());
  });
}

void AnimatorActivity::StartAnimation() {
  animator_->keepsStateWhileInactive = true;
  // By convention, the first parameter is the trigger that starts the animation.
  if (!animator_->GetParameters().empty()) {
    animator_->SetTrigger(animator_->GetParameters().front().name);
  }
  animator_->SetInteger(charactersParameter, static_cast<int>(GetCurrentCharacters().size()));
  animator_->SetFloat(animationSpeedParameter, GetSpeedMultiplier());
}

void AnimatorActivity::UpdateActivity() {
  Activity::UpdateActivity();
  if (trackedFans_ == 0) {
    return;
  }
  const engine::Ref<engine::SceneObject>& places = characterPosition_->GetSceneObject();
  ForEachFan([&](const FanReference& fan, std::size_t index) {
    // If there are fewer places than fans, the last fans share the last place.
    const std::size_t count = places->GetChildCount();
    // With 2 places and 4 fans, the indices become 0, 1, 1 and 1. The case of no places is handled
    // first, because count - 1 would wrap around to a huge unsigned number.
    const engine::Ref<engine::Transform> place =
        count == 0 ? characterPosition_
                   : places->GetChild(std::min(index, count - 1))->GetTransform();
    fan->GetFanObject()->GetTransform()->SetPosition(place->GetPosition());
    fan->GetFanObject()->GetTransform()->SetRotation(place->GetRotation());
  });
}

void AnimatorActivity::EndActivity() {
  // The fans must be visible and have active agents before the base class hands them back, because
  // they may walk away at once.
  Spawn();
  SetAgentsPaused(false);
  // Clear this before calling the base class, which may repeat the activity. A new start sets the
  // number again, and a later 0 would overwrite it.
  animator_->SetInteger(charactersParameter, 0);
  Activity::EndActivity();
}

void AnimatorActivity::RefreshSpeedMultiplier() {
  Activity::RefreshSpeedMultiplier();
  animator_->SetFloat(animationSpeedParameter, GetSpeedMultiplier());
}

void AnimatorActivity::Spawn() {
  ForEachFan([](const FanReference& fan, std::size_t) {
    fan->ResetAgentPosition();
    fan->SetVisible(true);
  });
}

void AnimatorActivity::SetAgentsPaused(bool paused) {
  ForEachFan([paused](const FanReference& fan, std::size_t) {
    fan->ResetAgentPosition();
    fan->SetAgentActive(!paused);
  });
}

void AnimatorActivity::SetTracking(bool tracks) {
  // Turning tracking on begins the count again: after 2 of 3 fans have been released, it goes back
  // to 3, and the next release is for the first fan.
  trackedFans_ = tracks ? fansAtStart_ : 0;
}

void AnimatorActivity::DisableNextTracking() {
  if (trackedFans_ == 0) {
    return;
  }
  // With each of these events, the animation lets one more fan appear.
  const std::size_t index = fansAtStart_ - trackedFans_;
  --trackedFans_;
  if (index < GetCurrentCharacters().size() && GetCurrentCharacters()[index]) {
    GetCurrentCharacters()[index]->SetVisible(true);
  }
}

void AnimatorActivity::GotoExit() {
  if (!GetBuilding()->HasExit()) {
    return;
  }
  // The agents were switched off at the start and have to be active before they get a destination.
  SetAgentsPaused(false);
  ForEachFan([this](const FanReference& fan, std::size_t) {
    fan->SetDestination(GetBuilding()->GetExitPosition(), GetBuilding()->GetExitRotation());
  });
}

void AnimatorActivityEventListener::Describe(
    engine::TypeBuilder<AnimatorActivityEventListener>& type) {
  using Listener = AnimatorActivityEventListener;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Listener, characterController_);
  // The clips call these methods by name, so a name may only change together with the clips.
  // ForwardEvent fixes the argument: "OnPauseAgent" and "OnEnableAgent" both call SetAgentsPaused,
  // with true and false.
  type.Method("OnEnableTracking", &Listener::ForwardEvent<&AnimatorActivity::SetTracking, true>);
  type.Method("OnDisableTracking", &Listener::ForwardEvent<&AnimatorActivity::SetTracking, false>);
  type.Method("OnDisableNextTracking",
              &Listener::ForwardEvent<&AnimatorActivity::DisableNextTracking>);
  type.Method("OnGotoExit", &Listener::ForwardEvent<&AnimatorActivity::GotoExit>);
  type.Method("OnSpawn", &Listener::ForwardEvent<&AnimatorActivity::Spawn>);
  type.Method("OnPauseAgent", &Listener::ForwardEvent<&AnimatorActivity::SetAgentsPaused, true>);
  type.Method("OnEnableAgent", &Listener::ForwardEvent<&AnimatorActivity::SetAgentsPaused, false>);
  type.Method("OnSetTrigger", &Listener::OnSetTrigger);
}
ENGINE_REGISTER_TYPE(AnimatorActivityEventListener);

void AnimatorActivityEventListener::OnSetTrigger(const std::string& trigger) {
  if (characterController_) {
    characterController_->SetTrigger(trigger);
  }
}

}  // namespace Game
