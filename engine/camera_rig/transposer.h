#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/component.h"

namespace engine {

// Keeps the virtual camera on its object at an offset from what it follows.
class Transposer final : public Component {
 public:
  static void Describe(TypeBuilder<Transposer>& type);

  // Returns the camera's place after the seconds, which may be infinite.
  glm::vec3 Follow(const Transform& target, float seconds);
  // Where the target is as the camera sees it: behind the real one while that moves.
  const glm::vec3& GetFollowedPosition() const { return followed_; }

  // It turns with the target about the vertical, but does not tilt with it.
  glm::vec3 followOffset{0, 0, -10};
  // The seconds that the camera takes to catch up along each axis of the offset.
  glm::vec3 damping{1};

 private:
  glm::vec3 followed_{0};
};

}  // namespace engine
