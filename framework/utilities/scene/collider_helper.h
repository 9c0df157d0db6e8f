#pragma once

#include <array>
#include <glm/vec3.hpp>

#include "engine/scene/transform.h"
#include "engine/world/collider.h"

// Checks whether two boxes overlap, with their current position, rotation and scale.
namespace Brumbold::ColliderHelper {

// The corners of a box: first the four with the highest z, then the four with the lowest z. The
// order within each four is upper right, upper left, lower left, lower right.
using Corners = std::array<glm::vec3, 8>;

Corners GetBoxColliderWorldCorners(const engine::BoxCollider& boxCollider);
// Returns the corners in the local space of `relativeTransform`.
Corners GetBoxColliderRelativeCorners(const engine::BoxCollider& boxCollider,
                                      const engine::Transform& relativeTransform);

struct EdgeRay {
  EdgeRay(const engine::Ray& edgeRay, float edgeLength) : ray(edgeRay), distance(edgeLength) {}
  EdgeRay(const Corners& cornerList, int startVertex, int endVertex);

  engine::Ray ray;
  float distance;
};

bool BoxCollidersIntersect(const engine::BoxCollider& boxCollider,
                           const engine::BoxCollider& otherBoxCollider);

}  // namespace Brumbold::ColliderHelper
