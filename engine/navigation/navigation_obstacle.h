#pragma once

#include <glm/vec3.hpp>

#include "engine/navigation/ground_part.h"

namespace engine {

// A box that agents walk around, such as a building. It can be added or removed at any time, but
// should not move often, because each move rebuilds a part of the ground.
class NavigationObstacle final : public GroundPart {
 public:
  static void Describe(TypeBuilder<NavigationObstacle>& type);

  GroundBox GetBox() const override;

  // In the space of the object.
  glm::vec3 centre{0};
  glm::vec3 size{1};
};

}  // namespace engine
