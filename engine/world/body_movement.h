#pragma once

#include <glm/vec3.hpp>
#include <optional>
#include <utility>
#include <vector>

#include "engine/world/collider.h"

namespace engine {

class Physics;
class RigidBody;

// Moves rigid bodies by one physics step. Looks for obstacles along the whole way, so that even a
// fast body does not pass through a thin wall.
class BodyMovement {
 public:
  BodyMovement(const Physics& physics, float seconds) : physics_(physics), seconds_(seconds) {}

  void Move(RigidBody& body);

  // The pairs of colliders that touched during the physics step, however briefly. The first one of
  // each pair belongs to the moved body.
  const std::vector<std::pair<Collider*, Collider*>>& GetContacts() const { return contacts_; }

 private:
  // A collider of the body, which is treated as a ball.
  struct Ball {
    Collider* collider;
    // Relative to the position of the body's object.
    glm::vec3 offset;
    float radius;
  };
  struct Hit {
    // The fraction of the movement at which the hit happens.
    float part;
    // Points away from the other collider.
    glm::vec3 normal;
    const Ball* ball;
    Collider* other;
  };

  void FindBalls(const RigidBody& body);
  // Calls the function for each pair of colliders that may touch during the movement: one of the
  // body, and one of another object.
  template <typename Function>
  void ForEachObstacle(const RigidBody& body, const glm::vec3& position, const glm::vec3& movement,
                       const Function& function);
  // Returns the position after pushing the body out of all colliders that it overlaps, and records
  // the contacts with them. For example, code may have moved the body into a wall.
  glm::vec3 ResolveOverlaps(const RigidBody& body, glm::vec3 position);
  // Returns where the body gets in this physics step, and changes its velocity when it bounces off
  // something on the way. `movement` is how far it gets if nothing is in the way.
  glm::vec3 Travel(RigidBody& body, glm::vec3 position, glm::vec3 movement,
                   const glm::vec3& velocityFromGravity);
  void Rotate(RigidBody& body) const;
  std::optional<Hit> FindHit(const RigidBody& body, const glm::vec3& position,
                             const glm::vec3& movement);
  // Changes the velocities when the body hits something. body.velocity_ must already include the
  // velocity that gravity adds in the whole physics step. `gravityAfterHit` is the part of it that
  // gravity adds after the hit.
  void Bounce(RigidBody& body, const Hit& hit, const glm::vec3& gravityAfterHit);
  // Slows the body's sliding and makes it roll. `relativeVelocity` is the body's velocity before
  // the hit, relative to the other collider. `maxChange` limits how much the velocity changes.
  static void ApplyFriction(RigidBody& body, const Hit& hit, const glm::vec3& relativeVelocity,
                            float maxChange);

  const Physics& physics_;
  const float seconds_;
  std::vector<Ball> balls_;
  std::vector<Collider*> obstacles_;
  std::vector<std::pair<Collider*, Collider*>> contacts_;
};

}  // namespace engine
