#pragma once

#include <glm/vec2.hpp>

#include "engine/navigation/ground_part.h"

namespace engine {

// A flat, rectangular piece of walkable ground, in the x-z plane of its object and centred on it.
// Tilt it to make a ramp. Surfaces that touch or overlap at the same height are connected. Where
// surfaces of two ground types overlap, the type with the higher number counts. Agents stay half a
// metre away from the outer edges, unless their destination is closer to an edge.
class NavigationSurface final : public GroundPart {
 public:
  static void Describe(TypeBuilder<NavigationSurface>& type);

  GroundBox GetBox() const override;

  glm::vec2 size{10};
  // The ground type, from 0 to 15. See AreaMask.
  int area = 0;
};

}  // namespace engine
