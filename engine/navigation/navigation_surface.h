#pragma once

#include <glm/vec2.hpp>

#include "engine/navigation/ground_part.h"

namespace engine {

// A flat piece of ground to walk on, centred on its object and lying in its x-z plane; a tilted one
// is a ramp. Pieces that meet or overlap at the same height are one ground; where two kinds
// overlap, the higher number holds. The ground keeps half a metre away from its outer edges.
class NavigationSurface final : public GroundPart {
 public:
  static void Describe(TypeBuilder<NavigationSurface>& type);

  GroundBox GetBox() const override;

  glm::vec2 size{10};
  // See AreaMask.
  int area = 0;
};

}  // namespace engine
