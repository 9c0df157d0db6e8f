#include "game/match/ball.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/animation/animator.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/world/physics.h"
#include "engine/world/rigid_body.h"
#include "engine/world/trail_renderer.h"
#include "game/match/field_places.h"
#include "game/match/player.h"

namespace Game {

namespace {

// The layers of the colliders that the ball can land on: the ground, and the stands with the walls
// around the field.
constexpr int groundLayer = 12;
constexpr int standsLayer = 13;

constexpr float hitAngle = 25;
constexpr float ballPitchAngle = 5;
constexpr float strikePitchAngle = 8;
// Longer throws are steeper.
constexpr float minThrowAngle = 15;
constexpr float throwAnglePerUnit = 10.0f / 25;

constexpr float catchDistanceBeforeEnd = 3;
constexpr float restingHeight = 0.25f;
constexpr float handChangeTime = 0.12f;
// If the hand that takes the ball is farther away than this, the ball is put into it at once
// instead of gliding there.
constexpr float maxSmoothDistance = 1.5f;
constexpr float rollingDrag = 1;

constexpr float shadowHeight = 0.08f;
// The shadow shrinks when the ball is higher than this.
constexpr float shadowFullHeight = 5;
constexpr float maxShadowReduction = 1.65f;

constexpr engine::Animator::ParameterId fire = "Fire";

// Returns the velocity that makes the ball fly from `start` to `end`, if it starts at this angle to
// the ground.
glm::vec3 GetLaunchVelocity(const glm::vec3& start, const glm::vec3& end, float degrees) {
  const glm::vec3 offset(end.x - start.x, 0, end.z - start.z);
  const float distance = glm::length(offset);
  const float gravity = engine::GetService<engine::Physics>().gravity.y;
  const float slope = std::tan(glm::radians(degrees));
  // A flight at the horizontal speed v takes t = distance / v, and changes the height by
  // distance * slope + gravity * t * t / 2. This is solved for v.
  const float speed =
      std::sqrt(distance * distance * gravity / (2 * (end.y - start.y - distance * slope)));
  if (!std::isfinite(speed)) {
    // The ball can't reach `end` at this angle, so let it fall down.
    return glm::vec3(0);
  }
  return engine::LookRotation(offset) * glm::vec3(0, slope * speed, speed);
}

}  // namespace

void Ball::Describe(engine::TypeBuilder<Ball>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Ball, shadow_);
}
ENGINE_REGISTER_TYPE(Ball);

void Ball::OnCreated() {
  body_ = GetComponent<engine::RigidBody>();
  trail_ = GetComponent<engine::TrailRenderer>();
  animator_ = GetSceneObject()->GetComponentInChildren<engine::Animator>();
  HideTrail();
}

void Ball::Setup(const FieldPlaces& places) {
  scale_ = places.Scale(1);
}

void Ball::OnDestroyed() {
  if (shadow_) {
    engine::Destroy(shadow_->GetSceneObject());
  }
}

void Ball::Hit(const glm::vec3& start, const glm::vec3& end) {
  travellingTo_ = nullptr;
  hasBounced_ = false;
  Launch(start, end, hitAngle);
  beenHit_ = true;
  hitInFlight_ = true;
  ballBeenHit_.Raise();
}

void Ball::Pitch(const glm::vec3& start, const glm::vec3& end, PitchKind kind) {
  travellingTo_ = nullptr;
  hasBounced_ = false;
  Launch(start, end, kind == PitchKind::Ball ? ballPitchAngle : strikePitchAngle);
  beenHit_ = false;
  beenPitched_ = true;
}

void Ball::Throw(const glm::vec3& start, const glm::vec3& end,
                 const engine::Ref<Player>& receiver) {
  travellingTo_ = receiver;
  Launch(start, end, minThrowAngle + glm::distance(start, end) / scale_ * throwAnglePerUnit);
}

void Ball::Launch(const glm::vec3& start, const glm::vec3& end, float degrees) {
  startPosition_ = start;
  endPosition_ = end;
  LeaveHand();
  GetTransform()->SetPosition(start);
  held_ = false;
  inAir_ = true;
  bouncedThisFrame_ = false;
  body_->SetKinematic(false);
  body_->drag = 0;
  if (trail_) {
    trail_->Clear();
    trail_->emitting = true;
  }
  body_->SetVelocity(GetLaunchVelocity(start, end, degrees));
}

void Ball::Hold(const engine::Ref<Player>& holder, const engine::Ref<engine::Transform>& hand) {
  const bool isInThisHand = followsHand_ && hand_ == hand;
  if (!isInThisHand) {
    // Put the ball into a distant hand at once, because it shouldn't glide across the whole field.
    const bool isNear = InRange(hand->GetPosition(), maxSmoothDistance);
    secondsToHand_ = isNear ? handChangeTime : 0;
  }
  holder_ = holder;
  travellingTo_ = nullptr;
  body_->SetKinematic(true);
  hand_ = hand;
  followsHand_ = true;
  // This puts the ball into the hand at once, unless it has to glide there first.
  constexpr float secondsPassed = 0;
  MoveWithHand(secondsPassed);
  held_ = true;
  hitInFlight_ = false;
  inAir_ = false;
  HideTrail();
  SetOnFire(false);
}

void Ball::Drop() {
  travellingTo_ = nullptr;
  LeaveHand();
  held_ = false;
  body_->SetKinematic(false);
  SetOnFire(false);
}

void Ball::Stop() {
  inAir_ = false;
  LeaveHand();
  body_->SetKinematic(true);
}

void Ball::SetHeld() {
  held_ = true;
  inAir_ = false;
}

void Ball::HideTrail() {
  if (trail_) {
    trail_->emitting = false;
  }
}

void Ball::LeaveHand() {
  followsHand_ = false;
  holder_ = nullptr;
}

bool Ball::InRange(const glm::vec3& position, float range) const {
  const glm::vec3 offset = position - GetPosition();
  return glm::dot(offset, offset) <= range * range;
}

glm::vec3 Ball::GetCatchPosition() const {
  const glm::vec3 offset = endPosition_ - startPosition_;
  const float length = glm::length(offset);
  return length > 0 ? endPosition_ - offset * (catchDistanceBeforeEnd * scale_ / length)
                    : endPosition_;
}

void Ball::SetOnFire(bool burning) {
  if (animator_) {
    animator_->SetBool(fire, burning);
  }
}

void Ball::OnCollisionEnter(const engine::Collision& collision) {
  const int layer = collision.collider->GetSceneObject()->GetLayer();
  if (body_->IsKinematic() || (layer != groundLayer && layer != standsLayer)) {
    return;
  }
  hasBounced_ = true;
  inAir_ = false;
  hitInFlight_ = false;
  body_->drag = rollingDrag;
  // A fireball, which can't be caught, becomes an ordinary ball when it lands.
  SetOnFire(false);
  canBeCaught_ = true;
}

void Ball::OnCollisionExit(const engine::Collision& collision) {
  if (body_->IsKinematic() || !collision.collider ||
      collision.collider->GetSceneObject()->GetLayer() != groundLayer) {
    return;
  }
  // A ball that leaves the ground has bounced, unless Launch has just sent it into the air. In that
  // case, Launch has already set inAir_.
  bouncedThisFrame_ = !inAir_;
  inAir_ = true;
  body_->drag = 0;
}

void Ball::OnFrame() {
  const glm::vec3 position = GetPosition();
  const bool isBelowGround = position.y < 0;
  if (!isBelowGround) {
    return;
  }
  // The ball has sunk through the ground. Put it back, and stop it there.
  GetTransform()->SetPosition({position.x, restingHeight, position.z});
  if (!body_->IsKinematic()) {
    body_->SetVelocity(glm::vec3(0));
    // Like a ball in the air, it has no drag until it touches the ground again.
    body_->drag = 0;
  }
  inAir_ = false;
}

void Ball::MoveWithHand(float seconds) {
  const float fraction = seconds < secondsToHand_ ? seconds / secondsToHand_ : 1;
  secondsToHand_ -= seconds;
  GetTransform()->SetPosition(engine::Lerp(GetPosition(), hand_->GetPosition(), fraction));
}

void Ball::OnLateFrame() {
  bouncedThisFrame_ = false;
  const bool wasHolderDestroyed = followsHand_ && !hand_;
  if (wasHolderDestroyed) {
    Drop();
  } else if (followsHand_) {
    // Follow the hand, which the animation has moved since the last call.
    MoveWithHand(engine::GetService<engine::FrameTime>().deltaTime);
  }
  if (shadow_) {
    UpdateShadow();
  }
}

void Ball::UpdateShadow() {
  const glm::vec3 position = GetPosition();
  shadow_->SetPosition({position.x, shadowHeight, position.z});
  shadow_->SetRotation(engine::noRotation);
  // The higher the ball, the smaller its shadow.
  const float height = std::abs(position.y - shadowHeight);
  const float reduction =
      std::clamp(height / (shadowFullHeight * scale_), 1.0f, maxShadowReduction);
  shadow_->SetLocalScale(glm::vec3(1 / reduction));
}

}  // namespace Game
