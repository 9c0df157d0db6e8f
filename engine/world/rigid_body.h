#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/component.h"

namespace engine {

// Lets its object fly, fall, bounce and roll, one fixed step after the other. The colliders on the
// object and below it hold it back: each counts as a ball, a box as the one inside it. However fast
// the body is, it does not pass through anything that is solid and whose layer meets its own.
//
// Its object may be moved by hand at any time; the body goes on from there. In every frame the
// object is on its way from the last place of the body to the present one, or it would seem to
// stutter: frames and steps are not equally long. So it is seen up to a step late.
class RigidBody final : public Component {
 public:
  static void Describe(TypeBuilder<RigidBody>& type);

  // Units per second, in the world. A kinematic body has none.
  const glm::vec3& GetVelocity() const { return velocity_; }
  void SetVelocity(const glm::vec3& velocity);
  // Radians per second about the vector, which is an axis of the world.
  const glm::vec3& GetAngularVelocity() const { return angularVelocity_; }

  // Only others move a kinematic body, by its transform. It pushes nothing, but its colliders still
  // meet and leave others.
  bool IsKinematic() const { return kinematic_; }
  // A body that becomes kinematic loses its velocity.
  void SetKinematic(bool kinematic);

  void OnEnabled() override;
  void OnDisabled() override;

  // Counts where two bodies push each other.
  float mass = 1;
  // The part of the velocity that is lost in each second, at the beginning of it.
  float drag = 0;
  float angularDrag = 0.05f;
  bool usesGravity = true;

 private:
  friend class BodyMovement;
  friend class Physics;

  // The part of a step since the last one.
  void ShowBetweenSteps(float part);
  // Brings the object to where the body is, unless somebody has moved it since it was shown.
  void CatchUp();
  void StayWhereSeen() { lastWay_ = ahead_ = glm::vec3(0); }

  glm::vec3 velocity_{0};
  glm::vec3 angularVelocity_{0};
  bool kinematic_ = false;
  // Of the last step.
  glm::vec3 lastWay_{0};
  // From where the object is seen to the body, and that place below its parent.
  glm::vec3 ahead_{0};
  glm::vec3 seenAt_{0};
};

}  // namespace engine
