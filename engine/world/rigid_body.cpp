#include "engine/world/rigid_body.h"

#include "engine/base/services.h"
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
}

void RigidBody::OnEnabled() {
  GetService<Physics>().Add(*this);
}

void RigidBody::OnDisabled() {
  GetService<Physics>().Remove(*this);
}

}  // namespace engine
