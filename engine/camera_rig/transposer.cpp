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
  // Ignore how far the target is tilted. Only its turn around the vertical axis matters.
  const glm::quat turn = AngleAxis(EulerFromRotation(target.GetRotation()).y, upAxis);
  // Calculate the delay along the target's own axes, because each has its own damping.
  glm::vec3 delay = glm::conjugate(turn) * (dampedTargetPosition_ - target.GetPosition());
  for (int axis = 0; axis < 3; ++axis) {
    delay[axis] *= GetRemainingFraction(damping[axis], seconds);
  }
  dampedTargetPosition_ = target.GetPosition() + turn * delay;
  return dampedTargetPosition_ + turn * followOffset;
}

}  // namespace engine
