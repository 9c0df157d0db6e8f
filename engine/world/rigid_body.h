#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/component.h"

namespace engine {

// Lets its scene object fly, fall, bounce and roll, in fixed steps. Each collider on the object and
// below it is treated as a ball; a box counts as the largest ball inside it. Even a very fast body
// does not pass through solid colliders, unless SetLayersCollide has switched off collisions
// between their layers.
//
// Code may move the object at any time, and the body continues from there.
//
// Frames and fixed steps differ in length. To avoid stuttering, the object is shown between the
// last two positions of the body (interpolated), so the player sees it up to one step late.
class RigidBody final : public Component {
 public:
  static void Describe(TypeBuilder<RigidBody>& type);

  // In world units per second. Always 0 for a kinematic body.
  const glm::vec3& GetVelocity() const { return velocity_; }
  void SetVelocity(const glm::vec3& velocity);
  // The direction is the axis of rotation in the world, the length is the speed in radians per
  // second.
  const glm::vec3& GetAngularVelocity() const { return angularVelocity_; }

  // A kinematic body is only moved by code, through its transform. It moves other bodies out of its
  // way, but gives them no speed. Hooks such as OnCollisionEnter are still called.
  bool IsKinematic() const { return kinematic_; }
  // A body that becomes kinematic loses its velocity.
  void SetKinematic(bool kinematic);

  void OnEnabled() override;
  void OnDisabled() override;

  // Only has an effect if two bodies push each other.
  float mass = 1;
  // How quickly the body slows down, as a fraction of its present velocity per second.
  float drag = 0;
  float angularDrag = 0.05f;
  bool usesGravity = true;

 private:
  friend class BodyMovement;
  friend class Physics;

  // `part` is the time since the last fixed step, as a fraction of a step.
  void Interpolate(float part);
  // Undoes Interpolate: moves the object back to the real position of the body. If code has moved
  // the object after Interpolate, leaves it there.
  void MoveToRealPosition();
  void StopInterpolating() { lastMovement_ = offsetToBody_ = glm::vec3(0); }

  glm::vec3 velocity_{0};
  glm::vec3 angularVelocity_{0};
  bool kinematic_ = false;
  // The body's movement in the last physics step.
  glm::vec3 lastMovement_{0};
  // To move smoothly, the object is shown slightly behind its real position. This vector leads from
  // the shown position to the real one, in world units.
  glm::vec3 offsetToBody_{0};
  // Where Interpolate has placed the object, relative to its parent. Used to notice that code has
  // moved it.
  glm::vec3 shownPosition_{0};
};

}  // namespace engine
