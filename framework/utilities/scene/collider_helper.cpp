/*
 * Tests two boxes for overlap by moving the corners of one into the local space of the other,
 * where the other is an axis-aligned box. A corner inside that box, or an edge that hits it,
 * counts as an intersection. The test runs in both directions: if a small box lies wholly inside a
 * large one, only the small one's corners are found inside the other.
 */
#include "framework/utilities/scene/collider_helper.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <optional>
#include <utility>

#include "engine/maths/vectors.h"

namespace Brumbold::ColliderHelper {

namespace {

const glm::vec3& GetCorner(const Corners& corners, int index) {
  return corners[static_cast<std::size_t>(index)];
}

engine::Bounds GetLocalBounds(const engine::BoxCollider& boxCollider) {
  // A negative size would give negative extents, so its sign is dropped.
  return {boxCollider.centre, glm::abs(boxCollider.size) * 0.5f};
}

// Returns whether a corner or an edge of the box with these corners reaches into `bounds`.
bool CheckBoundsIntersection(const engine::Bounds& bounds, const Corners& corners) {
  // Corners alone are not enough: two crossed bars can overlap with no corner of either inside the
  // other. The edges below cover that case.
  if (std::ranges::any_of(corners,
                          [&bounds](const glm::vec3& corner) { return bounds.Contains(corner); })) {
    return true;
  }
  // The two corners of each edge, numbered like the result of GetBoxColliderWorldCorners. Check the
  // edges at two opposite corners first, because they find most intersections.
  static constexpr std::array<std::pair<int, int>, 12> edges{{{0, 1},
                                                              {0, 4},
                                                              {0, 3},
                                                              {6, 2},
                                                              {6, 7},
                                                              {6, 5},
                                                              {1, 2},
                                                              {2, 3},
                                                              {4, 5},
                                                              {4, 7},
                                                              {1, 5},
                                                              {3, 7}}};
  return std::ranges::any_of(edges, [&](const std::pair<int, int>& ends) {
    const EdgeRay edge(corners, ends.first, ends.second);
    // The ray continues beyond the end of the edge, so a hit only counts up to the edge's length.
    // Both lengths are in the same local space, so the scale of the box does not distort the
    // comparison.
    const std::optional<float> distance = bounds.RayDistance(edge.ray);
    return distance && *distance <= edge.distance;
  });
}

}  // namespace

Corners GetBoxColliderWorldCorners(const engine::BoxCollider& boxCollider) {
  // The edge list in CheckBoundsIntersection depends on this order: the two corners of an edge
  // differ in exactly one sign. Reordering the entries would turn some edges into diagonals.
  static constexpr Corners signs{{{1, 1, 1},
                                  {-1, 1, 1},
                                  {-1, -1, 1},
                                  {1, -1, 1},
                                  {1, 1, -1},
                                  {-1, 1, -1},
                                  {-1, -1, -1},
                                  {1, -1, -1}}};
  const engine::Transform& place = *boxCollider.GetTransform();
  Corners corners;
  std::ranges::transform(signs, corners.begin(), [&](const glm::vec3& side) {
    // Applies the offset in local space, so that the transform's rotation and scale affect it too.
    // For a size of (2, 4, 6), corner 0 is the centre plus (1, 2, 3) before the transform.
    return place.ToWorld(boxCollider.centre + side * boxCollider.size * 0.5f);
  });
  return corners;
}

Corners GetBoxColliderRelativeCorners(const engine::BoxCollider& boxCollider,
                                      const engine::Transform& relativeTransform) {
  Corners corners = GetBoxColliderWorldCorners(boxCollider);
  for (glm::vec3& corner : corners) {
    corner = relativeTransform.ToLocal(corner);
  }
  return corners;
}

EdgeRay::EdgeRay(const Corners& cornerList, int startVertex, int endVertex) {
  const glm::vec3& start = GetCorner(cornerList, startVertex);
  // Kept at full length, because the ray needs only the direction but `distance` needs the length.
  const glm::vec3 edgeVector = GetCorner(cornerList, endVertex) - start;
  ray = {start, engine::Normalised(edgeVector)};
  distance = glm::length(edgeVector);
}

bool BoxCollidersIntersect(const engine::BoxCollider& boxCollider,
                           const engine::BoxCollider& otherBoxCollider) {
  // Compares the world bounds first, which rules out distant pairs without transforming any
  // corners.
  if (!boxCollider.GetBounds().Overlaps(otherBoxCollider.GetBounds())) {
    return false;
  }
  // Check both ways, because possibly only one of the boxes has an edge inside the other. In the
  // local space of a box, its own faces are aligned with the axes.
  return CheckBoundsIntersection(
             GetLocalBounds(boxCollider),
             GetBoxColliderRelativeCorners(otherBoxCollider, *boxCollider.GetTransform())) ||
         CheckBoundsIntersection(
             GetLocalBounds(otherBoxCollider),
             GetBoxColliderRelativeCorners(boxCollider, *otherBoxCollider.GetTransform()));
}

}  // namespace Brumbold::ColliderHelper
