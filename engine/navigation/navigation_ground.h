#pragma once

#include <glm/vec3.hpp>
#include <limits>
#include <optional>

#include "engine/navigation/area_mask.h"
#include "engine/navigation/navigation_path.h"

namespace engine {

// Where one can walk: the NavigationSurfaces of all scenes without what their NavigationObstacles
// cover. It follows their changes by itself. A service; main thread only.
class NavigationGround {
 public:
  // The nearest point of the ground within the radius.
  std::optional<glm::vec3> FindNearest(const glm::vec3& position, float radius,
                                       AreaMask areas = allAreas);

  // Both ends count as the nearest points of the ground.
  NavigationPath FindPath(const glm::vec3& from, const glm::vec3& to, AreaMask areas = allAreas);

  // How far one gets on the straight line: to its end, or to the edge of the ground.
  glm::vec3 FindStraightEnd(const glm::vec3& from, const glm::vec3& to, AreaMask areas = allAreas);
};

}  // namespace engine
