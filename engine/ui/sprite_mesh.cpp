#include "engine/ui/sprite_mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/common.hpp>
#include <glm/exponential.hpp>

#include "engine/ui/fill_origins.h"

namespace engine {

namespace {

// In the order lower left, upper left, upper right, lower right.
using Corners = std::array<glm::vec2, 4>;

struct SpriteQuad {
  Corners positions;
  Corners uvs;
};

// Tiled sprites have no more quads than this, so that their meshes have at most 65000 vertices.
constexpr double maxTiledQuads = 65000 / 4;
constexpr float minFill = 0.001f;

Corners GetCorners(const glm::vec4& area) {
  return {glm::vec2(area.x, area.y), {area.x, area.w}, {area.z, area.w}, {area.z, area.y}};
}

glm::vec2 Min(const glm::vec4& area) {
  return {area.x, area.y};
}
glm::vec2 Max(const glm::vec4& area) {
  return {area.z, area.w};
}

void AddSpriteQuad(const SpriteQuad& quad, const ByteColour& colour, UiMesh& mesh) {
  const std::uint32_t start = static_cast<std::uint32_t>(mesh.vertices.size());
  for (std::size_t index = 0; index < quad.positions.size(); ++index) {
    mesh.AddVertex(glm::vec3(quad.positions[index], 0), colour, quad.uvs[index]);
  }
  mesh.AddTriangle(start, start + 1, start + 2);
  mesh.AddTriangle(start + 2, start + 3, start);
}

// Returns the rectangle in which the sprite's texture is drawn: minimum x and y, maximum x and y.
// Leaves out transparent margins, which are not in the texture. `preserveAspect` replaces the
// member of `settings`, because sliced sprites ignore that.
glm::vec4 GetDrawingDimensions(const Sprite& sprite, const SpriteMeshSettings& settings,
                               bool preserveAspect) {
  Rectangle area = settings.rectangle;
  const glm::vec2 size = sprite.GetSize();
  if (preserveAspect && size.x > 0 && size.y > 0) {
    // Shrink one side to get the sprite's proportions. The pivot decides where the area lies within
    // the original rectangle.
    const float ratio = size.x / size.y;
    if (ratio > area.width / area.height) {
      const float height = area.width / ratio;
      area.y += (area.height - height) * settings.pivot.y;
      area.height = height;
    } else {
      const float width = area.height * ratio;
      area.x += (area.width - width) * settings.pivot.x;
      area.width = width;
    }
  }
  const glm::vec4& margins = sprite.GetMargins();
  // Use at least one pixel, to avoid a division by 0.
  const glm::vec2 pixels(std::max(1.0f, std::nearbyint(size.x)),
                         std::max(1.0f, std::nearbyint(size.y)));
  const glm::vec2 min = area.Min() + area.Size() * Min(margins) / pixels;
  const glm::vec2 max = area.Min() + area.Size() * (pixels - Max(margins)) / pixels;
  return {min, max};
}

void BuildSimple(const Sprite& sprite, const SpriteMeshSettings& settings, bool preserveAspect,
                 const glm::vec4& uv, UiMesh& mesh) {
  const glm::vec4 edges = GetDrawingDimensions(sprite, settings, preserveAspect);
  mesh.AddQuad(Min(edges), Max(edges), settings.colour, Min(uv), Max(uv));
}

// Draws the sprite in 3 by 3 parts, so that its corners keep their size in a larger rectangle.
void BuildSliced(const Sprite& sprite, const SpriteMeshSettings& settings, UiMesh& mesh) {
  const Rectangle& area = settings.rectangle;
  const glm::vec4 border =
      AdjustBorders(sprite.GetBorder() / settings.pixelsPerUnit, area, settings.elementSize);
  const glm::vec4 margin = sprite.GetMargins() / settings.pixelsPerUnit;
  const glm::vec2 corner = area.Min();
  // Column i lies between edges[i].x and edges[i + 1].x, and row i between the same values of y.
  const std::array<glm::vec2, 4> edges = {corner + Min(margin), corner + Min(border),
                                          corner + area.Size() - Max(border),
                                          corner + area.Size() - Max(margin)};

  const glm::vec4 outer = sprite.GetOuterUv();
  const glm::vec4 inner = sprite.GetInnerUv();
  const std::array<glm::vec2, 4> uvs = {Min(outer), Min(inner), Max(inner), Max(outer)};
  for (std::size_t column = 0; column < 3; ++column) {
    for (std::size_t row = 0; row < 3; ++row) {
      const bool isCentre = column == 1 && row == 1;
      if (isCentre && !settings.fillCentre) {
        continue;
      }
      mesh.AddQuad({edges[column].x, edges[row].y}, {edges[column + 1].x, edges[row + 1].y},
                   settings.colour, {uvs[column].x, uvs[row].y},
                   {uvs[column + 1].x, uvs[row + 1].y});
    }
  }
}

// The grid of tiles between the sprite's borders.
struct TileGrid {
  // These are doubles because a long thin image can need more tiles than an integer can hold.
  double columns = 0;
  double rows = 0;
  glm::vec2 tileSize{0};
  TileCount count = TileCount::Exact;
};

// Replaces the grid's tiles with fewer, larger ones, so that the sprite has at most maxTiledQuads.
// `borderTiles` is the number of tiles that the borders add to each row and column.
void ReduceTiles(TileGrid& grid, const glm::vec2& gridSize, bool fillCentre, double borderTiles) {
  double columns = 0;
  double rows = 0;
  // Known flaw: in both cases, a wide grid gets more rows than columns, which distorts its tiles.
  if (fillCentre) {
    const double ratio = (grid.columns + borderTiles) / (grid.rows + borderTiles);
    const double allColumns = std::sqrt(maxTiledQuads / ratio);
    columns = allColumns - borderTiles;
    rows = allColumns * ratio - borderTiles;
  } else {
    const double ratio = grid.columns / grid.rows;
    columns = (maxTiledQuads - 4) / (2 * (1 + ratio));
    rows = columns * ratio;
  }
  // Use at least one column and one row, even for a long thin image. Then limit the larger number,
  // because the sprite may have too many quads again.
  grid.columns = std::max(1.0, std::floor(columns));
  grid.rows = std::max(1.0, std::floor(rows));
  double& smaller = grid.columns < grid.rows ? grid.columns : grid.rows;
  double& larger = grid.columns < grid.rows ? grid.rows : grid.columns;
  const double limit = fillCentre
                           ? std::floor(maxTiledQuads / (smaller + borderTiles) - borderTiles)
                           : maxTiledQuads / 2 - 2 - smaller;
  larger = std::min(larger, limit);
  grid.tileSize = gridSize / glm::vec2(grid.columns, grid.rows);
  grid.count = TileCount::Reduced;
}

TileGrid DivideIntoTiles(const glm::vec2& gridSize, const glm::vec2& tileSize, bool fillCentre,
                         bool hasBorder) {
  TileGrid grid;
  grid.tileSize = tileSize;
  if (!fillCentre && !hasBorder) {
    // Nothing is drawn, so there are no tiles.
    return grid;
  }
  grid.columns = std::max(0.0, std::ceil(double{gridSize.x} / tileSize.x));
  grid.rows = std::max(0.0, std::ceil(double{gridSize.y} / tileSize.y));
  const double borderTiles = hasBorder ? 2 : 0;
  // Without its centre, the sprite consists of two tiles for each column and row, and 4 corners.
  const double quads = fillCentre ? (grid.columns + borderTiles) * (grid.rows + borderTiles)
                                  : 2 * (grid.columns + grid.rows) + 4;
  if (quads <= maxTiledQuads) {
    return grid;
  }
  ReduceTiles(grid, gridSize, fillCentre, borderTiles);
  return grid;
}

// The position of one tile along one axis.
struct TileSpan {
  float from;
  float to;
  float uvTo;
};

// The columns or the rows of a TileGrid.
struct TileAxis {
  int count;
  float tileSize;
  float min;
  float max;
  float uvMin;
  float uvMax;

  // Cuts off the last tile at the end of the grid.
  TileSpan GetTile(int index) const {
    const float from = min + static_cast<float>(index) * tileSize;
    const float to = min + static_cast<float>(index + 1) * tileSize;
    if (to > max) {
      return {from, max, uvMin + (uvMax - uvMin) * (max - from) / (to - from)};
    }
    return {from, to, uvMax};
  }
};

// Adds a quad at a position relative to the lower left corner of the sprite's rectangle.
void AddTile(const SpriteMeshSettings& settings, const glm::vec2& from, const glm::vec2& to,
             const glm::vec2& uvFrom, const glm::vec2& uvTo, UiMesh& mesh) {
  const glm::vec2 corner = settings.rectangle.Min();
  mesh.AddQuad(corner + from, corner + to, settings.colour, uvFrom, uvTo);
}

// Adds the four edges around the grid, which are tiled in the same way, and the four corners.
void AddTiledBorder(const SpriteMeshSettings& settings, const TileAxis& columns,
                    const TileAxis& rows, const glm::vec4& outer, UiMesh& mesh) {
  const auto add = [&](const glm::vec2& from, const glm::vec2& to, const glm::vec2& uvFrom,
                       const glm::vec2& uvTo) { AddTile(settings, from, to, uvFrom, uvTo, mesh); };
  const glm::vec2 size = settings.rectangle.Size();
  const glm::vec2 min(columns.min, rows.min);
  const glm::vec2 max(columns.max, rows.max);
  const glm::vec4 inner(columns.uvMin, rows.uvMin, columns.uvMax, rows.uvMax);
  for (int row = 0; row < rows.count; ++row) {
    const TileSpan y = rows.GetTile(row);
    add({0, y.from}, {min.x, y.to}, {outer.x, inner.y}, {inner.x, y.uvTo});
    add({max.x, y.from}, {size.x, y.to}, {inner.z, inner.y}, {outer.z, y.uvTo});
  }
  for (int column = 0; column < columns.count; ++column) {
    const TileSpan x = columns.GetTile(column);
    add({x.from, 0}, {x.to, min.y}, {inner.x, outer.y}, {x.uvTo, inner.y});
    add({x.from, max.y}, {x.to, size.y}, {inner.x, inner.w}, {x.uvTo, outer.w});
  }
  add({0, 0}, min, Min(outer), Min(inner));
  add({max.x, 0}, {size.x, min.y}, {inner.z, outer.y}, {outer.z, inner.y});
  add({0, max.y}, {min.x, size.y}, {outer.x, inner.w}, {inner.x, outer.w});
  add(max, size, Max(inner), Max(outer));
}

TileCount BuildTiled(const Sprite& sprite, const SpriteMeshSettings& settings, UiMesh& mesh) {
  const bool hasBorder = sprite.GetBorder() != glm::vec4(0);
  const glm::vec4 border = AdjustBorders(sprite.GetBorder() / settings.pixelsPerUnit,
                                         settings.rectangle, settings.elementSize);
  const glm::vec4 inner = sprite.GetInnerUv();
  const glm::vec2 min = Min(border);
  const glm::vec2 max = settings.rectangle.Size() - Max(border);
  glm::vec2 tileSize = (sprite.GetSize() - sprite.GetMinimumSize()) / settings.pixelsPerUnit;
  // If the borders take up the whole sprite, stretch what is between them over the whole length.
  tileSize.x = tileSize.x <= 0 ? max.x - min.x : tileSize.x;
  tileSize.y = tileSize.y <= 0 ? max.y - min.y : tileSize.y;
  if (tileSize.x <= 0 || tileSize.y <= 0) {
    return TileCount::Exact;
  }

  const bool textureRepeats = !hasBorder && !sprite.IsPacked() && sprite.GetTexture() &&
                              sprite.GetTexture()->wrap == TextureWrap::Repeat;
  if (textureRepeats) {
    // A single quad is enough, because the texture repeats outside of 0..1.
    if (settings.fillCentre) {
      const glm::vec2 count = (max - min) / tileSize;
      AddTile(settings, min, max, Min(inner) * count, Max(inner) * count, mesh);
    }
    return TileCount::Exact;
  }

  const TileGrid grid = DivideIntoTiles(max - min, tileSize, settings.fillCentre, hasBorder);
  const TileAxis columns{.count = static_cast<int>(grid.columns),
                         .tileSize = grid.tileSize.x,
                         .min = min.x,
                         .max = max.x,
                         .uvMin = inner.x,
                         .uvMax = inner.z};
  const TileAxis rows{.count = static_cast<int>(grid.rows),
                      .tileSize = grid.tileSize.y,
                      .min = min.y,
                      .max = max.y,
                      .uvMin = inner.y,
                      .uvMax = inner.w};
  if (settings.fillCentre) {
    for (int row = 0; row < rows.count; ++row) {
      const TileSpan y = rows.GetTile(row);
      for (int column = 0; column < columns.count; ++column) {
        const TileSpan x = columns.GetTile(column);
        AddTile(settings, {x.from, y.from}, {x.to, y.to}, Min(inner), {x.uvTo, y.uvTo}, mesh);
      }
    }
  }
  if (hasBorder) {
    AddTiledBorder(settings, columns, rows, sprite.GetOuterUv(), mesh);
  }
  return grid.count;
}

// Cuts a rectangle along a line from one of its corners. Keeps either the part next to the corner's
// vertical side or the part next to its horizontal side. `angle` is the angle between the line and
// the horizontal side.
void CutCorners(Corners& points, float angle, bool keepsVerticalSide, std::size_t corner) {
  const std::size_t next = (corner + 1) % 4;
  const std::size_t previous = (corner + 3) % 4;
  const bool isNextAboveOrBelow = corner % 2 == 0;
  glm::vec2& endOfVerticalSide = points[isNextAboveOrBelow ? next : previous];
  glm::vec2& endOfHorizontalSide = points[isNextAboveOrBelow ? previous : next];
  glm::vec2& opposite = points[(corner + 2) % 4];

  // The line ends where it meets one of the two sides that don't touch the corner.
  const glm::vec2 direction(std::cos(angle), std::sin(angle));
  const glm::vec2 end =
      glm::mix(points[corner], opposite, direction / std::max(direction.x, direction.y));
  if (keepsVerticalSide) {
    endOfHorizontalSide = end;
    opposite.x = end.x;
  } else {
    endOfVerticalSide = end;
    opposite.y = end.y;
  }
}

// Cuts a quad for a radial fill. A line turns around the given corner like the hand of a clock, and
// the part that it has passed is kept. Returns false if nothing is left.
bool CutRadially(SpriteQuad& quad, float fill, bool clockwise, std::size_t corner) {
  if (fill < minFill) {
    return false;
  }
  // Clockwise around the lower left corner (0), the line turns from the vertical to the horizontal
  // side. At each next corner, the two sides change places.
  const bool startsAtVerticalSide = clockwise == (corner % 2 == 0);
  // Keep a full quad as it is, because the cosine of the right angle below is not exactly 0. This
  // is not necessary for the other direction, which ends at the angle 0.
  if (!startsAtVerticalSide && fill > 0.999f) {
    return true;
  }
  constexpr float quarterTurn = 1.5707964f;
  const float angle = (startsAtVerticalSide ? 1 - fill : fill) * quarterTurn;
  CutCorners(quad.positions, angle, startsAtVerticalSide, corner);
  CutCorners(quad.uvs, angle, startsAtVerticalSide, corner);
  return true;
}

// A part of a quad, in fractions of its width and height.
struct QuadPart {
  glm::vec2 from;
  glm::vec2 to;
};

Corners GetPart(const Corners& whole, const QuadPart& part) {
  return GetCorners(
      {glm::mix(whole[0], whole[2], part.from), glm::mix(whole[0], whole[2], part.to)});
}

SpriteQuad GetPart(const SpriteQuad& whole, const QuadPart& part) {
  return {GetPart(whole.positions, part), GetPart(whole.uvs, part)};
}

// Returns how much of a part is filled, from 0 to 1. The parts are filled one after the other.
// `clockwiseIndex` is the part's place in this order if the fill is clockwise.
float GetPartFill(const SpriteMeshSettings& settings, int partCount, int clockwiseIndex) {
  const int index = settings.fillClockwise ? clockwiseIndex : partCount - 1 - clockwiseIndex;
  const float filledParts = settings.fillAmount * static_cast<float>(partCount);
  return std::clamp(filledParts - static_cast<float>(index), 0.0f, 1.0f);
}

// Adds the filled part of a quad. The line that limits the fill turns around the given corner.
void AddRadialPart(SpriteQuad part, const SpriteMeshSettings& settings, float fill, int corner,
                   UiMesh& mesh) {
  if (CutRadially(part, fill, settings.fillClockwise, static_cast<std::size_t>(corner))) {
    AddSpriteQuad(part, settings.colour, mesh);
  }
}

// The line turns around the middle of the side where the fill starts.
void BuildHalfTurnFill(const SpriteQuad& whole, const SpriteMeshSettings& settings, int origin,
                       UiMesh& mesh) {
  constexpr QuadPart left{{0, 0}, {0.5f, 1}};
  constexpr QuadPart right{{0.5f, 0}, {1, 1}};
  constexpr QuadPart lower{{0, 0}, {1, 0.5f}};
  constexpr QuadPart upper{{0, 0.5f}, {1, 1}};
  // For each origin, the halves in clockwise order.
  constexpr QuadPart halves[4][2] = {{left, right}, {upper, lower}, {right, left}, {lower, upper}};
  for (int half = 0; half < 2; ++half) {
    // The middle of the side is a corner of both halves. At the bottom, it is the lower right
    // corner (3) of the left half. Each next half or origin moves it clockwise by one corner.
    const int corner = (half + origin + 3) % 4;
    const float fill = GetPartFill(settings, 2, half);
    AddRadialPart(GetPart(whole, halves[origin][half]), settings, fill, corner, mesh);
  }
}

// The line turns around the centre.
void BuildFullTurnFill(const SpriteQuad& whole, const SpriteMeshSettings& settings, int origin,
                       UiMesh& mesh) {
  // In clockwise order, beginning at the lower left.
  constexpr QuadPart quarters[4] = {{{0, 0}, {0.5f, 0.5f}},
                                    {{0, 0.5f}, {0.5f, 1}},
                                    {{0.5f, 0.5f}, {1, 1}},
                                    {{0.5f, 0}, {1, 0.5f}}};
  for (int quarter = 0; quarter < 4; ++quarter) {
    // The centre is the corner opposite to the quarter's outer corner.
    const int corner = (quarter + 2) % 4;
    // The origins are numbered counterclockwise, from the bottom. So each next origin makes the
    // fill start one quarter earlier.
    const float fill = GetPartFill(settings, 4, (quarter + origin) % 4);
    AddRadialPart(GetPart(whole, quarters[quarter]), settings, fill, corner, mesh);
  }
}

void BuildRadialFill(const SpriteQuad& whole, const SpriteMeshSettings& settings, int origin,
                     UiMesh& mesh) {
  if (settings.fillAmount >= 1) {
    AddSpriteQuad(whole, settings.colour, mesh);
  } else if (settings.fillMethod == FillMethod::Radial90) {
    AddRadialPart(whole, settings, settings.fillAmount, origin, mesh);
  } else if (settings.fillMethod == FillMethod::Radial180) {
    BuildHalfTurnFill(whole, settings, origin, mesh);
  } else {
    BuildFullTurnFill(whole, settings, origin, mesh);
  }
}

// Shortens the area along one axis: 0 for x, 1 for y.
void CutStraight(glm::vec4& area, int axis, bool startsAtMax, float fill) {
  float& min = area[axis];
  float& max = area[axis + 2];
  if (startsAtMax) {
    min = max - (max - min) * fill;
  } else {
    max = min + (max - min) * fill;
  }
}

void BuildFilled(const Sprite& sprite, const SpriteMeshSettings& settings, UiMesh& mesh) {
  if (settings.fillAmount < minFill) {
    return;
  }
  glm::vec4 edges = GetDrawingDimensions(sprite, settings, settings.preserveAspect);
  glm::vec4 uv = sprite.GetOuterUv();
  // Data files may contain an invalid origin.
  const int origin = settings.fillOrigin >= 0 && settings.fillOrigin < 4 ? settings.fillOrigin : 0;
  const bool isHorizontal = settings.fillMethod == FillMethod::Horizontal;
  if (!isHorizontal && settings.fillMethod != FillMethod::Vertical) {
    BuildRadialFill({GetCorners(edges), GetCorners(uv)}, settings, origin, mesh);
    return;
  }
  const bool startsAtMax = isHorizontal ? OriginHorizontal(origin) == OriginHorizontal::Right
                                        : OriginVertical(origin) == OriginVertical::Top;
  const int axis = isHorizontal ? 0 : 1;
  CutStraight(edges, axis, startsAtMax, settings.fillAmount);
  CutStraight(uv, axis, startsAtMax, settings.fillAmount);
  mesh.AddQuad(Min(edges), Max(edges), settings.colour, Min(uv), Max(uv));
}

}  // namespace

glm::vec4 AdjustBorders(glm::vec4 border, const Rectangle& rectangle,
                        const glm::vec2& elementSize) {
  const glm::vec2 size = rectangle.Size();
  for (int axis = 0; axis < 2; ++axis) {
    float& low = border[axis];
    float& high = border[axis + 2];
    if (elementSize[axis] != 0) {
      // The rectangle may be rounded to whole pixels. Scale the borders in the same way.
      const float scale = size[axis] / elementSize[axis];
      low *= scale;
      high *= scale;
    }
    const float sum = low + high;
    if (sum != 0 && size[axis] < sum) {
      const float fit = size[axis] / sum;
      low *= fit;
      high *= fit;
    }
  }
  return border;
}

TileCount BuildSpriteMesh(const Sprite& sprite, const SpriteMeshSettings& settings,
                          const glm::vec4& simpleUv, UiMesh& mesh) {
  switch (settings.type) {
    case ImageType::Simple:
      BuildSimple(sprite, settings, settings.preserveAspect, simpleUv, mesh);
      break;
    case ImageType::Sliced:
      if (sprite.GetBorder() == glm::vec4(0)) {
        constexpr bool preserveAspect = false;
        BuildSimple(sprite, settings, preserveAspect, simpleUv, mesh);
      } else {
        BuildSliced(sprite, settings, mesh);
      }
      break;
    case ImageType::Tiled:
      return BuildTiled(sprite, settings, mesh);
    case ImageType::Filled:
      BuildFilled(sprite, settings, mesh);
      break;
  }
  return TileCount::Exact;
}

}  // namespace engine
