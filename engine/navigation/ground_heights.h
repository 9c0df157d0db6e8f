#pragma once

#include <glm/glm.hpp>
#include <optional>
#include <vector>

#include "engine/navigation/ground_part.h"

namespace engine {

// How high the surfaces lie, exactly.
class GroundHeights {
 public:
  void Clear();
  void Add(const GroundBox& surface);

  // The point on the surface that somebody near the given one stands on.
  glm::vec3 Settle(const glm::vec3& position) const;

 private:
  struct Plane {
    glm::vec3 centre;
    // From the x and z of a point to -1..1 between the edges of the surface.
    glm::mat2 toSurface;
    // What the centre's height changes to at those edges.
    glm::vec2 rise;
  };

  std::vector<Plane> planes_;
  // Of all surfaces, where they are level with each other: by far the most common ground.
  std::optional<float> level_;
};

}  // namespace engine
