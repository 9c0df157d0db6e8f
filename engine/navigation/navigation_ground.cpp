/*
 * Keeps the walkable mesh in step with the registered ground parts and answers path queries on it.
 * Update compares each part's box with the one last built, marks the tiles around both, and
 * RebuildTiles then replaces just those tiles. Queries go through GetMesh, which applies pending
 * additions and removals first; a part that has merely moved waits for the next Update, at the
 * latest in the Agents step.
 */
#include "engine/navigation/navigation_ground.h"

#include <algorithm>
#include <utility>

#include "engine/base/services.h"
#include "engine/navigation/ground_tile.h"
#include "engine/scene/frame_steps.h"

namespace engine {

namespace {

// Paths can't start or end further away from the ground than this.
constexpr float maxGroundDistance = 100;

glm::ivec2 FindTile(const glm::vec3& position) {
  constexpr float limit = GroundMesh::reach;
  const glm::vec2 tile = glm::floor(glm::vec2(position.x, position.z) / groundTileSize);
  // Clamps before the conversion, because a float too large for an int would give an undefined
  // result. With tiles of 16 m, x = 40 falls in tile 2 and x = -3 in tile -1.
  return glm::ivec2(glm::clamp(tile, glm::vec2(-limit), glm::vec2(limit - 1)));
}

}  // namespace

NavigationGround::NavigationGround() {
  // The callback keeps a bare `this`, so the ground must stay at one address while frames run.
  GetService<FrameSteps>().Add(FrameStep::Agents, [this] { Update(); });
}

void NavigationGround::Add(GroundPart& part) {
  // The empty box is unequal to any real box, so the next Update treats the part as changed and
  // marks its tiles.
  entries_.push_back({&part, std::nullopt, {}});
  changed_ = true;
}

void NavigationGround::Remove(GroundPart& part) {
  // There is always an entry, because Add was called for this part before.
  const auto found = std::find_if(entries_.begin(), entries_.end(),
                                  [&part](const Entry& entry) { return entry.part == &part; });
  // A part that was never built into the ground has no box yet, and leaves no trace.
  if (found->box) {
    // Uses the bounds from the last build, not the part's current ones, because that is where the
    // mesh still contains it. Must come before the erase, which invalidates `found`.
    MarkTiles(found->bounds);
  }
  entries_.erase(found);
  changed_ = true;
}

void NavigationGround::Update() {
  changed_ = false;
  for (Entry& entry : entries_) {
    const GroundBox box = entry.part->GetBox();
    if (entry.box == box) {
      continue;
    }
    // The ground changes where the part was before, and where it is now.
    if (entry.box) {
      MarkTiles(entry.bounds);
    }
    entry.box = box;
    entry.bounds = box.GetBounds();
    MarkTiles(entry.bounds);
  }
  if (!changedTiles_.empty()) {
    RebuildTiles();
  }
}

GroundMesh& NavigationGround::GetMesh() {
  if (changed_) {
    Update();
  }
  return mesh_;
}

void NavigationGround::MarkTiles(const Bounds& bounds) {
  // The reach can pull in neighbouring tiles: a box from x = 1 to 5 widens to -1 to 7 and marks
  // tiles -1 and 0.
  const glm::ivec2 first = FindTile(bounds.Min() - groundTileReach);
  const glm::ivec2 last = FindTile(bounds.Max() + groundTileReach);
  for (int z = first.y; z <= last.y; ++z) {
    for (int x = first.x; x <= last.x; ++x) {
      const glm::ivec2 tile(x, z);
      if (std::find(changedTiles_.begin(), changedTiles_.end(), tile) == changedTiles_.end()) {
        changedTiles_.push_back(tile);
      }
    }
  }
}

void NavigationGround::RebuildTiles() {
  // Agents compare this number with the one stored with their path, and find a new path when it
  // differs.
  ++revision_;
  heights_.Clear();
  for (const Entry& entry : entries_) {
    // Each entry has a box here, because Update fills them all before it calls this method.
    if (entry.box->kind == GroundBox::Kind::Surface) {
      heights_.Add(*entry.box);
    }
  }

  // Empty the list first. Otherwise, a tile that can't be built would be tried again in every
  // frame.
  const std::vector<glm::ivec2> tiles = std::exchange(changedTiles_, {});
  std::vector<GroundBox> boxes;
  for (const glm::ivec2& tile : tiles) {
    // Find the surfaces and obstacles that may affect this tile.
    const glm::vec2 low = glm::vec2(tile) * groundTileSize - groundTileReach;
    const glm::vec2 high = glm::vec2(tile + 1) * groundTileSize + groundTileReach;
    boxes.clear();
    for (const Entry& entry : entries_) {
      const glm::vec3 min = entry.bounds.Min();
      const glm::vec3 max = entry.bounds.Max();
      // The y of `low` and `high` holds the world's z. Tile 1 spans 16 to 32, so boxes that reach
      // between 14 and 34 count.
      if (min.x < high.x && max.x > low.x && min.z < high.y && max.z > low.y) {
        boxes.push_back(*entry.box);
      }
    }
    mesh_.SetTile(tile, BuildGroundTile(tile, boxes));
  }
}

std::optional<glm::vec3> NavigationGround::FindNearest(const glm::vec3& position, float radius,
                                                       AreaMask areas) {
  const std::optional<GroundMesh::Place> place = GetMesh().FindNearest(position, radius, areas);
  if (!place) {
    return std::nullopt;
  }
  // The radius applies to the point on the mesh, before its height is adjusted.
  return SnapToSurface(place->position);
}

NavigationPath NavigationGround::FindPath(const glm::vec3& from, const glm::vec3& to,
                                          AreaMask areas) {
  NavigationPath path;
  FindPath(from, to, areas, path);
  return path;
}

void NavigationGround::FindPath(const glm::vec3& from, const glm::vec3& to, AreaMask areas,
                                NavigationPath& path) {
  path.corners.clear();
  // Stays Invalid, without corners, if either end has no ground within reach.
  path.status = NavigationPath::Status::Invalid;
  GroundMesh& mesh = GetMesh();
  const std::optional<GroundMesh::Place> start = mesh.FindNearest(from, maxGroundDistance, areas);
  const std::optional<GroundMesh::Place> end = mesh.FindNearest(to, maxGroundDistance, areas);
  if (start && end) {
    path.status = mesh.FindPath(*start, *end, areas, path.corners);
    for (glm::vec3& corner : path.corners) {
      corner = SnapToSurface(corner);
    }
  }
}

void NavigationGround::Slide(GroundMesh::Place& place, const glm::vec3& to, AreaMask areas) {
  const GroundMesh& mesh = GetMesh();
  if (place.polygon == 0) {
    const std::optional<GroundMesh::Place> start =
        mesh.FindNearest(place.position, maxGroundDistance, areas);
    if (!start) {
      // `place` keeps its position and polygon 0, so the next call searches again.
      return;
    }
    place = *start;
  }
  place = mesh.Slide(place, to, areas);
}

}  // namespace engine
