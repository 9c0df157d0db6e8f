/*
 * Leads a fan through a visit: find a building, queue, take part in an activity, leave the
 * building and repeat, then go to a world exit. Queues and activities drive state_ by calling back
 * into the fan, while OnFrame detects arrivals and completes the steps that depend on walking.
 * SetDestination and UpdateArrival share target_ and inPosition_: the first clears the flag, the
 * second sets it. Setup must run before code that needs buildings_, such as the speed multiplier.
 * A spline path blocks other destinations until it ends.
 */
#include "game/stadium/fans/character.h"

#include <algorithm>
#include <cmath>

#include "engine/base/object_heap.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/scene/delayed_calls.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/world/collider.h"
#include "game/economy/modifiers.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/stadium/buildings/activity.h"
#include "game/stadium/buildings/queue.h"
#include "game/stadium/fans/crowd.h"

namespace Game {

namespace {

using engine::Animator;

constexpr int walkParameter = Animator::GetParameterId("Walk");
constexpr int speedParameter = Animator::GetParameterId("Speed");

// Saved games find their values under these names, so renaming one makes Load miss that value. The
// order matches axes 0, 1 and 2 in AddSaveData.
constexpr const char* positionKeys[] = {"XPos", "YPos", "ZPos"};
constexpr const char* turnKey = "YRot";
constexpr const char* stateKey = "CurrentState";
constexpr const char* toVisitKey = "AreasToVisit";
constexpr const char* visitedKey = "AreasVisited";

float GetDeltaTime() {
  return engine::GetService<engine::FrameTime>().deltaTime;
}

// Reads a saved number of any type, because a number may have another type after loading, for
// example double instead of float.
float ReadNumber(Brumbold::StoredDictionary& data, const char* key) {
  const Brumbold::StoredValue& value = data[key];
  if (const float* const number = value.Find<float>()) {
    return *number;
  }
  if (const double* const number = value.Find<double>()) {
    return static_cast<float>(*number);
  }
  if (const std::int32_t* const number = value.Find<std::int32_t>()) {
    return static_cast<float>(*number);
  }
  const std::int64_t* const number = value.Find<std::int64_t>();
  return number != nullptr ? static_cast<float>(*number) : 0;
}

void ReadAreas(Brumbold::StoredDictionary& data, const char* key, std::vector<AreaId>& areas) {
  if (const auto stored = data[key].FindContainer<std::vector<AreaId>>()) {
    areas = *stored;
  }
}

}  // namespace

void Character::Describe(engine::TypeBuilder<Character>& type) {
  type.Base<engine::Component>();
  type.Base<IFan>();
  type.Base<Template::IPooledObject>();
  ENGINE_MEMBERS(Character, toHide_);
}
ENGINE_REGISTER_TYPE(Character);

void Character::OnCreated() {
  GetSceneObject()->SetParent(Crowd::Get().GetRoot());
  animator_ = GetSceneObject()->GetComponentInChildren<Animator>();
  agent_ = GetComponent<engine::NavigationAgent>();
  // The speed is read once, before any multiplier is applied. Later speeds are computed from it,
  // so repeated calls of SetAgentSpeedMultiplier don't add up.
  baseWalkSpeed_ = agent_->speed;
  progressMeter_ =
      GetSceneObject()->GetComponentInChildren<ProgressMeter>(engine::Inactive::Include);
  if (animator_) {
    // Stop the animator from updating itself. UpdateAnimator updates it, and skips frames to save
    // time.
    animator_->SetEnabled(false);
    constexpr int idleVariants = 6;
    const int idleVariant = engine::GetService<engine::Random>().Range(0, idleVariants);
    animator_->SetFloat("IdleBlend", static_cast<float>(idleVariant));
  }
}

void Character::Reuse(const engine::Ref<engine::SceneObject>& /*prefab*/) {
  GetSceneObject()->SetActive(true);
  SetEnabled(true);
  agent_->SetEnabled(true);
  SetAgentActive(true);
  isWalking_ = false;
  state_ = State::Idle;
  target_ = GetTransform()->GetPosition();
  SetTrigger("Idle");
  AddToActiveCount();
}

// Drops the references and earnings of this visit, so that the next use of the pooled object
// starts without them. inPosition_ must be cleared too, because it stays true until something
// resets it.
void Character::Recycle() {
  GetSceneObject()->SetActive(false);
  state_ = State::Idle;
  inPosition_ = false;
  targetActivity_ = nullptr;
  targetQueue_ = nullptr;
  targetExit_ = nullptr;
  productEarnings_ = 0;
  selfDestroying_ = false;
  UpdateActivityProgress(0);
  RemoveFromActiveCount();
}

void Character::AddToActiveCount() {
  if (!isCounted_) {
    isCounted_ = true;
    Crowd::Get().AddToCount(1);
  }
}

// The flag makes repeated calls harmless. A fan who is recycled and later destroyed comes through
// here twice, but lowers the crowd's count only once.
void Character::RemoveFromActiveCount() {
  if (isCounted_) {
    isCounted_ = false;
    Crowd::Get().AddToCount(-1);
  }
}

void Character::OnDestroyed() {
  RemoveFromActiveCount();
  if (progressMeter_) {
    // The meter is not a child of the fan's object, so it must be destroyed separately.
    engine::Destroy(progressMeter_->GetSceneObject());
  }
}

void Character::SetBuildingsController(const engine::Ref<BuildingsController>& buildings) {
  buildings_ = buildings;
  areasToVisit_ = GetActivityList();
  areasVisited_.clear();
}

void Character::Setup(const engine::Ref<BuildingsController>& buildings,
                      const engine::Ref<Queue>& initialQueue,
                      const engine::Ref<Activity>& startingActivity,
                      Brumbold::StoredDictionary* loadData) {
  // This must come first: SetAgentSpeedMultiplier reads the modifiers through buildings_, and Load
  // replaces the lists of areas that are reset here.
  SetBuildingsController(buildings);
  SetAgentSpeedMultiplier(1);
  if (loadData != nullptr) {
    Load(*loadData, startingActivity, initialQueue);
  } else if (initialQueue) {
    JoinQueue(initialQueue);
  } else {
    SearchNextBuilding();
  }
  // Without a destination, the fan has already arrived. Otherwise, agent_ still knows where to
  // walk. When the fan is near, a queue sets target_ again, and an exit removes the fan.
  target_ = GetTransform()->GetPosition();
}

void Character::SetFanParent(const engine::Ref<engine::SceneObject>& parent) {
  GetSceneObject()->SetParent(parent ? parent : Crowd::Get().GetRoot());
}

// The areas to visit are passed by pointer, so the controller can change the list. If it returns
// no building, the fan leaves the stadium even if areas remain in the list.
void Character::SearchNextBuilding() {
  const engine::Ref<Building> building = buildings_->GetNextAvailableBuilding(
      areasVisited_, &areasToVisit_, BuildingsController::Choice::Random);
  if (building) {
    JoinQueue(building->GetAvaliableQueue());
  } else {
    JoinWorldExit();
  }
}

void Character::JoinQueue(const engine::Ref<Queue>& queue) {
  targetQueue_ = queue;
  // The state is set before Enqueue, because the queue may answer at once through QueueJoined or
  // QueueNotJoined. Set afterwards, it would overwrite the state from that answer.
  state_ = State::ReachingQueue;
  queue->Enqueue(this);
}

// Crosses the area off as soon as the fan is in line, not when the activity starts. A fan saved in
// ReachingQueue therefore still has the area in their list after loading.
void Character::QueueJoined(const engine::Ref<Queue>& queue) {
  std::erase(areasToVisit_, queue->GetBuilding()->GetAreaId());
  state_ = State::Queueing;
}

void Character::QueueNotJoined(const engine::Ref<Queue>& /*queue*/) {
  targetQueue_ = nullptr;
  SearchNextBuilding();
}

void Character::FinishedWaiting(const engine::Ref<Building>& building,
                                const engine::Ref<Queue>& oldQueue) {
  engine::Ref<Activity> activity;
  if (building) {
    activity = building->GetNextAvailableActivity(oldQueue);
  }
  if (activity) {
    EngageInActivity(activity);
  } else {
    // Another fan may have taken the free place in the activity in the meantime.
    SearchNextBuilding();
  }
}

// A fan with a place of their own walks there as Engaging, and ActAtTarget switches to Training on
// arrival. The returned place is only used in that branch.
void Character::EngageInActivity(const engine::Ref<Activity>& activity) {
  targetActivity_ = activity;
  const engine::Ref<engine::Transform> place = activity->CharacterEngaged(this);
  if (activity->IsSolo() || activity->HasIndividualPositions()) {
    SetDestination(place->GetPosition(), place->GetRotation());
    state_ = State::Engaging;
  } else {
    // The activity has hidden the fan, who therefore doesn't need to walk to a place.
    state_ = State::Training;
  }
}

void Character::OverrideActivity(const engine::Ref<Activity>& activity) {
  if (state_ == State::Queueing) {
    targetActivity_ = activity;
  }
}

void Character::StartActivity(const engine::Ref<Activity>& activity) {
  state_ = State::Training;
  areasVisited_.push_back(activity->GetBuilding()->GetAreaId());
}

void Character::FinishedActivity(const engine::Ref<Building>& building,
                                 const engine::Ref<Activity>& /*activity*/) {
  targetActivity_ = nullptr;
  SetTrigger("Idle");
  UpdateActivityProgress(0);
  if (progressMeter_) {
    progressMeter_->SetActive(false);
  }
  StartRoutine(ExitBuilding(building));
}

// Runs over several frames and relies on OnFrame to set inPosition_. The building is taken by
// value, because the routine still needs it after the caller's reference may be gone. Without an
// exit, the fan goes straight on to ContinueVisit.
engine::Routine Character::ExitBuilding(engine::Ref<Building> building) {
  if (building->HasExit()) {
    state_ = State::ExitingBuilding;
    // The activity or an animation can still hold the fan back.
    while (!IsAgentActive()) {
      co_await engine::EndOfFrame();
    }
    const glm::vec3 exit = building->GetExitPosition();
    const auto walkToExit = [this, exit] {
      SetDestination(exit, engine::LookRotation(exit - GetTransform()->GetPosition()));
    };
    walkToExit();
    while (!inPosition_) {
      co_await engine::EndOfFrame();
      // Try again if the fan has stopped somewhere else.
      if (!inPosition_ && GetHasReachedTheDestination()) {
        walkToExit();
      }
    }
  }
  ContinueVisit();
}

void Character::ContinueVisit() {
  if (areasToVisit_.empty()) {
    JoinWorldExit();
  } else {
    SearchNextBuilding();
  }
}

// Offers the fan to the exits in order and stops at the first whose Add returns true, so one call
// never leaves the fan with two exits.
void Character::JoinWorldExit() {
  state_ = State::ExitingWorld;
  targetQueue_ = nullptr;
  targetActivity_ = nullptr;
  for (const engine::Ref<IWorldExit>& exit : buildings_->GetWorldExitControllers()) {
    if (exit && exit->Add(this)) {
      targetExit_ = exit;
      return;
    }
  }
  // If no exit accepts the fan, they stay where they are.
}

void Character::SetIdle() {
  SetAgentActive(false);
  targetActivity_ = nullptr;
  targetQueue_ = nullptr;
  targetExit_ = nullptr;
  state_ = State::Idle;
}

// The queue must be left first, because SetIdle clears targetQueue_. Afterwards the agent is
// stopped, and stays so until SetAgentActive starts it again.
void Character::AbandonQueue() {
  if (targetQueue_) {
    targetQueue_->RemoveCharacterFromQueue(this);
  }
  SetIdle();
}

void Character::SetDestination(const glm::vec3& target, const glm::quat& heading) {
  if (splinePath_) {
    // The fan must first reach the end of their path.
    return;
  }
  agent_->SetDestination(target);
  // The target's height is replaced by the fan's own, so that a difference in height doesn't count
  // in UpdateArrival. For a fan at height 0.1 and a target of (3, 0, 4), target_ is (3, 0.1, 4).
  target_ = {target.x, GetTransform()->GetPosition().y, target.z};
  headingYRotation_ = engine::EulerFromRotation(heading).y;
  inPosition_ = false;
}

void Character::StepToDestination(const glm::vec3& target, const glm::quat& heading) {
  SetTrigger("Step");
  SetDestination(target, heading);
}

// Also true when the path is missing or stale. The fan may then be far from target_, so
// UpdateArrival checks the distance as well.
bool Character::GetHasReachedTheDestination() const {
  return !agent_->HasPath() || agent_->IsPathStale() ||
         (agent_->GetPathStatus() == engine::NavigationPath::Status::Complete &&
          agent_->GetRemainingDistance() <= agent_->stoppingDistance);
}

void Character::SetPath(const engine::Ref<engine::SplinePath>& path) {
  splinePath_ = path;
  pathProgress_ = 0;
  SetEnabled(true);
  SetDestinationOnPath();
}

// Sends the agent to the point at pathProgress_, where 2.5 lies between waypoints 2 and 3. It
// calls the agent directly, because SetDestination ignores targets while splinePath_ is set. If no
// ground is found within the radius, the agent keeps its former destination.
void Character::SetDestinationOnPath() {
  if (!splinePath_) {
    return;
  }
  constexpr float searchRadius = 10;
  const glm::vec3 place = splinePath_->GetPosition(pathProgress_, engine::PathUnits::Waypoints);
  if (const std::optional<glm::vec3> ground =
          engine::GetService<engine::NavigationGround>().FindNearest(
              {place.x, 0, place.z}, searchRadius, agent_->areaMask)) {
    agent_->SetDestination(*ground);
  }
}

// Advances by at most one step per frame. Braking from speed v takes v * v / (2 * acceleration):
// with an acceleration of 8, the slowdown distance is 2, and a speed of 5.6 needs 1.96. With 5
// waypoints, the progress runs from 0 to about 5, and then the path is dropped, which lets
// SetDestination work again.
void Character::FollowPath() {
  // Fans slow down before they reach a destination. Set the next one earlier, so that they keep
  // their speed. This distance is enough to brake from 0.7 * acceleration units per second.
  const float slowdownDistance = 0.25f * agent_->acceleration;
  if (agent_->GetRemainingDistance() > slowdownDistance) {
    return;
  }
  if (pathProgress_ < static_cast<float>(splinePath_->GetWaypoints().size())) {
    constexpr float waypointsPerStep = 0.1f;
    pathProgress_ += waypointsPerStep;
    SetDestinationOnPath();
  } else {
    splinePath_ = nullptr;
  }
}

void Character::OnFrame() {
  UpdateWalk();
  // Once the fan is due to be destroyed, arrival is no longer checked. Otherwise ActAtTarget would
  // schedule the destruction again in every frame of the delay.
  if (!selfDestroying_) {
    if (splinePath_) {
      FollowPath();
    }
    UpdateArrival();
  }
  bool onScreen = true;
  if (progressMeter_ && buildings_) {
    const engine::Ref<IDragCameraController>& camera =
        buildings_->GetGame()->scene->GetCameraController();
    onScreen = !camera || camera->PointOnScreen(GetTransform()->GetPosition());
    progressMeter_->SetVisible(onScreen);
  }
  UpdateAnimator(onScreen);
}

void Character::UpdateWalk() {
  if (!animator_) {
    return;
  }
  const float speed = glm::length(agent_->GetVelocity());
  const bool isWalking = speed > 0;
  if (isWalking != isWalking_) {
    isWalking_ = isWalking;
    animator_->SetBool(walkParameter, isWalking);
    forceAnimatorUpdate_ = true;
  }
  const float maxSpeed = agent_->speed;
  // The parameter is the share of the maximum speed: 3 of 4 units per second gives 0.75. A maximum
  // of 0 gives 0 instead of a division by zero.
  animator_->SetFloat(speedParameter, maxSpeed > 0 ? engine::Clamp01(speed / maxSpeed) : 0);
}

// Once set, inPosition_ stays true until SetDestination or Recycle clears it, and ActAtTarget
// keeps running. A fan on a spline path doesn't count as stopped, so passing near target_ on the
// way isn't an arrival.
void Character::UpdateArrival() {
  if (!inPosition_) {
    const bool hasStopped = !splinePath_ && GetHasReachedTheDestination();
    inPosition_ = hasStopped &&
                  glm::distance(GetTransform()->GetPosition(), target_) <= agent_->stoppingDistance;
    if (!inPosition_) {
      UpdateWayToTarget(hasStopped);
    }
  }
  if (inPosition_) {
    ActAtTarget();
  }
}

void Character::ActAtTarget() {
  switch (state_) {
    case State::Queueing:
    case State::ExitingWorld:
      TurnToHeading();
      break;
    case State::Engaging:
      if (targetActivity_) {
        state_ = State::Training;
      }
      break;
    case State::AbandoningWorld: {
      constexpr float secondsUntilDestroyed = 0.01f;
      SelfDestroy(secondsUntilDestroyed);
      break;
    }
    default:
      break;
  }
}

void Character::UpdateWayToTarget(bool hasStopped) {
  if (hasStopped && (state_ == State::Engaging || state_ == State::ExitingWorld)) {
    // The fan has stopped too early. Make them walk on.
    const bool walksToActivity = state_ == State::Engaging && targetActivity_;
    const glm::quat heading = walksToActivity
                                  ? targetActivity_->GetTransform()->GetRotation()
                                  : engine::AngleAxis(headingYRotation_, engine::upAxis);
    SetDestination(target_, heading);
  } else if (state_ == State::ExitingWorld) {
    ResetSpeedWhenFarAway();
  }
}

void Character::ResetSpeedWhenFarAway() {
  // Beyond this corner, the fan is outside of the stadium.
  constexpr float farX = 45;
  constexpr float farZ = 18;
  const glm::vec3 position = GetTransform()->GetPosition();
  if (position.x >= farX && position.z >= farZ && agent_->speed != baseWalkSpeed_) {
    SetAgentSpeedMultiplier(1);
  }
}

// Turns by a share of the remaining angle, so the turn slows down towards the end. From yaw 350 to
// heading 10, the angle is 20 degrees; at 0.02 seconds per frame, the share is 0.04 and the turn
// 0.8 degrees. The clamp keeps a long frame from overshooting.
void Character::TurnToHeading() {
  const float yaw = engine::EulerFromRotation(GetTransform()->GetRotation()).y;
  const float angle = engine::DeltaAngle(yaw, headingYRotation_);
  if (std::abs(angle) > 1) {
    constexpr float turnSpeed = 2;
    const float turn = angle * engine::Clamp01(turnSpeed * GetDeltaTime());
    GetTransform()->SetRotation(engine::AngleAxis(yaw + turn, engine::upAxis));
  }
}

int Character::CalculateAnimationInterval(bool onScreen) const {
  if (!onScreen) {
    constexpr int intervalOffScreen = 10;
    return intervalOffScreen;
  }
  if (!buildings_) {
    return 1;
  }
  const engine::Ref<IDragCameraController>& camera =
      buildings_->GetGame()->scene->GetCameraController();
  if (camera && camera->IsZoomedClose()) {
    return 1;
  }
  constexpr int fansPerInterval = 200;
  // Integer division: 450 fans give 450 / 200 + 1 = 3, and up to 199 give 1. The added 1 keeps the
  // interval above zero, because UpdateAnimator divides by it.
  return Crowd::Get().GetNumberOfActiveCharacters() / fansPerInterval + 1;
}

void Character::UpdateAnimator(bool onScreen) {
  if (!animator_) {
    return;
  }
  const int interval = CalculateAnimationInterval(onScreen);
  // animationInterval_ starts at 0, which no calculated interval equals, so the first call draws a
  // phase. Drawing a new one in each frame would make the updates irregular.
  if (interval != animationInterval_) {
    animationInterval_ = interval;
    // A random phase, so that the fans are not all updated in the same frame.
    animationPhase_ = engine::GetService<engine::Random>().Range(0, interval);
  }
  // A forced update ignores the schedule, so that a changed parameter shows at once, and advances
  // by one frame. A regular update makes up for skipped frames: at an interval of 3 and 0.02
  // seconds per frame, it advances by 0.06.
  if (forceAnimatorUpdate_) {
    animator_->Advance(GetDeltaTime());
  } else if (engine::GetService<engine::FrameTime>().frameCount % interval == animationPhase_) {
    animator_->Advance(GetDeltaTime() * static_cast<float>(interval));
  }
  forceAnimatorUpdate_ = false;
}

// Needs buildings_ to be set. The result replaces the former speed: with a base of 2 and an
// upgrade of 1.2, a multiplier of 1.5 gives 3.6, and a later multiplier of 1 gives 2.4.
void Character::SetAgentSpeedMultiplier(float multiplier) {
  agent_->speed =
      static_cast<float>(baseWalkSpeed_ * multiplier *
                         buildings_->GetGame()->modifiers->GetHardCurrencyMultiplier("walkspeed"));
}

void Character::SetAgentActive(bool active) {
  agent_->isStopped = !active;
  agent_->updatePosition = active;
  agent_->updateRotation = active;
}

void Character::ResetAgentPosition() {
  agent_->ResetPath();
  agent_->Warp(GetTransform()->GetPosition());
}

void Character::ResetAgentPosition(const glm::vec3& position) {
  agent_->ResetPath();
  agent_->Warp(position);
  GetTransform()->SetPosition(position);
}

// The fan stays in the scene during the delay, but without the collider. The object is then
// destroyed, not returned to the pool.
void Character::SelfDestroy(float seconds) {
  selfDestroying_ = true;
  RemoveCollisionSphere();
  engine::CallLater(this, &Character::DelayedDestroy, seconds);
}

void Character::DelayedDestroy() {
  engine::Destroy(GetSceneObject());
}

void Character::AddCollisionSphere() {
  if (!GetComponent<engine::SphereCollider>()) {
    const auto sphere = GetSceneObject()->AddComponent<engine::SphereCollider>();
    sphere->radius = 1;
    sphere->isTrigger = true;
  }
}

void Character::RemoveCollisionSphere() {
  engine::Destroy(GetComponent<engine::SphereCollider>());
}

void Character::ShowCollectedMoney(const std::string& amount) {
  if (progressMeter_) {
    progressMeter_->CollectMoney(amount);
  }
}

void Character::UpdateActivityProgress(float progress) {
  if (progressMeter_) {
    progressMeter_->SetProgress(progress);
  }
}

void Character::SetProgressExtraOffset(float offset) {
  if (progressMeter_) {
    progressMeter_->SetExtraOffset(offset);
  }
}

// Asks only the first renderer, because SetVisible gives all of them the same state. An empty list
// or a missing first renderer counts as visible.
bool Character::IsVisible() const {
  return toHide_.empty() || !toHide_.front() || toHide_.front()->IsEnabled();
}

void Character::SetVisible(bool visible) {
  for (const engine::Ref<engine::Renderer>& renderer : toHide_) {
    if (renderer) {
      renderer->SetEnabled(visible);
    }
  }
}

// Like the other parameter setters here, this raises forceAnimatorUpdate_. Without it, the change
// would wait for the next scheduled update.
void Character::SetBool(std::string_view parameter, bool value) {
  if (animator_) {
    animator_->SetBool(parameter, value);
    forceAnimatorUpdate_ = true;
  }
}

void Character::SetInteger(std::string_view parameter, int value) {
  if (animator_) {
    animator_->SetInteger(parameter, value);
    forceAnimatorUpdate_ = true;
  }
}

void Character::SetTrigger(std::string_view parameter) {
  if (animator_) {
    animator_->SetTrigger(parameter);
    forceAnimatorUpdate_ = true;
  }
}

void Character::ResetTrigger(std::string_view parameter) {
  if (animator_) {
    animator_->ResetTrigger(parameter);
    forceAnimatorUpdate_ = true;
  }
}

void Character::SetAnimationSpeedMultiplier(float multiplier) {
  if (animator_) {
    animator_->SetFloat("Speed Multiplier", multiplier);
    forceAnimatorUpdate_ = true;
  }
}

// The state is stored as its number, so the order of the values in State is part of the save
// format. The queue, activity and exit aren't stored; on loading, the first two come from Setup's
// arguments.
void Character::AddSaveData(Brumbold::StoredDictionary& output) const {
  const glm::vec3 position = GetTransform()->GetPosition();
  for (int axis = 0; axis < 3; ++axis) {
    output[positionKeys[axis]] = position[axis];
  }
  output[turnKey] = engine::EulerFromRotation(GetTransform()->GetRotation()).y;
  output[stateKey] = static_cast<std::int32_t>(state_);
  output[toVisitKey] = areasToVisit_;
  output[visitedKey] = areasVisited_;
}

// An activity takes precedence over a queue, and a queue over the saved state. With an activity,
// the fan is placed there instead of at the saved position.
void Character::Load(Brumbold::StoredDictionary& data, const engine::Ref<Activity>& targetActivity,
                     const engine::Ref<Queue>& initialQueue) {
  if (data.contains(positionKeys[0])) {
    const glm::vec3 savedPosition(ReadNumber(data, positionKeys[0]),
                                  ReadNumber(data, positionKeys[1]),
                                  ReadNumber(data, positionKeys[2]));
    ResetAgentPosition(targetActivity ? targetActivity->GetTransform()->GetPosition()
                                      : savedPosition);
  }
  if (data.contains(turnKey)) {
    GetTransform()->SetRotation(engine::AngleAxis(ReadNumber(data, turnKey), engine::upAxis));
  }
  ReadAreas(data, toVisitKey, areasToVisit_);
  ReadAreas(data, visitedKey, areasVisited_);
  if (targetActivity) {
    EngageInActivity(targetActivity);
  } else if (initialQueue) {
    JoinQueue(initialQueue);
  } else if (data.contains(stateKey)) {
    // In any other state, the fan stays where they are.
    const auto savedState = static_cast<State>(static_cast<int>(ReadNumber(data, stateKey)));
    if (savedState == State::Idle || savedState == State::ReachingQueue) {
      SearchNextBuilding();
    } else if (savedState == State::ExitingWorld) {
      JoinWorldExit();
    }
  }
}

}  // namespace Game
