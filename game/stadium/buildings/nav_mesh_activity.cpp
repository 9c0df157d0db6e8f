/*
 * Lets the fans of an activity wander around in an area and stop at random places.
 * CharacterEngaged notes each fan, and StartActivity equips them and plans a first stop.
 * UpdateActivity then repeats a cycle for each fan: wait for the arrival, turn to a target, act
 * once, wait for the rest of the stop and walk on. EndActivity restores the speed and takes the
 * equipment away, but the list of fans must last until OnBecomeAvailable, which still needs it.
 */
#include "game/stadium/buildings/nav_mesh_activity.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/damping.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Game {

namespace {

// Returns the first match, or an empty reference if no part has this name.
engine::Ref<engine::SceneObject> FindChildByName(const engine::Ref<engine::SceneObject>& root,
                                                 const std::string& name) {
  for (const auto& part : root->GetComponentsInChildren<engine::Transform>()) {
    if (part->GetName() == name) {
      return part->GetSceneObject();
    }
  }
  return {};
}

// Turns the object towards the target. If this is called in every frame, the object faces the
// target after turnTime seconds. `before` and `now` are the seconds at the start and end of the
// frame.
void TurnTowards(engine::Transform& object, const glm::vec3& target, float turnTime, float before,
                 float now) {
  glm::vec3 direction = target - object.GetPosition();
  direction.y = 0;
  const glm::quat facingTarget = engine::LookRotation(direction);
  const float remainingTurn = engine::GetRemainingFraction(turnTime, before, now);
  // The interpolation runs backwards, from the target to the current rotation. A remaining
  // fraction of 0 gives the target, and 1 leaves the object as it is.
  object.SetRotation(engine::Slerp(facingTarget, object.GetRotation(), remainingTurn));
}

}  // namespace

void Equipment::Describe(engine::TypeBuilder<Equipment>& type) {
  ENGINE_MEMBERS(Equipment, itemPrefab, parentTransform, childTransformName);
}

void NavMeshActivityEventListener::Describe(
    engine::TypeBuilder<NavMeshActivityEventListener>& type) {
  type.Base<engine::Component>();
  for (const char* event : {"OnFire", "OnWeaponUp", "OnWeaponDown"}) {
    type.Method(event, &NavMeshActivityEventListener::Ignore);
  }
}
ENGINE_REGISTER_TYPE(NavMeshActivityEventListener);

void NavMeshActivity::Describe(engine::TypeBuilder<NavMeshActivity>& type) {
  type.Base<Activity>();
  ENGINE_MEMBERS(NavMeshActivity, animatorState_, stopTrigger_, minStopDelay_, stopDelay_,
                 walkSpeedMultiplier_, movementArea_, targets_, equipment_);
}
ENGINE_REGISTER_TYPE(NavMeshActivity);

void NavMeshActivity::Reset() {
  Activity::Reset();
  RemoveKit();
  wanderers_.clear();
}

engine::Ref<engine::Transform> NavMeshActivity::CharacterEngaged(const FanReference& fan) {
  // Store the fan's own speed before the activity changes it. EndActivity sets it again.
  wanderers_.push_back({.fan = fan, .agentSpeed = fan->GetAgentSpeed()});
  return Activity::CharacterEngaged(fan);
}

void NavMeshActivity::StartActivity() {
  Activity::StartActivity();
  for (Wanderer& wanderer : wanderers_) {
    // An entry stays in the list until the whole list is cleared, so the loops test whether its
    // fan still exists.
    if (!wanderer.fan) {
      continue;
    }
    AddKit(wanderer.fan);
    if (!animatorState_.empty()) {
      wanderer.fan->SetBool(animatorState_, true);
    }
    wanderer.fan->GetFanObject()->AddComponent<NavMeshActivityEventListener>();
    // The activity begins with a stop, so the first random walk starts only after this pause.
    PlanStop(wanderer);
    wanderer.fan->SetVisible(true);
    wanderer.fan->SetAgentActive(true);
  }
  RefreshSpeedMultiplier();
}

void NavMeshActivity::RefreshSpeedMultiplier() {
  Activity::RefreshSpeedMultiplier();
  for (const Wanderer& wanderer : wanderers_) {
    if (wanderer.fan) {
      // Start from the stored speed, not the current one, so that repeated calls don't add up.
      // With a stored speed of 2 and multipliers of 0.5 and 3, the result is 3 after each call.
      // Using the current speed would give 4.5 after the second one.
      wanderer.fan->SetAgentSpeed(wanderer.agentSpeed * walkSpeedMultiplier_ *
                                  GetSpeedMultiplier());
    }
  }
}

void NavMeshActivity::EndActivity() {
  RemoveKit();
  for (const Wanderer& wanderer : wanderers_) {
    if (wanderer.fan) {
      wanderer.fan->SetAgentSpeed(wanderer.agentSpeed);
      if (!animatorState_.empty()) {
        wanderer.fan->SetBool(animatorState_, false);
      }
    }
  }
  Activity::EndActivity();
}

void NavMeshActivity::OnBecomeAvailable() {
  // Keep the listeners until now, because the clips can still send events after EndActivity.
  for (const Wanderer& wanderer : wanderers_) {
    if (wanderer.fan) {
      engine::Destroy(wanderer.fan->GetFanObject()->GetComponent<NavMeshActivityEventListener>());
    }
  }
  wanderers_.clear();
}

void NavMeshActivity::UpdateActivity() {
  Activity::UpdateActivity();
  for (Wanderer& wanderer : wanderers_) {
    // The time of a stop only advances while the fan is in position. The walk before it doesn't
    // count.
    if (wanderer.fan && wanderer.fan->IsInPosition()) {
      UpdateStop(wanderer);
      if (wanderer.time >= wanderer.pauseTime) {
        WalkToRandomPosition(wanderer);
      }
    }
  }
}

void NavMeshActivity::PlanStop(Wanderer& wanderer) const {
  wanderer.time = 0;
  wanderer.pauseTime = engine::GetService<engine::Random>().Range(minStopDelay_, stopDelay_);
  wanderer.hasActed = false;
}

void NavMeshActivity::WalkToRandomPosition(Wanderer& wanderer) const {
  engine::Random& random = engine::GetService<engine::Random>();
  // The extents are half the size of the area. With a centre of 10 and an extent of 4, x lies
  // between 6 and 14.
  const engine::Bounds bounds = movementArea_->GetBounds();
  const float x = bounds.centre.x + random.Range(-bounds.extents.x, bounds.extents.x);
  const float z = bounds.centre.z + random.Range(-bounds.extents.z, bounds.extents.z);
  const glm::vec3 place(x, 0, z);
  // At the end of the walk, the fan faces away from the activity's object.
  wanderer.fan->SetDestination(place, engine::LookRotation(place - GetTransform()->GetPosition()));
  // Plan the next stop already now. Its time stays at 0 until the fan arrives.
  PlanStop(wanderer);
}

void NavMeshActivity::UpdateStop(Wanderer& wanderer) const {
  const float now = wanderer.time + engine::GetService<engine::FrameTime>().deltaTime;
  if (!wanderer.hasActed) {
    // Even in the shortest stop, the fan has turned to the target after half of the time.
    const float turnTime = minStopDelay_ / 2;
    const engine::Ref<engine::Transform> target = FindTarget(wanderer);
    // For example, if the shortest stop is 2 seconds, turning takes 1 second. With frames of 0.4
    // seconds, the fan turns in the frames that start at 0, 0.4 and 0.8, and acts in the one that
    // starts at 1.2. Without a target, they act in the first frame.
    if (target && wanderer.time < turnTime) {
      TurnTowards(*wanderer.fan->GetFanObject()->GetTransform(), target->GetPosition(), turnTime,
                  wanderer.time, now);
    } else {
      const bool hasTarget = static_cast<bool>(target);
      PlayStopAction(wanderer, hasTarget);
    }
  }
  wanderer.time = now;
}

void NavMeshActivity::PlayStopAction(Wanderer& wanderer, bool hasTarget) const {
  // Set this even if there is nothing to play, so that the fan acts once per stop. PlanStop clears
  // it.
  wanderer.hasActed = true;
  if (!stopTrigger_.empty()) {
    wanderer.fan->SetTrigger(stopTrigger_);
  }
  if (!hasTarget) {
    return;
  }
  // The search covers the fan's children, which include the items from AddKit.
  if (const auto weapon = wanderer.fan->GetFanObject()->GetComponentInChildren<Weapon>()) {
    weapon->Fire();
  }
}

engine::Ref<engine::Transform> NavMeshActivity::FindTarget(const Wanderer& wanderer) const {
  // A target's forward axis points to the side from which fans can use it.
  constexpr float minDistanceInFront = 0.5f;
  const glm::vec3 position = wanderer.fan->GetFanObject()->GetTransform()->GetPosition();
  for (const engine::Ref<engine::Transform>& target : targets_) {
    glm::vec3 offset = position - target->GetPosition();
    offset.y = 0;
    // This is the distance along the target's forward axis only. If a target at the origin faces
    // along z, a fan at (3, 7, 2) is 2 in front of it, and one at (3, 7, 0.3) is too close. The
    // first suitable target in the list wins, even if another is nearer.
    const float distanceInFront = glm::dot(target->GetForward(), offset);
    if (distanceInFront > minDistanceInFront) {
      return target;
    }
  }
  return {};
}

void NavMeshActivity::AddKit(const FanReference& fan) {
  for (const Equipment& item : equipment_) {
    engine::Ref<engine::SceneObject> holder =
        FindChildByName(fan->GetFanObject(), item.parentTransform);
    // The second name is searched for inside the first holder. If it is empty, the item hangs on
    // the first holder. If a name isn't found, the fan goes without this item.
    if (holder && !item.childTransformName.empty()) {
      holder = FindChildByName(holder, item.childTransformName);
    }
    if (holder && item.itemPrefab) {
      const engine::Ref<engine::SceneObject> added = engine::Instantiate(item.itemPrefab, holder);
      added->GetTransform()->SetLocalPosition(glm::vec3(0));
      added->GetTransform()->SetLocalRotation(engine::noRotation);
      added->GetTransform()->SetLocalScale(glm::vec3(1));
      addedKit_.push_back(added);
    }
  }
}

// Removes the items of all fans together. Clearing the list lets Reset call this again after
// EndActivity.
void NavMeshActivity::RemoveKit() {
  for (const engine::Ref<engine::SceneObject>& item : addedKit_) {
    engine::Destroy(item);
  }
  addedKit_.clear();
}

}  // namespace Game
