#pragma once

#include <glm/mat4x4.hpp>

#include "engine/world/camera.h"

namespace engine {

// What a camera's place and settings mean for drawing.
struct CameraView {
  explicit CameraView(const Camera& camera);

  glm::mat4 worldToClip;
  glm::vec3 position;
  glm::vec3 forward;
  glm::vec3 right;
  glm::vec3 up;
  bool orthographic;
};

}  // namespace engine
