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

struct Impact {
  // The fraction of the movement after which the ball touches the solid.
  float part;
  glm::vec3 normal;
};

// Returns nullopt if the ball misses the solid. Approaches the solid in steps (Newton's method),
// which never overshoot because the solid is convex.
std::optional<Impact> FindImpact(const glm::vec3& centre, float radius, const glm::vec3& movement,
                                 const Collider::Solid& solid) {
  const float minClosingSpeed = 1e-4f * glm::length(movement);
  const float closeEnough = radius * restingDepth * 0.1f;
  Impact impact{};
  constexpr int maxSteps = 32;
  for (int step = 0; step < maxSteps; ++step) {
    const Collider::Surface surface = solid.FindSurface(centre + movement * impact.part);
    const float gap = surface.distance - radius;
    const float closingSpeed = -glm::dot(surface.normal, movement);
    if (closingSpeed <= minClosingSpeed) {
      // The ball moves along the surface or away from it.
      return std::nullopt;
    }
    impact.normal = surface.normal;
    if (gap <= closeEnough) {
      return impact;
    }
    impact.part += gap / closingSpeed;
    if (impact.part > 1) {
      return std::nullopt;
    }
  }
  // The last steps were tiny, so this is close enough.
  return impact;
}

// Returns the body that is pushed when something hits the collider, or nullptr if the collider
// can't be pushed.
RigidBody* FindPushedBody(const Collider& collider) {
  const Ref<RigidBody> body = collider.GetSceneObject()->GetComponentInParent<RigidBody>();
  return body && body->IsActiveAndEnabled() && !body->IsKinematic() ? body.Get() : nullptr;
}

}  // namespace

// Treats each solid collider of the body as a ball.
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
        // The largest ball inside a box touches the two sides that are closest to each other.
        const float shortest = std::min({solid->extents.x, solid->extents.y, solid->extents.z});
        const float radius = (solid->radius + shortest) * (1 - restingDepth);
        if (radius > 0) {
          balls_.push_back({collider, solid->centre - place, radius});
        }
      }
    }
    // Continue with the next object.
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

glm::vec3 BodyMovement::ResolveOverlaps(const RigidBody& body, glm::vec3 position) {
  const glm::vec3 start = position;
  const glm::vec3 noMovement(0);
  ForEachObstacle(body, start, noMovement,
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
                    const std::optional<Impact> impact =
                        FindImpact(position + ball.offset, ball.radius, movement, solid);
                    if (impact && (!first || impact->part < first->part)) {
                      first = {impact->part, impact->normal, &ball, &other};
                    }
                  });
  return first;
}

void BodyMovement::Move(RigidBody& body) {
  FindBalls(body);
  const glm::vec3 velocityFromGravity =
      body.usesGravity ? physics_.gravity * seconds_ : glm::vec3(0);
  const glm::vec3 oldVelocity = body.velocity_;
  body.velocity_ = (oldVelocity + velocityFromGravity) * std::max(0.0f, 1 - body.drag * seconds_);
  body.angularVelocity_ *= std::max(0.0f, 1 - body.angularDrag * seconds_);

  Transform& transform = *body.GetTransform();
  const glm::vec3 start = transform.GetPosition();
  const glm::vec3 freeStart = ResolveOverlaps(body, start);
  // Use the mean of the old and the new velocity, so that a thrown object follows its curve
  // exactly.
  const glm::vec3 movement = (oldVelocity + body.velocity_) * 0.5f * seconds_;
  const glm::vec3 end = Travel(body, freeStart, movement, velocityFromGravity);
  transform.SetPosition(end);
  body.lastMovement_ = end - start;
  Rotate(body);
}

glm::vec3 BodyMovement::Travel(RigidBody& body, glm::vec3 position, glm::vec3 movement,
                               const glm::vec3& velocityFromGravity) {
  // The fraction of the physics step that is still to come.
  float remaining = 1;
  // Limits the bounces in one physics step. A body that is caught in a corner continues in the next
  // step.
  constexpr int maxHits = 4;
  for (int hits = 0; hits < maxHits; ++hits) {
    const std::optional<Hit> hit = FindHit(body, position, movement);
    if (!hit) {
      return position + movement;
    }
    position += movement * hit->part;
    remaining *= 1 - hit->part;
    contacts_.emplace_back(hit->ball->collider, hit->other);
    Bounce(body, *hit, velocityFromGravity * remaining);
    movement = body.velocity_ * seconds_ * remaining;
  }
  return position;
}

void BodyMovement::Rotate(RigidBody& body) const {
  const float angularSpeed = glm::length(body.angularVelocity_);
  if (angularSpeed > 0) {
    Transform& transform = *body.GetTransform();
    const glm::quat turn =
        AngleAxis(angularSpeed * seconds_ * radiansToDegrees, body.angularVelocity_ / angularSpeed);
    transform.SetRotation(glm::normalize(turn * transform.GetRotation()));
  }
}

void BodyMovement::Bounce(RigidBody& body, const Hit& hit, const glm::vec3& gravityAfterHit) {
  RigidBody* const other = FindPushedBody(*hit.other);
  const glm::vec3& normal = hit.normal;
  const glm::vec3 relativeVelocity =
      body.velocity_ - (other != nullptr ? other->velocity_ : glm::vec3(0));
  const float speedAlongNormal = glm::dot(relativeVelocity, normal);
  // The velocity already includes the gravity after the hit, which doesn't make the impact harder.
  const float gravityAlongNormal = glm::dot(gravityAfterHit, normal);
  const float impactSpeed = gravityAlongNormal - speedAlongNormal;
  // A body that hits something at this speed or below doesn't bounce. Otherwise, resting bodies
  // would jitter.
  const float maxRestingSpeed = 3 * glm::length(physics_.gravity) * seconds_;
  const float bounciness = (hit.ball->collider->bounciness + hit.other->bounciness) * 0.5f;
  const float newSpeedAlongNormal =
      impactSpeed > maxRestingSpeed ? impactSpeed * bounciness + gravityAlongNormal : 0;
  const float push = newSpeedAlongNormal - speedAlongNormal;
  if (push <= 0) {
    return;
  }
  // The lighter of two bodies takes the larger share of the push.
  const float share = other != nullptr ? other->mass / (body.mass + other->mass) : 1;
  body.velocity_ += normal * push * share;
  if (other != nullptr) {
    other->velocity_ -= normal * push * (1 - share);
  }
  // The harder the surfaces are pressed together, the more friction there is.
  const float friction = (hit.ball->collider->friction + hit.other->friction) * 0.5f;
  ApplyFriction(body, hit, relativeVelocity, friction * push * share);
}

void BodyMovement::ApplyFriction(RigidBody& body, const Hit& hit, const glm::vec3& relativeVelocity,
                                 float maxChange) {
  // From the centre of the ball to the point that touches the surface.
  const glm::vec3 arm = -hit.normal * hit.ball->radius;
  // The velocity with which this point slides over the surface.
  const glm::vec3 slip = relativeVelocity - hit.normal * glm::dot(relativeVelocity, hit.normal) +
                         glm::cross(body.angularVelocity_, arm);
  // Friction only acts until the ball rolls without sliding. For a solid ball, its velocity has
  // then changed by 2/7 of `slip`.
  constexpr float rollingFraction = 2.0f / 7;
  const float changeToRoll = glm::length(slip) * rollingFraction;
  if (changeToRoll > 0) {
    const glm::vec3 change = slip * rollingFraction * std::min(1.0f, maxChange / changeToRoll);
    body.velocity_ -= change;
    // The moment of inertia of a solid ball with a mass of 1.
    const float inertia = 0.4f * hit.ball->radius * hit.ball->radius;
    body.angularVelocity_ -= glm::cross(arm, change) / inertia;
  }
}

}  // namespace engine
