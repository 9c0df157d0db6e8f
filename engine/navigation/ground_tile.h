#pragma once

#include <glm/vec2.hpp>
#include <span>

#include "engine/navigation/ground_part.h"

namespace engine {

// The ground is built in square tiles of this size in metres, so that a change only affects nearby
// tiles.
inline constexpr float groundTileSize = 16;
// The walkable polygons end this far before walls and edges.
inline constexpr float groundMargin = 0.5f;
// The highest step that agents can climb.
inline constexpr float groundClimb = 0.4f;
// Surfaces and obstacles within this distance of a tile may affect that tile.
inline constexpr float groundTileReach = 2;

// The walkable polygons of one tile. A dtNavMesh can take ownership of the bytes, with the flag
// DT_TILE_FREE_DATA.
struct GroundTileData {
  // Nullptr if there is nothing to walk on.
  unsigned char* bytes = nullptr;
  int size = 0;
};

GroundTileData BuildGroundTile(const glm::ivec2& tile, std::span<const GroundBox> boxes);

}  // namespace engine
