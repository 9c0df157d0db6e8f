#pragma once

#include <cstdint>

namespace engine {

// A choice of kinds of ground, one bit for each. The kinds are the numbers 0 to 15; ordinary ground
// is 0, and what the others mean is up to the game.
using AreaMask = std::int32_t;

inline constexpr AreaMask allAreas = -1;
inline constexpr int areaCount = 16;

}  // namespace engine
