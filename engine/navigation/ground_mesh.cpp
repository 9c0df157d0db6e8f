#include "engine/navigation/ground_mesh.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

#include <algorithm>
#include <cfloat>
#include <glm/geometric.hpp>
#include <limits>

#include "engine/base/errors.h"

namespace engine {

namespace {

static_assert(std::is_same_v<dtPolyRef, unsigned int>);

constexpr int maxTileCount = 4 * GroundMesh::reach * GroundMesh::reach;
// This limit can't be raised. A polygon's 32-bit reference needs 12 bits for the tile, 10 for the
// polygon's number in the tile, and 10 for a version, which reveals outdated references.
constexpr int maxPolygonsPerTile = 1024;
constexpr int maxNodeCount = 4096;

dtQueryFilter MakeFilter(AreaMask areas) {
  dtQueryFilter filter;
  filter.setIncludeFlags(static_cast<unsigned short>(areas));
  return filter;
}

}  // namespace

void GroundMesh::Deleter::operator()(dtNavMesh* mesh) const {
  dtFreeNavMesh(mesh);
}

void GroundMesh::Deleter::operator()(dtNavMeshQuery* query) const {
  dtFreeNavMeshQuery(query);
}

GroundMesh::GroundMesh() : mesh_(dtAllocNavMesh()), query_(dtAllocNavMeshQuery()) {
  dtNavMeshParams parameters{};
  parameters.tileWidth = groundTileSize;
  parameters.tileHeight = groundTileSize;
  parameters.maxTiles = maxTileCount;
  parameters.maxPolys = maxPolygonsPerTile;
  if (dtStatusFailed(mesh_->init(&parameters)) ||
      dtStatusFailed(query_->init(mesh_.get(), maxNodeCount))) {
    throw InvalidOperationError("The ground could not be set up.");
  }
}

GroundMesh::~GroundMesh() = default;

void GroundMesh::SetTile(const glm::ivec2& tile, const GroundTileData& data) {
  constexpr int layer = 0;
  mesh_->removeTile(mesh_->getTileRefAt(tile.x, tile.y, layer), nullptr, nullptr);
  if (data.bytes != nullptr &&
      dtStatusFailed(mesh_->addTile(data.bytes, data.size, DT_TILE_FREE_DATA, 0, nullptr))) {
    dtFree(data.bytes);
    throw InvalidOperationError("A part of the ground could not be added.");
  }
}

std::optional<GroundMesh::Place> GroundMesh::FindNearest(const glm::vec3& position, float radius,
                                                         AreaMask areas) const {
  const dtQueryFilter filter = MakeFilter(areas);
  // Search a small box first. That is fast, and there is nearly always ground close by.
  for (float searchRadius = 1;; searchRadius *= 8) {
    searchRadius = std::min(searchRadius, radius);
    const glm::vec3 extents(searchRadius);
    Place place;
    query_->findNearestPoly(&position.x, &extents.x, &filter, &place.polygon, &place.position.x);
    // If the point is further away than the search radius, there may be a nearer one outside of the
    // box.
    if (place.polygon != 0 && glm::distance(position, place.position) <= searchRadius) {
      return place;
    }
    if (searchRadius >= radius) {
      return std::nullopt;
    }
  }
}

bool GroundMesh::CanWalkStraight(const Place& from, const Place& to, AreaMask areas) const {
  const dtQueryFilter filter = MakeFilter(areas);
  float reached = 0;
  std::array<float, 3> normal;
  std::array<dtPolyRef, 64> polygons;
  int count = 0;
  const dtStatus status =
      query_->raycast(from.polygon, &from.position.x, &to.position.x, &filter, &reached,
                      normal.data(), polygons.data(), &count, static_cast<int>(polygons.size()));
  // The library's value for a ray that hits no wall.
  const bool isFree = reached == FLT_MAX;
  // Also compare the polygons. The ray ignores heights, so it may have ended above or below the
  // destination.
  return dtStatusSucceed(status) && isFree && count > 0 && polygons[count - 1] == to.polygon;
}

NavigationPath::Status GroundMesh::FindPath(const Place& from, const Place& to, AreaMask areas,
                                            std::vector<glm::vec3>& corners) {
  if (CanWalkStraight(from, to, areas)) {
    corners.assign({from.position, to.position});
    return NavigationPath::Status::Complete;
  }
  int count = FindPolygons(from, to, areas);
  Place end = to;
  const bool isComplete = count > 0 && polygons_[count - 1] == to.polygon;
  if (!isComplete) {
    // The destination can't be reached, so find a path to the nearest point that can.
    end = FindNearestReached(to.position);
    count = end.polygon != 0 ? FindPolygons(from, end, areas) : 0;
  }
  int cornerCount = 0;
  if (count > 0) {
    // Even the second path can be incomplete, so move the end to the last polygon on the path.
    query_->closestPointOnPoly(polygons_[count - 1], &end.position.x, &end.position.x, nullptr);
    query_->findStraightPath(&from.position.x, &end.position.x, polygons_.data(), count,
                             &corners_[0].x, nullptr, nullptr, &cornerCount, maxPathSize);
  }
  corners.assign(corners_.begin(), corners_.begin() + cornerCount);
  if (corners.empty()) {
    return NavigationPath::Status::Invalid;
  }
  return isComplete ? NavigationPath::Status::Complete : NavigationPath::Status::Partial;
}

int GroundMesh::FindPolygons(const Place& from, const Place& to, AreaMask areas) {
  const dtQueryFilter filter = MakeFilter(areas);
  int count = 0;
  // Search for straight lines across polygons. The library's default search only connects the
  // midpoints of their edges, which leads to detours over open ground.
  query_->initSlicedFindPath(from.polygon, to.polygon, &from.position.x, &to.position.x, &filter,
                             DT_FINDPATH_ANY_ANGLE);
  query_->updateSlicedFindPath(std::numeric_limits<int>::max(), nullptr);
  query_->finalizeSlicedFindPath(polygons_.data(), &count, maxPathSize);
  return count;
}

GroundMesh::Place GroundMesh::FindNearestReached(const glm::vec3& position) const {
  Place nearest;
  float shortest = std::numeric_limits<float>::infinity();
  const dtNavMesh& mesh = *mesh_;
  for (int index = 0; index < mesh.getMaxTiles(); ++index) {
    const dtMeshTile* tile = mesh.getTile(index);
    if (tile->header == nullptr) {
      continue;  // The tile is empty.
    }
    const dtPolyRef first = mesh.getPolyRefBase(tile);
    const dtPolyRef end = first + tile->header->polyCount;
    for (dtPolyRef polygon = first; polygon < end; ++polygon) {
      // The closed list holds the polygons that the last search has visited.
      if (!query_->isInClosedList(polygon)) {
        continue;
      }
      glm::vec3 point;
      query_->closestPointOnPoly(polygon, &position.x, &point.x, nullptr);
      const float distance = glm::distance(position, point);
      if (distance < shortest) {
        shortest = distance;
        nearest = {polygon, point};
      }
    }
  }
  return nearest;
}

GroundMesh::Place GroundMesh::Slide(const Place& from, const glm::vec3& to, AreaMask areas) const {
  const dtQueryFilter filter = MakeFilter(areas);
  // The polygons on the way. The last one contains the new position.
  std::array<dtPolyRef, 16> visited;
  int count = 0;
  Place place = from;
  const dtStatus status =
      query_->moveAlongSurface(from.polygon, &from.position.x, &to.x, &filter, &place.position.x,
                               visited.data(), &count, static_cast<int>(visited.size()));
  if (dtStatusFailed(status)) {
    return from;
  }
  if (count > 0) {
    place.polygon = visited[count - 1];
  }
  return place;
}

}  // namespace engine
