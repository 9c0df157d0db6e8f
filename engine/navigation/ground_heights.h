#pragma once

#include <glm/glm.hpp>
#include <optional>
#include <vector>

#include "engine/navigation/ground_part.h"

namespace engine {

// The exact heights of all surfaces. GroundMesh only knows them approximately.
class GroundHeights {
 public:
  void Clear();
  void Add(const GroundBox& surface);

  // Moves the position up or down to the surface on which an agent would stand there.
  glm::vec3 SnapToSurface(const glm::vec3& position) const;

 private:
  struct Plane {
    glm::vec3 centre;
    // Converts a horizontal offset from the centre (x and z) to coordinates on the surface. Each of
    // them goes from -1 at one edge to 1 at the opposite edge.
    glm::mat2 toSurface;
    // How much higher the surface is at its edge than at its centre, for each of its two axes.
    glm::vec2 rise;
  };

  std::vector<Plane> planes_;
  // The height of the ground, if all surfaces are flat and equally high. This is by far the most
  // common case.
  std::optional<float> level_;
};

}  // namespace engine
