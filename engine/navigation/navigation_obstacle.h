#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/component.h"

namespace engine {

// A box that agents walk around, such as a building. It may come and go at any time, but is meant
// to stand: each change of its place costs a part of the ground anew.
class NavigationObstacle final : public Component {
 public:
  static void Describe(TypeBuilder<NavigationObstacle>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  // In the space of the object.
  glm::vec3 centre{0};
  glm::vec3 size{1};
};

}  // namespace engine
