/*
 * Runs one activity from the arrival of its first fan to the cooldown after its end.
 * CharacterEngaged collects the fans and decides through busy_ whether the activity may start.
 * OnFrame then waits until the fans are in place, calls StartActivity, adds up the time in
 * UpdateActivity and calls EndActivity when the time is over. The end either repeats the run with
 * a single fan or lets the fans go and calls BecomeAvailable later. Setup has to come first,
 * because these steps ask building_ for its queues, the duration and the speed-up.
 */
#include "game/stadium/buildings/activity.h"

#include <algorithm>

#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/delayed_calls.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/stadium/buildings/building.h"
#include "game/stadium/buildings/buildings_controller.h"
#include "game/stadium/buildings/queue.h"

namespace Game {

namespace {

// How many seconds after its end an activity accepts new fans again.
constexpr float cooldownSeconds = 3;

}  // namespace

void Activity::Describe(engine::TypeBuilder<Activity>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Activity, activityDuration_, numberOfCharactersRequired_, requiresAllCharacters_,
                 progressMeterExtraOffset_, showProgressRing_, walkToIndividualActivityPositions_);
}
ENGINE_REGISTER_TYPE(Activity);

void Activity::Setup(const engine::Ref<Building>& building) {
  SetEnabled(false);
  building_ = building;
  currentDuration_ = activityDuration_;
}

std::string Activity::GetIdKey() const {
  // Building saves and finds the activity's record under this key, so renaming the object or its
  // parent loses the saved record. An object "Bench" under "Gym" gives "Gym_Bench".
  const engine::Ref<engine::SceneObject> parent = GetSceneObject()->GetParent();
  return (parent ? parent->GetName() : std::string()) + "_" + GetName();
}

std::string Activity::GetIconName() const {
  // "Treadmill_02" gives "Treadmill". A name without a space or underscore is returned whole.
  return GetName().substr(0, GetName().find_first_of(" _"));
}

engine::Ref<engine::Transform> Activity::CharacterEngaged(const FanReference& fan) {
  SetEnabled(true);
  started_ = false;
  currentTime_ = 0;
  currentCharacters_.push_back(fan);

  if (!IsSolo()) {
    InviteWaitingFans();
    if (!walkToIndividualActivityPositions_) {
      fan->SetVisible(false);
    }
  }
  const bool isFull = static_cast<int>(currentCharacters_.size()) == numberOfCharactersRequired_;
  // If 3 fans are required and 2 have come, the activity still closes and starts with 2 when no
  // queue has a fan in range. With requiresAllCharacters_, it stays open for the third.
  busy_ = isFull || CanStartWithoutOthers();
  const engine::Ref<engine::Transform> placeToStand = GetTransform();
  return placeToStand;
}

void Activity::InviteWaitingFans() {
  for (const engine::Ref<Queue>& queue : building_->GetQueues()) {
    queue->OverrideTargetActivity(this);
  }
}

bool Activity::CanStartWithoutOthers() const {
  if (requiresAllCharacters_) {
    return false;
  }
  return IsSolo() || std::ranges::all_of(
                         building_->GetQueues(),
                         [](const engine::Ref<Queue>& queue) { return queue->IsNobodyInRange(); });
}

void Activity::OnFrame() {
  // Don't wait for fans who no longer exist.
  const auto isReady = [](const FanReference& fan) { return !fan || fan->IsTraining(); };
  if (started_) {
    // The time is checked before more is added, so the activity ends one frame after currentTime_
    // has reached the duration. A duration of 0 ends on the first frame after the start.
    if (currentTime_ >= GetActivityDuration()) {
      EndActivity();
      return;
    }
    if (!paused_) {
      UpdateActivity();
    }
  } else if (busy_ && !paused_ && std::ranges::all_of(currentCharacters_, isReady)) {
    StartActivity();
  }
  RemoveMissingFans();
  if (currentCharacters_.empty()) {
    BecomeAvailable();
  }
}

void Activity::RemoveMissingFans() {
  std::erase_if(currentCharacters_, [](const FanReference& fan) {
    return !fan || !fan->GetFanObject()->IsActiveSelf();
  });
}

void Activity::StartActivity() {
  started_ = true;
  ForEachFan([this](const FanReference& fan, std::size_t) {
    fan->SetFanParent(GetSceneObject());
    fan->SetAnimationSpeedMultiplier(GetSpeedMultiplier());
    fan->StartActivity(this);
  });
  // Despite its name, GetProcessingSpeed returns a duration in seconds.
  currentDuration_ = building_->GetProcessingSpeed();
  activityStarted_.Raise();
  building_->ActivityStarted();
}

void Activity::UpdateActivity() {
  const float duration = GetActivityDuration();
  const float progress = duration > 0 ? engine::Clamp01(currentTime_ / duration) : 1;
  ForEachFan([&](const FanReference& fan, std::size_t index) {
    // In a group, visible fans show a ring even without showProgressRing_, except the first fan.
    const bool showsRing = showProgressRing_ || (!IsSolo() && index > 0 && fan->IsVisible());
    fan->UpdateActivityProgress(showsRing ? progress : 0);
  });
  // An overridden duration is exact, so the speed-up doesn't shorten it.
  const float speedMultiplier = building_->GetOverrideDuration()
                                    ? 1
                                    : building_->GetBuildingsController()->GetSpeedupMultiplier();
  // With a speed-up of 2, each real second counts as 2, so a run of 30 seconds is over after 15.
  currentTime_ += engine::GetService<engine::FrameTime>().deltaTime * speedMultiplier;
}

void Activity::EndActivity() {
  ForEachFan([](const FanReference& fan, std::size_t) { fan->UpdateActivityProgress(1); });
  if (ShouldRepeat()) {
    RepeatWithSameFan();
    return;
  }
  // started_ stays true and the time stays over until BecomeAvailable, so another OnFrame would
  // end the activity a second time.
  SetEnabled(false);
  ForEachFan([this](const FanReference& fan, std::size_t) {
    fan->SetFanParent(nullptr);
    fan->SetAnimationSpeedMultiplier(1);
    fan->FinishedActivity(building_, this);
  });
  ReportEnd();
  engine::CallLater(this, &Activity::BecomeAvailable, cooldownSeconds);
}

bool Activity::ShouldRepeat() const {
  return currentCharacters_.size() == 1 && currentCharacters_.front() &&
         currentCharacters_.front()->GetShouldRepeatActivity();
}

void Activity::RepeatWithSameFan() {
  // Copy the reference, because clearing the list below destroys the element that front() refers
  // to.
  const FanReference fan = currentCharacters_.front();
  // The repeated run raises the building's count of running activities again, so this run must be
  // taken off first.
  ReportEnd();
  // Empty the list first, because RepeatActivity adds the fan again.
  currentCharacters_.clear();
  fan->RepeatActivity(this);
}

void Activity::ReportEnd() {
  activityEnded_.Raise();
  building_->ActivityEnded();
}

void Activity::BecomeAvailable() {
  SetEnabled(false);
  busy_ = false;
  started_ = false;
  // Overrides run before the list is emptied, so they can still see who took part.
  OnBecomeAvailable();
  currentCharacters_.clear();
}

void Activity::Reset() {
  SetEnabled(false);
  // A call left over from the last run would otherwise clear fans who have joined since the reset.
  engine::CancelCalls(this, &Activity::BecomeAvailable);
  currentCharacters_.clear();
  currentTime_ = 0;
  started_ = false;
  busy_ = false;
  // StartActivity has made the fans children of the activity's object.
  for (const FanReference& fan :
       GetSceneObject()->GetComponentsInChildren<IFan>(engine::Inactive::Include)) {
    engine::Destroy(fan->GetFanObject());
  }
}

float Activity::GetActivityDuration() const {
  return building_ ? building_->GetOverrideDuration().value_or(currentDuration_) : currentDuration_;
}

// Combines the length of the run with the speed-up. If activityDuration_ is 30, the building's
// duration 15 and the speed-up 2, the animations play at 30 / 15 * 2 = 4 times their normal speed.
float Activity::GetSpeedMultiplier() const {
  const float duration = GetActivityDuration();
  if (duration <= 0) {
    return 1;
  }
  // At normal speed, the fans' animations take activityDuration_ seconds.
  return activityDuration_ / duration * building_->GetBuildingsController()->GetSpeedupMultiplier();
}

void Activity::RefreshSpeedMultiplier() {
  ForEachFan([this](const FanReference& fan, std::size_t) {
    fan->SetAnimationSpeedMultiplier(GetSpeedMultiplier());
  });
}

Brumbold::StoredDictionary Activity::GetSaveData() const {
  Brumbold::StoredDictionary output;
  if (static_cast<int>(currentCharacters_.size()) == numberOfCharactersRequired_) {
    // Save an empty record for each fan, because PeopleInActivityAtStart only counts the records.
    const Brumbold::StoredValue emptyRecord = Brumbold::StoredDictionary();
    output[savedFansKey] =
        std::vector<Brumbold::StoredValue>(currentCharacters_.size(), emptyRecord);
  }
  return output;
}

}  // namespace Game
