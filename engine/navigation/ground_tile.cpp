#include "engine/navigation/ground_tile.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <memory>
#include <vector>

#include "engine/navigation/area_mask.h"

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

float Cross(const glm::vec3& origin, const glm::vec3& first, const glm::vec3& second) {
  return (first.x - origin.x) * (second.z - origin.z) -
         (first.z - origin.z) * (second.x - origin.x);
}

// The outline of the box as seen from above.
std::vector<glm::vec3> FindOutline(const GroundBox& box) {
  std::array<glm::vec3, 8> corners = box.GetCorners();
  std::sort(corners.begin(), corners.end(), [](const glm::vec3& one, const glm::vec3& other) {
    return one.x != other.x ? one.x < other.x : one.z < other.z;
  });
  std::vector<glm::vec3> outline;
  const auto add = [&outline](const glm::vec3& corner, std::size_t kept) {
    while (outline.size() >= kept + 2 &&
           Cross(outline[outline.size() - 2], outline.back(), corner) <= 0) {
      outline.pop_back();
    }
    outline.push_back(corner);
  };
  for (const glm::vec3& corner : corners) {
    add(corner, 0);
  }
  const std::size_t half = outline.size() - 1;
  for (auto corner = corners.rbegin() + 1; corner != corners.rend(); ++corner) {
    add(*corner, half);
  }
  outline.pop_back();
  return outline;
}

void AddSurface(rcContext& context, const GroundBox& box, rcHeightfield& field) {
  const std::array<glm::vec3, 8> corners = box.GetCorners();
  const glm::vec3 normal = glm::cross(corners[4] - corners[0], corners[1] - corners[0]);
  // Surfaces that are steeper than 45 degrees are not walkable.
  if (std::abs(normal.y) < glm::length(normal) * 0.7f) {
    return;
  }
  const std::array<glm::vec3, 6> triangles{corners[0], corners[1], corners[4],
                                           corners[1], corners[5], corners[4]};
  const std::array<unsigned char, 2> areas = {static_cast<unsigned char>(box.area + firstArea),
                                              static_cast<unsigned char>(box.area + firstArea)};
  constexpr int areaMergeThreshold = 1;
  rcRasterizeTriangles(&context, &triangles[0].x, areas.data(), 2, field, areaMergeThreshold);
}

void AddObstacle(rcContext& context, const GroundBox& box, rcCompactHeightfield& field) {
  const std::vector<glm::vec3> outline = FindOutline(box);
  if (outline.size() < 3) {
    return;
  }
  const Bounds bounds = box.GetBounds();
  // Also block the ground just below the box, because agents can't walk under a low box. Leave the
  // top of the box free, because agents can stand on it.
  rcMarkConvexPolyArea(&context, &outline[0].x, static_cast<int>(outline.size()),
                       bounds.Min().y - bodyHeight, bounds.Max().y - 2 * cellHeight, RC_NULL_AREA,
                       field);
}

}  // namespace

GroundTileData BuildGroundTile(const glm::ivec2& tile, std::span<const GroundBox> boxes) {
  GroundTileData data;
  const auto isSurface = [](const GroundBox& box) { return box.kind == GroundBox::Kind::Surface; };
  const auto firstSurface = std::find_if(boxes.begin(), boxes.end(), isSurface);
  if (firstSurface == boxes.end()) {
    return data;
  }
  Bounds bounds = firstSurface->GetBounds();
  for (const GroundBox& box : boxes) {
    if (isSurface(box)) {
      bounds.Enclose(box.GetBounds());
    }
  }
  const glm::vec2 corner = glm::vec2(tile) * groundTileSize - borderCells * cellSize;
  constexpr int width = tileCells + 2 * borderCells;
  const glm::vec3 low(corner.x, bounds.Min().y - 1, corner.y);
  const glm::vec3 high(corner.x + width * cellSize, bounds.Max().y + bodyHeight + 1,
                       corner.y + width * cellSize);

  rcContext context(false);
  const std::unique_ptr<rcHeightfield, Deleter> solid(rcAllocHeightfield());
  if (!rcCreateHeightfield(&context, *solid, width, width, &low.x, &high.x, cellSize, cellHeight)) {
    return data;
  }
  for (const GroundBox& box : boxes) {
    if (isSurface(box)) {
      AddSurface(context, box, *solid);
    }
  }
  constexpr int bodyCells = static_cast<int>(bodyHeight / cellHeight);
  const int climbCells = static_cast<int>(std::lround(groundClimb / cellHeight));
  rcFilterWalkableLowHeightSpans(&context, bodyCells, *solid);

  const std::unique_ptr<rcCompactHeightfield, Deleter> open(rcAllocCompactHeightfield());
  if (!rcBuildCompactHeightfield(&context, bodyCells, climbCells, *solid, *open)) {
    return data;
  }
  for (const GroundBox& box : boxes) {
    if (!isSurface(box)) {
      AddObstacle(context, box, *open);
    }
  }
  constexpr int minRegionArea = 8;
  constexpr int maxMergedRegionArea = 400;
  const std::unique_ptr<rcContourSet, Deleter> contours(rcAllocContourSet());
  const std::unique_ptr<rcPolyMesh, Deleter> mesh(rcAllocPolyMesh());
  if (!rcErodeWalkableArea(&context, marginCells, *open) ||
      !rcBuildRegionsMonotone(&context, *open, borderCells, minRegionArea, maxMergedRegionArea) ||
      !rcBuildContours(&context, *open, 1, 0, *contours) ||
      !rcBuildPolyMesh(&context, *contours, maxCornersPerPolygon, *mesh) || mesh->npolys == 0) {
    return data;
  }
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
  dtCreateNavMeshData(&parameters, &data.bytes, &data.size);
  return data;
}

}  // namespace engine
