#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/component.h"

namespace engine {

// Makes the virtual camera on the same object follow a target at a fixed offset.
class Transposer final : public Component {
 public:
  static void Describe(TypeBuilder<Transposer>& type);

  // Returns the camera's new position after `seconds`, which may be infinite to skip the damping.
  glm::vec3 Follow(const Transform& target, float seconds);
  // The damped position of the target, which lags behind while the target moves.
  const glm::vec3& GetDampedTargetPosition() const { return dampedTargetPosition_; }

  // From the target to the camera. The offset turns with the target around the vertical axis, but
  // does not tilt with it.
  glm::vec3 followOffset{0, 0, -10};
  // How many seconds the camera takes to catch up when the target moves sideways (x), vertically
  // (y), or forwards or backwards (z).
  glm::vec3 damping{1};

 private:
  glm::vec3 dampedTargetPosition_{0};
};

}  // namespace engine
