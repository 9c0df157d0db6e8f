#pragma once

#include <array>
#include <glm/vec3.hpp>

#include "engine/scene/transform.h"
#include "engine/world/collider.h"

// Whether two boxes overlap, with their rotation and scale, wherever they stand now.
namespace Brumbold::ColliderHelper {

// The four at the back of the box (+z) go round from its upper right corner, then the four in
// front.
using Corners = std::array<glm::vec3, 8>;

Corners GetBoxColliderWorldCorners(const engine::BoxCollider& boxCollider);
// In the other transform's own space.
Corners GetBoxColliderRelativeCorners(const engine::BoxCollider& boxCollider,
                                      const engine::Transform& relativeTransform);

// An edge of a box.
struct EdgeRay {
  EdgeRay(const engine::Ray& edgeRay, float edgeLength) : ray(edgeRay), distance(edgeLength) {}
  EdgeRay(const Corners& cornerList, int startVertex, int endVertex);

  engine::Ray ray;
  float distance;
};

bool BoxCollidersIntersect(const engine::BoxCollider& boxCollider,
                           const engine::BoxCollider& otherBoxCollider);

}  // namespace Brumbold::ColliderHelper
