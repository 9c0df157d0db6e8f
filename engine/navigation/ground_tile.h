#pragma once

#include <glm/vec2.hpp>
#include <span>

#include "engine/navigation/ground_part.h"

namespace engine {

// The ground is made in squares of this many metres, so that a change costs only those around it.
inline constexpr float groundTileSize = 16;
// Agents are kept this far away from walls and edges.
inline constexpr float groundMargin = 0.5f;
// The highest step that one can take.
inline constexpr float groundClimb = 0.4f;
// A box this near to a tile has a say in it.
inline constexpr float groundTileReach = 2;

// The walkable polygons of one tile, in the form that a dtNavMesh takes over with
// DT_TILE_FREE_DATA.
struct GroundTileData {
  // Empty where there is nothing to walk on.
  unsigned char* bytes = nullptr;
  int size = 0;
};

GroundTileData BuildGroundTile(const glm::ivec2& tile, std::span<const GroundBox> boxes);

}  // namespace engine
