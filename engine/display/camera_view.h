#pragma once

#include <array>
#include <glm/mat4x4.hpp>
#include <glm/vec4.hpp>

#include "engine/world/camera.h"

namespace engine {

// A camera's matrix, axes and frustum, in the form that drawing needs.
struct CameraView {
  explicit CameraView(const Camera& camera);

  // Whether the camera may see any part of the sphere.
  bool Sees(const glm::vec3& centre, float radius) const;
  // Converts a length at the given place in the world to pixels on the screen.
  float GetPixels(const glm::vec3& place, float length) const;

  glm::mat4 worldToClip;
  glm::vec3 position;
  glm::vec3 forward;
  glm::vec3 right;
  glm::vec3 up;
  bool orthographic;
  // How many pixels one unit of the world covers on the screen. For a perspective camera, this
  // holds at distance 1.
  float pixelsPerUnit;
  // The planes of the frustum: left, right, bottom, top, near, far. Their normals point inwards.
  std::array<glm::vec4, 6> planes;
};

}  // namespace engine
