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

// The walkable polygons of all tiles and the searches in them. Heights are only nearly those of the
// surfaces. Its searches allocate nothing.
class GroundMesh {
 public:
  // Tiles have coordinates from -reach to reach - 1.
  static constexpr int reach = 32;

  // A place and the polygon that it lies in, which is good until a tile changes.
  struct Place {
    unsigned int polygon = 0;
    glm::vec3 position{0};
  };

  GroundMesh();
  ~GroundMesh();

  // Takes over the data; without any, the tile is empty from now on.
  void SetTile(const glm::ivec2& tile, const GroundTileData& data);

  std::optional<Place> FindNearest(const glm::vec3& position, float radius, AreaMask areas) const;
  // The corners are replaced; the first is the start.
  NavigationPath::Status FindPath(const Place& from, const Place& to, AreaMask areas,
                                  std::vector<glm::vec3>& corners);
  // Towards the point, along the edges that are in the way.
  Place Slide(const Place& from, const glm::vec3& to, AreaMask areas) const;

 private:
  struct Deleter {
    void operator()(dtNavMesh* mesh) const;
    void operator()(dtNavMeshQuery* query) const;
  };
  static constexpr int longestPath = 1024;

  bool IsStraight(const Place& from, const Place& to, AreaMask areas) const;
  // Fills in the polygons of a way to there or, if there is none, to somewhere else. Their number.
  int FindPolygons(const Place& from, const Place& to, AreaMask areas);
  // Of the polygons that the last search, a vain one, has come to.
  Place FindNearestReached(const glm::vec3& position) const;

  std::unique_ptr<dtNavMesh, Deleter> mesh_;
  std::unique_ptr<dtNavMeshQuery, Deleter> query_;
  std::array<unsigned int, longestPath> polygons_;
  std::array<glm::vec3, longestPath> corners_;
};

}  // namespace engine
