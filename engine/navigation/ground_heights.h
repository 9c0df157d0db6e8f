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

  // Moves the position up or down to the surface that somebody there would stand on.
  glm::vec3 SnapToSurface(const glm::vec3& position) const;

 private:
  struct Plane {
    glm::vec3 centre;
    // Converts x and z, relative to the centre, to the range from -1 to 1 between the surface's
    // edges.
    glm::mat2 toSurface;
    // How much higher these edges are than the centre.
    glm::vec2 rise;
  };

  std::vector<Plane> planes_;
  // The height of the ground, if all surfaces are flat and equally high. This is by far the most
  // common case.
  std::optional<float> level_;
};

}  // namespace engine
