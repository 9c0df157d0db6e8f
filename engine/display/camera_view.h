#pragma once

#include <array>
#include <glm/mat4x4.hpp>
#include <glm/vec4.hpp>

#include "engine/world/camera.h"

namespace engine {

// What a camera's place and settings mean for drawing.
struct CameraView {
  explicit CameraView(const Camera& camera);

  // Whether some of the ball may be in the view.
  bool Sees(const glm::vec3& centre, float radius) const;
  // How large a length at the place looks, in pixels.
  float GetPixels(const glm::vec3& place, float length) const;

  glm::mat4 worldToClip;
  glm::vec3 position;
  glm::vec3 forward;
  glm::vec3 right;
  glm::vec3 up;
  bool orthographic;
  // At the distance 1 where things look smaller with the distance.
  float pixelsPerUnit;
  // The sides of the view; what is inside is in front of all of them.
  std::array<glm::vec4, 6> planes;
};

}  // namespace engine
