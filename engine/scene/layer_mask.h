#pragma once

#include <cstdint>

namespace engine {

// A choice of the 32 layers that scene objects lie on, one bit for each.
using LayerMask = std::int32_t;

inline constexpr LayerMask allLayers = -1;

constexpr bool HasLayer(LayerMask mask, int layer) {
  return layer >= 0 && layer < 32 && ((static_cast<std::uint32_t>(mask) >> layer) & 1) != 0;
}

}  // namespace engine
