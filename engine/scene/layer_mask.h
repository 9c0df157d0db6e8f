#pragma once

#include <cstdint>

namespace engine {

// A set of layers. Each scene object is on one of 32 layers, and each layer has one bit.
using LayerMask = std::int32_t;

inline constexpr LayerMask allLayers = -1;

constexpr bool HasLayer(LayerMask mask, int layer) {
  return layer >= 0 && layer < 32 && ((static_cast<std::uint32_t>(mask) >> layer) & 1) != 0;
}

}  // namespace engine
