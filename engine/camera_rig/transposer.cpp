#include "engine/camera_rig/transposer.h"

#include "engine/maths/damping.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

void Transposer::Describe(TypeBuilder<Transposer>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(Transposer, followOffset, damping);
}
ENGINE_REGISTER_TYPE(Transposer);

glm::vec3 Transposer::Follow(const Transform& target, float seconds) {
  const glm::quat turn = AngleAxis(EulerFromRotation(target.GetRotation()).y, upAxis);
  glm::vec3 behind = glm::conjugate(turn) * (dampedTargetPosition_ - target.GetPosition());
  for (int axis = 0; axis < 3; ++axis) {
    behind[axis] *= GetRemainingFraction(damping[axis], seconds);
  }
  dampedTargetPosition_ = target.GetPosition() + turn * behind;
  return dampedTargetPosition_ + turn * followOffset;
}

}  // namespace engine
