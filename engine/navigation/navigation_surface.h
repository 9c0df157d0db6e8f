#pragma once

#include <glm/vec2.hpp>

#include "engine/navigation/ground_part.h"

namespace engine {

// A flat, rectangular piece of walkable ground, in the x-z plane of its object and centred on it.
// Tilt it to make a ramp. Surfaces that touch or overlap at the same height are connected. Where
// ground types overlap, the higher number wins. Agents stay half a metre away from the outer edges.
class NavigationSurface final : public GroundPart {
 public:
  static void Describe(TypeBuilder<NavigationSurface>& type);

  GroundBox GetBox() const override;

  glm::vec2 size{10};
  // See AreaMask.
  int area = 0;
};

}  // namespace engine
