#include "engine/navigation/ground_heights.h"

#include <cmath>

#include "engine/navigation/ground_tile.h"

namespace engine {

void GroundHeights::Clear() {
  planes_.clear();
  level_.reset();
}

void GroundHeights::Add(const GroundBox& surface) {
  // A surface has no height, so the corners 0, 1, 4 and 5 are enough. See GetCorners for their
  // order.
  const std::array<glm::vec3, 8> corners = surface.GetCorners();
  const glm::vec3& origin = corners[0];
  const glm::vec3& opposite = corners[5];
  const glm::vec3 centre = (origin + opposite) * 0.5f;
  // These lead from the centre to the middle of an edge.
  const glm::vec3 right = (corners[1] - origin) * 0.5f;
  const glm::vec3 forward = (corners[4] - origin) * 0.5f;
  const glm::mat2 sides(right.x, right.z, forward.x, forward.z);
  constexpr float minDeterminant = 1e-6f;
  if (std::abs(glm::determinant(sides)) < minDeterminant) {
    return;  // The surface is vertical or has no area, so nothing can stand on it.
  }
  const Plane plane{centre, glm::inverse(sides), {right.y, forward.y}};
  const bool isFlat = plane.rise == glm::vec2(0);
  if (planes_.empty() && isFlat) {
    level_ = centre.y;
  } else if (!isFlat || level_ != centre.y) {
    level_.reset();  // The ground no longer has the same height everywhere.
  }
  planes_.push_back(plane);
}

glm::vec3 GroundHeights::SnapToSurface(const glm::vec3& position) const {
  if (level_) {
    return {position.x, *level_, position.z};
  }
  // If several surfaces lie above each other, take the highest one that is close to the given
  // height.
  std::optional<float> height;
  for (const Plane& plane : planes_) {
    const glm::vec2 inside =
        plane.toSurface * glm::vec2(position.x - plane.centre.x, position.z - plane.centre.z);
    // The edges are at -1 and 1. Allow a little more, so that rounding leaves no gaps between
    // surfaces.
    constexpr float edge = 1.001f;
    if (std::abs(inside.x) > edge || std::abs(inside.y) > edge) {
      continue;
    }
    const float found = plane.centre.y + glm::dot(inside, plane.rise);
    if (std::abs(found - position.y) <= 2 * groundClimb && (!height || found > *height)) {
      height = found;
    }
  }
  return {position.x, height.value_or(position.y), position.z};
}

}  // namespace engine
