#pragma once

#include <glm/vec2.hpp>

#include "engine/scene/component.h"

namespace engine {

// A flat piece of ground to walk on, centred on its object and lying in its x-z plane. Pieces that
// meet or overlap at the same height are one ground; of two kinds, the higher number holds.
class NavigationSurface final : public Component {
 public:
  static void Describe(TypeBuilder<NavigationSurface>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  glm::vec2 size{10};
  // 0 to 15, see AreaMask.
  int area = 0;
};

}  // namespace engine
