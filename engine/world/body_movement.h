#pragma once

#include <glm/vec3.hpp>
#include <optional>
#include <utility>
#include <vector>

#include "engine/world/collider.h"

namespace engine {

class Physics;
class RigidBody;

// Takes rigid bodies through one fixed step. What lies on a body's way is found ahead of it, so
// that nothing is too thin to stop it.
class BodyMovement {
 public:
  BodyMovement(const Physics& physics, float seconds) : physics_(physics), seconds_(seconds) {}

  void Move(RigidBody& body);

  // The colliders that came to touch on the way, however short it was: first the body's own one.
  const std::vector<std::pair<Collider*, Collider*>>& GetMeetings() const { return meetings_; }

 private:
  // A collider of the body.
  struct Ball {
    Collider* collider;
    // From the body's object.
    glm::vec3 offset;
    float radius;
  };
  struct Hit {
    // Of the way.
    float part;
    // Away from the other collider.
    glm::vec3 normal;
    const Ball* ball;
    Collider* other;
  };

  void FindBalls(const RigidBody& body);
  // Calls the function with each ball and each solid thing that may lie on its way.
  template <typename Function>
  void ForEachObstacle(const RigidBody& body, const glm::vec3& position, const glm::vec3& way,
                       const Function& function);
  // Out of what has moved into the body, or into which the body was put.
  glm::vec3 PushOut(const RigidBody& body, glm::vec3 position);
  std::optional<Hit> FindHit(const RigidBody& body, const glm::vec3& position,
                             const glm::vec3& way);
  // The body has gained the last part of its speed, `late`, only after it met the other one.
  void Bounce(RigidBody& body, const Hit& hit, const glm::vec3& late);

  const Physics& physics_;
  const float seconds_;
  std::vector<Ball> balls_;
  std::vector<Collider*> obstacles_;
  std::vector<std::pair<Collider*, Collider*>> meetings_;
};

}  // namespace engine
