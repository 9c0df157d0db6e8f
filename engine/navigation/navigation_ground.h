#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <vector>

#include "engine/navigation/area_mask.h"
#include "engine/navigation/ground_heights.h"
#include "engine/navigation/ground_mesh.h"
#include "engine/navigation/ground_part.h"
#include "engine/navigation/navigation_path.h"

namespace engine {

// Where one can walk: the NavigationSurfaces of all scenes without what their NavigationObstacles
// cover, as far as 512 m from the world's origin. Parts that come or go count at once; one that
// was moved or resized counts from the next frame's walking on. A service; main thread only.
class NavigationGround {
 public:
  NavigationGround();
  NavigationGround(const NavigationGround&) = delete;
  NavigationGround& operator=(const NavigationGround&) = delete;

  // The nearest point of the ground within the radius.
  std::optional<glm::vec3> FindNearest(const glm::vec3& position, float radius,
                                       AreaMask areas = allAreas);

  // Both ends count as the nearest points of the ground.
  NavigationPath FindPath(const glm::vec3& from, const glm::vec3& to, AreaMask areas = allAreas);
  // The same into a path whose memory is used again.
  void FindPath(const glm::vec3& from, const glm::vec3& to, AreaMask areas, NavigationPath& path);

  // Towards the point, along the edges that are in the way. The place is that of the last slide or,
  // after anything else, has no polygon.
  void Slide(GroundMesh::Place& place, const glm::vec3& to, AreaMask areas);

  glm::vec3 Settle(const glm::vec3& position) const { return heights_.Settle(position); }

  // Another number after each change.
  std::int64_t GetRevision() const { return revision_; }

 private:
  friend class GroundPart;

  struct Entry {
    GroundPart* part;
    // As the ground has it; none before the next update.
    std::optional<GroundBox> box;
    Bounds bounds;
  };

  void Add(GroundPart& part);
  void Remove(GroundPart& part);
  // Takes in what has come, gone or moved.
  void Update();
  // The ground for a search: with all parts that have come and gone.
  GroundMesh& GetMesh();
  void MarkTiles(const Bounds& bounds);
  void RebuildTiles();

  // Each part takes itself out before it ends.
  std::vector<Entry> entries_;
  std::vector<glm::ivec2> changedTiles_;
  bool changed_ = false;
  std::int64_t revision_ = 0;
  GroundMesh mesh_;
  GroundHeights heights_;
};

}  // namespace engine
