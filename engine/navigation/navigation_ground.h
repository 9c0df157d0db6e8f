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

// The walkable ground of all scenes: the NavigationSurfaces without the NavigationObstacles, up to
// 512 m from the world's origin. Get it with GetService<NavigationGround>(), only on the main
// thread.
//
// Adding or removing a surface or an obstacle changes the ground at once. Moving or resizing one
// changes it when the agents next walk.
class NavigationGround {
 public:
  NavigationGround();
  NavigationGround(const NavigationGround&) = delete;
  NavigationGround& operator=(const NavigationGround&) = delete;

  // The nearest point of the ground within the radius.
  std::optional<glm::vec3> FindNearest(const glm::vec3& position, float radius,
                                       AreaMask areas = allAreas);

  // Finds a path. If `from` or `to` is off the ground, uses the nearest point of the ground
  // instead.
  NavigationPath FindPath(const glm::vec3& from, const glm::vec3& to, AreaMask areas = allAreas);
  // Writes the path to an existing object, to reuse its memory.
  void FindPath(const glm::vec3& from, const glm::vec3& to, AreaMask areas, NavigationPath& path);

  // Moves `place` towards `to`, and slides along edges that are in the way. Pass the same `place`
  // to the next call. If you change its position yourself, set its polygon to 0, because the new
  // position may be in another polygon.
  void Slide(GroundMesh::Place& place, const glm::vec3& to, AreaMask areas);

  glm::vec3 SnapToSurface(const glm::vec3& position) const {
    return heights_.SnapToSurface(position);
  }

  // A number that changes whenever the ground is rebuilt.
  std::int64_t GetRevision() const { return revision_; }

 private:
  friend class GroundPart;

  struct Entry {
    GroundPart* part;
    // The part's box when the ground was last built. Empty if the part has been added since then.
    std::optional<GroundBox> box;
    Bounds bounds;
  };

  void Add(GroundPart& part);
  void Remove(GroundPart& part);
  // Rebuilds the ground where parts were added, removed or moved.
  void Update();
  // Returns the mesh. If parts were added or removed, updates it first.
  GroundMesh& GetMesh();
  void MarkTiles(const Bounds& bounds);
  void RebuildTiles();

  // All active surfaces and obstacles. They remove themselves in OnDisabled, so the pointers to
  // them stay valid.
  std::vector<Entry> entries_;
  std::vector<glm::ivec2> changedTiles_;
  bool changed_ = false;
  std::int64_t revision_ = 0;
  GroundMesh mesh_;
  GroundHeights heights_;
};

}  // namespace engine
