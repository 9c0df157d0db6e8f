#pragma once

#include <cstdint>

namespace engine {

// A set of ground types, one bit for each. The types are numbers from 0 to 15: 0 is normal ground,
// and the game decides what the others mean.
using AreaMask = std::int32_t;

inline constexpr AreaMask allAreas = -1;
inline constexpr int areaCount = 16;

}  // namespace engine
