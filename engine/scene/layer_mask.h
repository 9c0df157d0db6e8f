#pragma once

#include <cstdint>

namespace engine {

// Each scene object is on one layer. Layers are numbered from 0.
inline constexpr int layerCount = 32;

// A set of layers, with one bit for each.
using LayerMask = std::int32_t;

inline constexpr LayerMask allLayers = -1;

constexpr bool HasLayer(LayerMask mask, int layer) {
  const bool isValidLayer = layer >= 0 && layer < layerCount;
  return isValidLayer && ((static_cast<std::uint32_t>(mask) >> layer) & 1) != 0;
}

}  // namespace engine
