#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <optional>
#include <vector>

#include "engine/navigation/area_mask.h"
#include "engine/navigation/ground_tile.h"
#include "engine/navigation/navigation_path.h"

class dtNavMesh;
class dtNavMeshQuery;

namespace engine {

// The navigation mesh: the walkable polygons of all tiles. Finds paths on them. Its heights are
// only approximate; GroundHeights has the exact ones.
class GroundMesh {
 public:
  // Tiles have coordinates from -reach to reach - 1.
  static constexpr int reach = 32;

  // A position and the polygon that contains it. The polygon is valid until a tile changes.
  struct Place {
    unsigned int polygon = 0;
    glm::vec3 position{0};
  };

  GroundMesh();
  ~GroundMesh();

  // Replaces the polygons of a tile. If `data.bytes` is nullptr, the tile becomes empty. Otherwise,
  // the mesh owns these bytes from now on.
  void SetTile(const glm::ivec2& tile, const GroundTileData& data);

  std::optional<Place> FindNearest(const glm::vec3& position, float radius, AreaMask areas) const;
  // Replaces `corners` with the corners of the path, including its start and its end.
  NavigationPath::Status FindPath(const Place& from, const Place& to, AreaMask areas,
                                  std::vector<glm::vec3>& corners);
  // Moves towards the point, and slides along edges that are in the way.
  Place Slide(const Place& from, const glm::vec3& to, AreaMask areas) const;

 private:
  struct Deleter {
    void operator()(dtNavMesh* mesh) const;
    void operator()(dtNavMeshQuery* query) const;
  };
  static constexpr int maxPathSize = 1024;

  bool CanWalkStraight(const Place& from, const Place& to, AreaMask areas) const;
  // Fills `polygons_` with the path to the destination, or with a part of the way if the
  // destination cannot be reached. Returns the number of polygons.
  int FindPolygons(const Place& from, const Place& to, AreaMask areas);
  // Returns the point nearest to `position` on the polygons that the last search has visited. Call
  // this after a search that did not reach its destination.
  Place FindNearestReached(const glm::vec3& position) const;

  std::unique_ptr<dtNavMesh, Deleter> mesh_;
  std::unique_ptr<dtNavMeshQuery, Deleter> query_;
  std::array<unsigned int, maxPathSize> polygons_;
  std::array<glm::vec3, maxPathSize> corners_;
};

}  // namespace engine
