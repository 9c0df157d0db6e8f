#include "engine/world/rigid_body.h"

#include "engine/base/services.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "engine/world/physics.h"

namespace engine {

ENGINE_REGISTER_TYPE(RigidBody);

void RigidBody::Describe(TypeBuilder<RigidBody>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(RigidBody, mass, drag, angularDrag, usesGravity);
  type.Property("isKinematic", &RigidBody::IsKinematic, &RigidBody::SetKinematic);
}

void RigidBody::SetVelocity(const glm::vec3& velocity) {
  if (!kinematic_) {
    velocity_ = velocity;
  }
}

void RigidBody::SetKinematic(bool kinematic) {
  kinematic_ = kinematic;
  if (kinematic) {
    velocity_ = glm::vec3(0);
    angularVelocity_ = glm::vec3(0);
  }
  // From now on, the body is where the player sees it.
  StopInterpolating();
}

void RigidBody::Interpolate(float part) {
  MoveToRealPosition();
  if (lastMovement_ == glm::vec3(0)) {
    return;
  }
  // Show the object between the last two positions of the body.
  Transform& transform = *GetTransform();
  offsetToBody_ = lastMovement_ * (1 - part);
  transform.SetPosition(transform.GetPosition() - offsetToBody_);
  shownPosition_ = transform.GetLocalPosition();
}

void RigidBody::MoveToRealPosition() {
  if (offsetToBody_ == glm::vec3(0)) {
    return;
  }
  Transform& transform = *GetTransform();
  if (transform.GetLocalPosition() == shownPosition_) {
    transform.SetPosition(transform.GetPosition() + offsetToBody_);
    offsetToBody_ = glm::vec3(0);
  } else {
    // Code has moved the object, so the body continues from there.
    StopInterpolating();
  }
}

void RigidBody::OnEnabled() {
  GetService<Physics>().Add(*this);
}

void RigidBody::OnDisabled() {
  GetService<Physics>().Remove(*this);
}

}  // namespace engine
