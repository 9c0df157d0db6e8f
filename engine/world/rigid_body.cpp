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
  StayWhereSeen();
}

void RigidBody::ShowBetweenSteps(float part) {
  CatchUp();
  if (lastWay_ == glm::vec3(0)) {
    return;
  }
  Transform& transform = *GetTransform();
  ahead_ = lastWay_ * (1 - part);
  transform.SetPosition(transform.GetPosition() - ahead_);
  seenAt_ = transform.GetLocalPosition();
}

void RigidBody::CatchUp() {
  if (ahead_ == glm::vec3(0)) {
    return;
  }
  Transform& transform = *GetTransform();
  if (transform.GetLocalPosition() == seenAt_) {
    transform.SetPosition(transform.GetPosition() + ahead_);
    ahead_ = glm::vec3(0);
  } else {
    StayWhereSeen();
  }
}

void RigidBody::OnEnabled() {
  GetService<Physics>().Add(*this);
}

void RigidBody::OnDisabled() {
  GetService<Physics>().Remove(*this);
}

}  // namespace engine
