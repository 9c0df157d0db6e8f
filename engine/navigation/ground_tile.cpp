#include "engine/navigation/ground_tile.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <memory>
#include <optional>
#include <vector>

namespace engine {

namespace {

constexpr float cellSize = 0.25f;
constexpr float cellHeight = 0.1f;
constexpr float bodyHeight = 2;
constexpr int marginCells = static_cast<int>(groundMargin / cellSize);
// Extra cells around the tile, so that its edges match those of its neighbours.
constexpr int borderCells = marginCells + 3;
constexpr int tileCells = static_cast<int>(groundTileSize / cellSize);
constexpr int maxCornersPerPolygon = 6;
// The library uses area 0 for ground that is not walkable.
constexpr int firstArea = 1;

struct Deleter {
  void operator()(rcHeightfield* field) const { rcFreeHeightField(field); }
  void operator()(rcCompactHeightfield* field) const { rcFreeCompactHeightfield(field); }
  void operator()(rcContourSet* contours) const { rcFreeContourSet(contours); }
  void operator()(rcPolyMesh* mesh) const { rcFreePolyMesh(mesh); }
};

// Seen from above, returns a positive number if the way from `origin` over `first` to `second`
// bends to the left, and a negative one if it bends to the right.
float GetBend(const glm::vec3& origin, const glm::vec3& first, const glm::vec3& second) {
  return (first.x - origin.x) * (second.z - origin.z) -
         (first.z - origin.z) * (second.x - origin.x);
}

// Returns the outline of the box as seen from above. This is the convex hull of its corners, which
// Andrew's monotone chain algorithm finds.
std::vector<glm::vec3> FindOutline(const GroundBox& box) {
  std::array<glm::vec3, 8> corners = box.GetCorners();
  std::sort(corners.begin(), corners.end(), [](const glm::vec3& one, const glm::vec3& other) {
    return one.x != other.x ? one.x < other.x : one.z < other.z;
  });
  std::vector<glm::vec3> outline;
  // Adds a corner, and removes those before it that are now inside the outline. Always keeps the
  // corners up to the index `lastKept`.
  const auto add = [&outline](const glm::vec3& corner, std::size_t lastKept) {
    while (outline.size() >= lastKept + 2 &&
           GetBend(outline[outline.size() - 2], outline.back(), corner) <= 0) {
      outline.pop_back();
    }
    outline.push_back(corner);
  };
  // One half of the outline goes from the lowest x to the highest, the other half back again.
  for (const glm::vec3& corner : corners) {
    add(corner, 0);
  }
  const std::size_t endOfFirstHalf = outline.size() - 1;
  for (auto corner = corners.rbegin() + 1; corner != corners.rend(); ++corner) {
    add(*corner, endOfFirstHalf);
  }
  outline.pop_back();  // The first corner has been added again.
  return outline;
}

void AddSurface(rcContext& context, const GroundBox& box, rcHeightfield& field) {
  // A surface has no height, so the corners 0, 1, 4 and 5 are enough. See GetCorners for their
  // order.
  const std::array<glm::vec3, 8> corners = box.GetCorners();
  const glm::vec3& origin = corners[0];
  const glm::vec3& right = corners[1];
  const glm::vec3& forward = corners[4];
  const glm::vec3& opposite = corners[5];
  const glm::vec3 normal = glm::cross(forward - origin, right - origin);
  // Surfaces that are steeper than 45 degrees are not walkable.
  constexpr float minNormalHeight = 0.7f;
  if (std::abs(normal.y) < glm::length(normal) * minNormalHeight) {
    return;
  }
  const std::array<glm::vec3, 6> triangles{origin, right, forward, right, opposite, forward};
  const auto area = static_cast<unsigned char>(box.area + firstArea);
  const std::array<unsigned char, 2> areas = {area, area};
  constexpr int areaMergeThreshold = 1;
  rcRasterizeTriangles(&context, &triangles[0].x, areas.data(), static_cast<int>(areas.size()),
                       field, areaMergeThreshold);
}

void AddObstacle(rcContext& context, const GroundBox& box, rcCompactHeightfield& field) {
  const std::vector<glm::vec3> outline = FindOutline(box);
  if (outline.size() < 3) {
    return;  // Seen from above, the box is only a line or a point.
  }
  const Bounds bounds = box.GetBounds();
  // Also block the ground just below the box, because agents can't walk under a low box. Leave the
  // top of the box free, because agents can stand on it.
  rcMarkConvexPolyArea(&context, &outline[0].x, static_cast<int>(outline.size()),
                       bounds.Min().y - bodyHeight, bounds.Max().y - 2 * cellHeight, RC_NULL_AREA,
                       field);
}

bool IsSurface(const GroundBox& box) {
  return box.kind == GroundBox::Kind::Surface;
}

// Returns the box around all surfaces, or nothing if there are none.
std::optional<Bounds> FindSurfaceBounds(std::span<const GroundBox> boxes) {
  std::optional<Bounds> bounds;
  for (const GroundBox& box : boxes) {
    if (!IsSurface(box)) {
      continue;
    }
    if (!bounds) {
      bounds = box.GetBounds();
    }
    bounds->Enclose(box.GetBounds());
  }
  return bounds;
}

// Returns the walkable polygons of the tile, or nullptr if there are none.
std::unique_ptr<rcPolyMesh, Deleter> BuildPolygons(const glm::ivec2& tile,
                                                   std::span<const GroundBox> boxes,
                                                   const Bounds& surfaceBounds) {
  const glm::vec2 corner = glm::vec2(tile) * groundTileSize - borderCells * cellSize;
  constexpr int width = tileCells + 2 * borderCells;
  const glm::vec3 low(corner.x, surfaceBounds.Min().y - 1, corner.y);
  const glm::vec3 high(corner.x + width * cellSize, surfaceBounds.Max().y + bodyHeight + 1,
                       corner.y + width * cellSize);

  // Draw all surfaces into a grid of cells.
  rcContext context(false);
  const std::unique_ptr<rcHeightfield, Deleter> solid(rcAllocHeightfield());
  if (!rcCreateHeightfield(&context, *solid, width, width, &low.x, &high.x, cellSize, cellHeight)) {
    return nullptr;
  }
  for (const GroundBox& box : boxes) {
    if (IsSurface(box)) {
      AddSurface(context, box, *solid);
    }
  }

  // Find the free space above the surfaces, and take away the obstacles.
  constexpr int bodyCells = static_cast<int>(bodyHeight / cellHeight);
  const int climbCells = static_cast<int>(std::lround(groundClimb / cellHeight));
  rcFilterWalkableLowHeightSpans(&context, bodyCells, *solid);
  const std::unique_ptr<rcCompactHeightfield, Deleter> open(rcAllocCompactHeightfield());
  if (!rcBuildCompactHeightfield(&context, bodyCells, climbCells, *solid, *open)) {
    return nullptr;
  }
  for (const GroundBox& box : boxes) {
    if (!IsSurface(box)) {
      AddObstacle(context, box, *open);
    }
  }

  // Turn the remaining cells into polygons.
  constexpr int minRegionArea = 8;
  constexpr int maxMergedRegionArea = 400;
  constexpr float maxContourError = 1;
  constexpr int maxEdgeLength = 0;  // No limit.
  const std::unique_ptr<rcContourSet, Deleter> contours(rcAllocContourSet());
  std::unique_ptr<rcPolyMesh, Deleter> mesh(rcAllocPolyMesh());
  if (!rcErodeWalkableArea(&context, marginCells, *open) ||
      !rcBuildRegionsMonotone(&context, *open, borderCells, minRegionArea, maxMergedRegionArea) ||
      !rcBuildContours(&context, *open, maxContourError, maxEdgeLength, *contours) ||
      !rcBuildPolyMesh(&context, *contours, maxCornersPerPolygon, *mesh) || mesh->npolys == 0) {
    return nullptr;
  }
  return mesh;
}

}  // namespace

GroundTileData BuildGroundTile(const glm::ivec2& tile, std::span<const GroundBox> boxes) {
  const std::optional<Bounds> surfaceBounds = FindSurfaceBounds(boxes);
  if (!surfaceBounds) {
    return {};
  }
  const std::unique_ptr<rcPolyMesh, Deleter> mesh = BuildPolygons(tile, boxes, *surfaceBounds);
  if (mesh == nullptr) {
    return {};
  }
  // Searches compare these flags with an AreaMask.
  for (int polygon = 0; polygon < mesh->npolys; ++polygon) {
    mesh->areas[polygon] -= firstArea;
    mesh->flags[polygon] = static_cast<unsigned short>(1 << mesh->areas[polygon]);
  }

  dtNavMeshCreateParams parameters{};
  parameters.verts = mesh->verts;
  parameters.vertCount = mesh->nverts;
  parameters.polys = mesh->polys;
  parameters.polyAreas = mesh->areas;
  parameters.polyFlags = mesh->flags;
  parameters.polyCount = mesh->npolys;
  parameters.nvp = mesh->nvp;
  parameters.tileX = tile.x;
  parameters.tileY = tile.y;
  std::copy_n(mesh->bmin, 3, parameters.bmin);
  std::copy_n(mesh->bmax, 3, parameters.bmax);
  parameters.walkableHeight = bodyHeight;
  parameters.walkableRadius = groundMargin;
  parameters.walkableClimb = groundClimb;
  parameters.cs = cellSize;
  parameters.ch = cellHeight;
  parameters.buildBvTree = true;
  GroundTileData data;
  dtCreateNavMeshData(&parameters, &data.bytes, &data.size);
  return data;
}

}  // namespace engine
