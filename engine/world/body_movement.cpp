#include "engine/world/body_movement.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/world/physics.h"
#include "engine/world/rigid_body.h"

namespace engine {

namespace {

// A resting body sinks into the ground by this fraction of its radius, so that every physics step
// finds it touching the ground.
constexpr float restingDepth = 0.01f;

// Returns the fraction of the movement after which the ball touches the solid, or nullopt if it
// misses. Approaches the solid in steps (Newton's method), which never overshoot because the solid
// is convex.
std::optional<float> FindImpact(const glm::vec3& centre, float radius, const glm::vec3& movement,
                                const Collider::Solid& solid, glm::vec3& normal) {
  const float length = glm::length(movement);
  float part = 0;
  constexpr int maxSteps = 32;
  for (int step = 0; step < maxSteps; ++step) {
    const Collider::Surface surface = solid.FindSurface(centre + movement * part);
    const float gap = surface.distance - radius;
    const float closingSpeed = -glm::dot(surface.normal, movement);
    constexpr float minClosingFraction = 1e-4f;
    if (closingSpeed <= minClosingFraction * length) {
      return std::nullopt;
    }
    normal = surface.normal;
    if (gap <= radius * restingDepth * 0.1f) {
      return part;
    }
    part += gap / closingSpeed;
    if (part > 1) {
      return std::nullopt;
    }
  }
  return part;
}

// Returns the body that is pushed when something hits the collider, or nullptr if the collider
// can't be pushed.
RigidBody* FindPushedBody(const Collider& collider) {
  const Ref<RigidBody> body = collider.GetSceneObject()->GetComponentInParent<RigidBody>();
  return body && body->IsActiveAndEnabled() && !body->IsKinematic() ? body.Get() : nullptr;
}

}  // namespace

void BodyMovement::FindBalls(const RigidBody& body) {
  balls_.clear();
  const glm::vec3 place = body.GetTransform()->GetPosition();
  body.GetSceneObject()->VisitTree(Inactive::Exclude, [&](const SceneObject& object) {
    for (Component* const component : object.GetComponents()) {
      auto* const collider = dynamic_cast<Collider*>(component);
      if (collider == nullptr || collider->isTrigger || !collider->IsActiveAndEnabled()) {
        continue;
      }
      if (const std::optional<Collider::Solid> solid = collider->GetSolid()) {
        const float inside = std::min({solid->extents.x, solid->extents.y, solid->extents.z});
        const float radius = (solid->radius + inside) * (1 - restingDepth);
        if (radius > 0) {
          balls_.push_back({collider, solid->centre - place, radius});
        }
      }
    }
    return false;
  });
}

template <typename Function>
void BodyMovement::ForEachObstacle(const RigidBody& body, const glm::vec3& position,
                                   const glm::vec3& movement, const Function& function) {
  for (const Ball& ball : balls_) {
    const glm::vec3 start = position + ball.offset;
    const Bounds reached{start + movement * 0.5f,
                         glm::abs(movement) * 0.5f + glm::vec3(ball.radius)};
    physics_.FindObstacles(reached, ball.collider->GetSceneObject()->GetLayer(), obstacles_);
    for (Collider* const other : obstacles_) {
      if (other->GetSceneObject()->GetComponentInParent<RigidBody>().Get() == &body) {
        continue;
      }
      if (const std::optional<Collider::Solid> solid = other->GetSolid()) {
        function(ball, *other, *solid);
      }
    }
  }
}

glm::vec3 BodyMovement::PushOut(const RigidBody& body, glm::vec3 position) {
  const glm::vec3 start = position;
  ForEachObstacle(body, start, glm::vec3(0),
                  [&](const Ball& ball, Collider& other, const Collider::Solid& solid) {
                    const Collider::Surface surface = solid.FindSurface(position + ball.offset);
                    if (surface.distance < ball.radius) {
                      position += surface.normal * (ball.radius - surface.distance);
                      contacts_.emplace_back(ball.collider, &other);
                    }
                  });
  return position;
}

std::optional<BodyMovement::Hit> BodyMovement::FindHit(const RigidBody& body,
                                                       const glm::vec3& position,
                                                       const glm::vec3& movement) {
  std::optional<Hit> first;
  ForEachObstacle(body, position, movement,
                  [&](const Ball& ball, Collider& other, const Collider::Solid& solid) {
                    glm::vec3 normal;
                    const std::optional<float> part =
                        FindImpact(position + ball.offset, ball.radius, movement, solid, normal);
                    if (part && (!first || *part < first->part)) {
                      first = {*part, normal, &ball, &other};
                    }
                  });
  return first;
}

void BodyMovement::Move(RigidBody& body) {
  FindBalls(body);
  const glm::vec3 velocityFromGravity =
      body.usesGravity ? physics_.gravity * seconds_ : glm::vec3(0);
  const glm::vec3 before = body.velocity_;
  body.velocity_ = (before + velocityFromGravity) * std::max(0.0f, 1 - body.drag * seconds_);
  body.angularVelocity_ *= std::max(0.0f, 1 - body.angularDrag * seconds_);

  Transform& transform = *body.GetTransform();
  const glm::vec3 start = transform.GetPosition();
  glm::vec3 position = PushOut(body, start);
  // Use the mean of the old and the new velocity, so that a thrown object follows its curve
  // exactly.
  glm::vec3 movement = (before + body.velocity_) * 0.5f * seconds_;
  float left = 1;
  // Limits the bounces in one physics step. A body that is caught in a corner continues in the next
  // step.
  constexpr int maxHits = 4;
  for (int hits = 0; hits < maxHits; ++hits) {
    const std::optional<Hit> hit = FindHit(body, position, movement);
    if (!hit) {
      position += movement;
      break;
    }
    position += movement * hit->part;
    left *= 1 - hit->part;
    contacts_.emplace_back(hit->ball->collider, hit->other);
    Bounce(body, *hit, velocityFromGravity * left);
    movement = body.velocity_ * seconds_ * left;
  }
  transform.SetPosition(position);
  body.lastMovement_ = position - start;
  if (const float turn = glm::length(body.angularVelocity_); turn > 0) {
    transform.SetRotation(
        glm::normalize(AngleAxis(turn * seconds_ * radiansToDegrees, body.angularVelocity_ / turn) *
                       transform.GetRotation()));
  }
}

void BodyMovement::Bounce(RigidBody& body, const Hit& hit, const glm::vec3& gravityAfterHit) {
  RigidBody* const other = FindPushedBody(*hit.other);
  const glm::vec3& normal = hit.normal;
  const glm::vec3 speed = body.velocity_ - (other != nullptr ? other->velocity_ : glm::vec3(0));
  const float gravityAlongNormal = glm::dot(gravityAfterHit, normal);
  const float impactSpeed = gravityAlongNormal - glm::dot(speed, normal);
  // A body that hits something at this speed or below doesn't bounce. Otherwise, resting bodies
  // would jitter.
  const float slow = 3 * glm::length(physics_.gravity) * seconds_;
  const float bounciness = (hit.ball->collider->bounciness + hit.other->bounciness) * 0.5f;
  const float rebound = impactSpeed > slow ? impactSpeed * bounciness + gravityAlongNormal : 0;
  const float push = rebound - glm::dot(speed, normal);
  if (push <= 0) {
    return;
  }
  const float share = other != nullptr ? other->mass / (body.mass + other->mass) : 1;
  body.velocity_ += normal * push * share;
  if (other != nullptr) {
    other->velocity_ -= normal * push * (1 - share);
  }

  // `slip` is the velocity with which the ball slides over the surface. Friction reduces it until
  // the ball rolls. For a solid ball, this changes the ball's velocity by 2/7 of `slip`.
  const glm::vec3 arm = -normal * hit.ball->radius;
  const glm::vec3 slip =
      speed - normal * glm::dot(speed, normal) + glm::cross(body.angularVelocity_, arm);
  const float friction = (hit.ball->collider->friction + hit.other->friction) * 0.5f;
  const float changeToRoll = glm::length(slip) * (2.0f / 7);
  if (changeToRoll > 0) {
    const glm::vec3 frictionChange =
        slip * (2.0f / 7) * std::min(1.0f, friction * push * share / changeToRoll);
    body.velocity_ -= frictionChange;
    body.angularVelocity_ -=
        glm::cross(arm, frictionChange) / (0.4f * hit.ball->radius * hit.ball->radius);
  }
}

}  // namespace engine
