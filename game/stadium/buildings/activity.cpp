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
                 showProgressRing_, walkToIndividualActivityPositions_);
}
ENGINE_REGISTER_TYPE(Activity);

void Activity::Setup(const engine::Ref<Building>& building) {
  SetEnabled(false);
  building_ = building;
  currentDuration_ = activityDuration_;
}

std::string Activity::GetIdKey() const {
  const engine::Ref<engine::SceneObject> parent = GetSceneObject()->GetParent();
  return (parent ? parent->GetName() : std::string()) + "_" + GetName();
}

std::string Activity::GetIconName() const {
  return GetName().substr(0, GetName().find_first_of(" _"));
}

engine::Ref<engine::Transform> Activity::CharacterEngaged(const FanReference& fan) {
  SetEnabled(true);
  started_ = false;
  currentTime_ = 0;
  currentCharacters_.push_back(fan);

  bool nobodyWaits = true;
  if (!IsSolo()) {
    for (const engine::Ref<Queue>& queue : building_->GetQueues()) {
      nobodyWaits = queue->IsNobodyInRange() && nobodyWaits;
      queue->OverrideTargetActivity(this);
    }
    if (!walkToIndividualActivityPositions_) {
      fan->SetVisible(false);
    }
  }
  busy_ = static_cast<int>(currentCharacters_.size()) == numberOfCharactersRequired_ ||
          (nobodyWaits && !requiresAllCharacters_);
  return GetTransform();
}

void Activity::OnFrame() {
  if (started_) {
    if (currentTime_ >= GetActivityDuration()) {
      EndActivity();
      return;
    }
    if (!paused_) {
      UpdateActivity();
    }
  } else if (busy_ && !paused_ &&
             std::ranges::all_of(currentCharacters_, [](const FanReference& fan) {
               return !fan || fan->IsTraining();
             })) {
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
  currentDuration_ = building_->GetProcessingSpeed();
  activityStarted_.Raise();
  building_->ActivityStarted();
}

void Activity::UpdateActivity() {
  const float duration = GetActivityDuration();
  const float progress = duration > 0 ? engine::Clamp01(currentTime_ / duration) : 1;
  ForEachFan([&](const FanReference& fan, std::size_t index) {
    const bool shows = showProgressRing_ || (!IsSolo() && index > 0 && fan->IsVisible());
    fan->UpdateActivityProgress(shows ? progress : 0);
  });
  const float speedMultiplier = building_->GetOverrideDuration()
                                    ? 1
                                    : building_->GetBuildingsController()->GetSpeedupMultiplier();
  currentTime_ += engine::GetService<engine::FrameTime>().deltaTime * speedMultiplier;
}

void Activity::EndActivity() {
  ForEachFan([](const FanReference& fan, std::size_t) { fan->UpdateActivityProgress(1); });
  if (currentCharacters_.size() == 1 && currentCharacters_.front() &&
      currentCharacters_.front()->GetShouldRepeatActivity()) {
    const FanReference fan = currentCharacters_.front();
    activityEnded_.Raise();
    building_->ActivityEnded();
    currentCharacters_.clear();
    fan->RepeatActivity(this);
    return;
  }
  SetEnabled(false);
  ForEachFan([this](const FanReference& fan, std::size_t) {
    fan->SetFanParent(nullptr);
    fan->SetAnimationSpeedMultiplier(1);
    fan->FinishedActivity(building_, this);
  });
  activityEnded_.Raise();
  building_->ActivityEnded();
  engine::CallLater(this, &Activity::BecomeAvailable, cooldownSeconds);
}

void Activity::BecomeAvailable() {
  SetEnabled(false);
  busy_ = false;
  started_ = false;
  OnBecomeAvailable();
  currentCharacters_.clear();
}

void Activity::Reset() {
  SetEnabled(false);
  engine::CancelCalls(this, &Activity::BecomeAvailable);
  currentCharacters_.clear();
  currentTime_ = 0;
  started_ = false;
  busy_ = false;
  for (const FanReference& fan :
       GetSceneObject()->GetComponentsInChildren<IFan>(engine::Inactive::Include)) {
    engine::Destroy(fan->GetFanObject());
  }
}

float Activity::GetActivityDuration() const {
  return building_ ? building_->GetOverrideDuration().value_or(currentDuration_) : currentDuration_;
}

float Activity::GetSpeedMultiplier() const {
  const float duration = GetActivityDuration();
  return duration > 0 ? activityDuration_ / duration *
                            building_->GetBuildingsController()->GetSpeedupMultiplier()
                      : 1;
}

void Activity::RefreshSpeedMultiplier() {
  ForEachFan([this](const FanReference& fan, std::size_t) {
    fan->SetAnimationSpeedMultiplier(GetSpeedMultiplier());
  });
}

Brumbold::StoredDictionary Activity::GetSaveData() const {
  Brumbold::StoredDictionary output;
  if (static_cast<int>(currentCharacters_.size()) == numberOfCharactersRequired_) {
    output[savedFansKey] = std::vector<Brumbold::StoredValue>(
        currentCharacters_.size(), Brumbold::StoredValue(Brumbold::StoredDictionary()));
  }
  return output;
}

}  // namespace Game
