#include "game/match/player_movement.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/scene/frame_time.h"
#include "framework/utilities/maths/number_extensions.h"
#include "game/club/idle_economy.h"
#include "game/economy/modifiers.h"
#include "game/idle/match_switches.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"

namespace Game {

namespace {

constexpr float baseWalkSpeed = 3.4f;
constexpr float baseRadius = 0.3f;
// In degrees per second. Fast enough for half a turn before a throw leaves the hand.
constexpr float turnSpeed = 900;

bool ShowsWalk(const engine::Animator& animator) {
  return animator.GetBool(PlayerParameter::walk) && !animator.GetBool(PlayerParameter::sprint);
}

}  // namespace

void PlayerMovement::Setup() {
  agent_ = player_.GetComponent<engine::NavigationAgent>();
  target_ = player_.GetPosition();
}

void PlayerMovement::SetDestination(const glm::vec3& position) {
  // Even fielders who are already at the destination stop waiting for a catch.
  player_.GetAnimator().SetBool(PlayerParameter::catchReady, false);
  const glm::vec3 target(position.x, player_.GetPosition().y, position.z);
  // Ignore repeated calls with the same destination. Otherwise, a team member who has arrived would
  // no longer count as in position.
  if (target.x == target_.x && target.z == target_.z && (inPosition_ || agent_->HasPath())) {
    return;
  }
  inPosition_ = false;
  target_ = target;
  // Look this up only once per walk, because UpdateGait needs it in each frame.
  walkMultiplier_ =
      static_cast<float>(player_.GetEconomy().modifiers->GetHardCurrencyMultiplier("walkspeed"));
  agent_->SetDestination(target_);
}

void PlayerMovement::StepToDestination(const glm::vec3& position) {
  player_.GetAnimator().SetTrigger(PlayerParameter::step);
  SetDestination(position);
}

void PlayerMovement::StopDestination() {
  agent_->ResetPath();
  target_ = player_.GetPosition();
}

void PlayerMovement::StandStillFor(float seconds) {
  standStillTime_ = seconds;
}

void PlayerMovement::AwaitTeleport(const glm::vec3& position) {
  agent_->ResetPath();
  target_ = {position.x, player_.GetPosition().y, position.z};
  inPosition_ = false;
}

void PlayerMovement::Teleport(const glm::vec3& position) {
  agent_->Warp(position);
  target_ = player_.GetPosition();
}

bool PlayerMovement::GetHasReachedTheDestination() const {
  return !agent_->HasPath() || agent_->GetRemainingDistance() <= agent_->stoppingDistance;
}

float PlayerMovement::GetRemainingDistance() const {
  return agent_->GetRemainingDistance();
}

glm::vec3 PlayerMovement::GetDestination() const {
  return agent_->GetDestination();
}

bool PlayerMovement::IsWalking() const {
  return agent_->HasPath();
}

float PlayerMovement::GetHeight() const {
  return agent_->height;
}

float PlayerMovement::GetTolerance() const {
  return std::max(baseRadius, agent_->stoppingDistance);
}

void PlayerMovement::LookAt(const glm::vec3& position) {
  lookAt_ = position;
  isTurning_ = true;
}

void PlayerMovement::Turn() {
  if (!isTurning_ || agent_->HasPath()) {
    isTurning_ = false;
    return;
  }
  engine::Transform& transform = *player_.GetTransform();
  const glm::vec3 own = player_.GetPosition();
  const glm::vec3 direction(lookAt_.x - own.x, 0, lookAt_.z - own.z);
  const glm::quat current = transform.GetRotation();
  const glm::quat target = direction == glm::vec3(0) ? current : engine::LookRotation(direction);
  const float remainingAngle = engine::AngleBetween(current, target);
  const float step = turnSpeed * player_.GetSwitches().GetGameSpeed() *
                     engine::GetService<engine::FrameTime>().deltaTime;
  if (remainingAngle > step) {
    transform.SetRotation(engine::Slerp(current, target, step / remainingAngle));
  } else {
    transform.SetRotation(target);
    isTurning_ = false;
  }
}

void PlayerMovement::Update() {
  UpdateGait();
  Turn();
  if (!inPosition_ && GetHasReachedTheDestination()) {
    inPosition_ = glm::distance(player_.GetPosition(), target_) <= GetTolerance();
  }
  const FieldManager& field = player_.GetField();
  if (player_.GetTeam().IsFielding() && !field.IsBallInPlay() && player_.AtFieldPosition() &&
      !player_.hands.IsThrowing()) {
    // Between two plays, everybody watches the catcher, and the catcher watches the pitcher.
    const bool isCatcher = player_.GetFieldPosition() == FieldPosition::Catcher;
    LookAt(field.GetFieldPosition(isCatcher ? FieldPosition::Pitcher : FieldPosition::Catcher));
  }
}

void PlayerMovement::UpdateGait() {
  const float gameSpeed = player_.GetSwitches().GetGameSpeed();
  const float walkingSpeed = baseWalkSpeed * gameSpeed * walkMultiplier_;
  const bool isRunning = player_.GetField().IsBallInPlay();
  standStillTime_ -= engine::GetService<engine::FrameTime>().deltaTime * gameSpeed;
  if (standStillTime_ > 0) {
    agent_->speed = 0;
  } else {
    agent_->speed = isRunning ? player_.stats.GetSpeed() : walkingSpeed;
  }
  // Runners must sprint even if the player has bought a walking speed that is higher than theirs.
  // So compare them with the slowest walk.
  const float sprintThreshold = isRunning ? baseWalkSpeed : walkingSpeed;
  Animate(walkingSpeed, sprintThreshold);
}

void PlayerMovement::Animate(float walkingSpeed, float sprintThreshold) {
  engine::Animator& animator = player_.GetAnimator();
  const float speed = glm::length(agent_->GetVelocity());
  // Rounded, so that tiny differences from the thresholds don't count.
  const float rounded = Brumbold::ExtensionMethods::Round(speed, 1);
  const bool isMoving = speed > 0;
  if (isMoving != walking_) {
    AnimateStartOrStop(isMoving);
  } else if (rounded > sprintThreshold && !player_.hands.IsThrowing()) {
    animator.SetBool(PlayerParameter::walk, false);
    // Runners who slide neither walk nor sprint.
    animator.SetBool(PlayerParameter::sprint, !animator.GetBool(PlayerParameter::slide));
  } else if (isMoving && rounded <= walkingSpeed && !ShowsWalk(animator)) {
    animator.SetBool(PlayerParameter::walk, !animator.GetBool(PlayerParameter::slide));
    animator.SetBool(PlayerParameter::sprint, false);
  }
  animator.SetFloat(PlayerParameter::speed,
                    agent_->speed > 0 ? engine::Clamp01(speed / agent_->speed) : 0);
}

void PlayerMovement::AnimateStartOrStop(bool isMoving) {
  engine::Animator& animator = player_.GetAnimator();
  walking_ = isMoving;
  animator.SetBool(PlayerParameter::walk, isMoving);
  animator.SetBool(PlayerParameter::sprint, false);
  if (isMoving) {
    // The current animator controller doesn't use this trigger, but others may.
    animator.SetTrigger(PlayerParameter::idle);
  } else {
    animator.ResetTrigger(PlayerParameter::idle);
  }
}

}  // namespace Game
