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

constexpr double maxVertices = 65000;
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

void AddCorners(const Corners& corners, const Corners& uvs, const ByteColour& colour,
                UiMesh& mesh) {
  const std::uint32_t start = static_cast<std::uint32_t>(mesh.vertices.size());
  for (std::size_t index = 0; index < corners.size(); ++index) {
    mesh.AddVertex(glm::vec3(corners[index], 0), colour, uvs[index]);
  }
  mesh.AddTriangle(start, start + 1, start + 2);
  mesh.AddTriangle(start + 2, start + 3, start);
}

// Returns the rectangle in which the sprite's texture is drawn: minimum x and y, maximum x and y.
// Leaves out transparent margins, which are not in the texture.
glm::vec4 GetDrawingDimensions(const Sprite& sprite, const SpriteMeshSettings& settings,
                               bool preserveAspect) {
  const glm::vec4& margins = sprite.GetMargins();
  const glm::vec2 size = sprite.GetSize();
  Rectangle area = settings.rectangle;
  const glm::vec2 whole(std::max(1.0f, std::nearbyint(size.x)),
                        std::max(1.0f, std::nearbyint(size.y)));
  if (preserveAspect && size.x > 0 && size.y > 0) {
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
  return {area.x + area.width * margins.x / whole.x, area.y + area.height * margins.y / whole.y,
          area.x + area.width * (whole.x - margins.z) / whole.x,
          area.y + area.height * (whole.y - margins.w) / whole.y};
}

void BuildSimple(const Sprite& sprite, const SpriteMeshSettings& settings, bool preserveAspect,
                 const glm::vec4& uv, UiMesh& mesh) {
  const glm::vec4 edges = GetDrawingDimensions(sprite, settings, preserveAspect);
  mesh.AddQuad(Min(edges), Max(edges), settings.colour, Min(uv), Max(uv));
}

void BuildSliced(const Sprite& sprite, const SpriteMeshSettings& settings, UiMesh& mesh) {
  const Rectangle& area = settings.rectangle;
  const glm::vec4 border =
      AdjustBorders(sprite.GetBorder() / settings.pixelsPerUnit, area, settings.elementSize);
  const glm::vec4 margin = sprite.GetMargins() / settings.pixelsPerUnit;
  const glm::vec4 outer = sprite.GetOuterUv();
  const glm::vec4 inner = sprite.GetInnerUv();
  const glm::vec2 corner = area.Min();
  const std::array<glm::vec2, 4> points = {corner + Min(margin), corner + Min(border),
                                           corner + area.Size() - Max(border),
                                           corner + area.Size() - Max(margin)};
  // If the sprite's middle doesn't fit between the borders, crop it instead of squeezing it.
  // Squeezed textures are drawn from a smaller mipmap and look blurred.
  const glm::vec2 middle = (sprite.GetSize() - sprite.GetMinimumSize()) / settings.pixelsPerUnit;
  const glm::vec2 shown = glm::clamp((points[2] - points[1]) / glm::max(middle, glm::vec2(1e-3f)),
                                     glm::vec2(0), glm::vec2(1));
  const glm::vec2 cut = (Max(inner) - Min(inner)) * (1.0f - shown) / 2.0f;
  const std::array<glm::vec2, 3> uvFrom = {Min(outer), Min(inner) + cut, Max(inner)};
  const std::array<glm::vec2, 3> uvTo = {Min(inner), Max(inner) - cut, Max(outer)};
  for (std::size_t x = 0; x < 3; ++x) {
    for (std::size_t y = 0; y < 3; ++y) {
      if (x == 1 && y == 1 && !settings.fillCentre) {
        continue;
      }
      mesh.AddQuad({points[x].x, points[y].y}, {points[x + 1].x, points[y + 1].y}, settings.colour,
                   {uvFrom[x].x, uvFrom[y].y}, {uvTo[x].x, uvTo[y].y});
    }
  }
}

struct Tiles {
  // These are doubles because a long thin image can need more tiles than an integer can hold.
  double columns = 0;
  double rows = 0;
  glm::vec2 size{0};
  TileCount count = TileCount::Exact;
};

Tiles CountTiles(const SpriteMeshSettings& settings, bool hasBorder, const glm::vec2& span,
                 const glm::vec2& tileSize) {
  Tiles tiles;
  tiles.size = tileSize;
  if (!settings.fillCentre && !hasBorder) {
    return tiles;
  }
  tiles.columns = std::max(0.0, std::ceil(double{span.x} / tileSize.x));
  tiles.rows = std::max(0.0, std::ceil(double{span.y} / tileSize.y));
  const double frame = hasBorder ? 2 : 0;
  const double vertices = settings.fillCentre ? (tiles.columns + frame) * (tiles.rows + frame) * 4
                                              : (tiles.columns + tiles.rows + 2) * 2 * 4;
  if (vertices <= maxVertices) {
    return tiles;
  }
  double columns = 0;
  double rows = 0;
  if (settings.fillCentre) {
    const double ratio = (tiles.columns + frame) / (tiles.rows + frame);
    columns = std::sqrt(maxVertices / 4 / ratio);
    rows = columns * ratio;
    columns -= frame;
    rows -= frame;
  } else {
    const double ratio = tiles.columns / tiles.rows;
    columns = (maxVertices / 4 - 4) / (2 * (1 + ratio));
    rows = columns * ratio;
  }
  // Use at least one column and one row, even for a long thin image. Then limit the larger number,
  // so that the mesh has no more than maxVertices.
  tiles.columns = std::max(1.0, std::floor(columns));
  tiles.rows = std::max(1.0, std::floor(rows));
  double& smallerCount = tiles.columns < tiles.rows ? tiles.columns : tiles.rows;
  double& largerCount = tiles.columns < tiles.rows ? tiles.rows : tiles.columns;
  largerCount =
      std::min(largerCount, settings.fillCentre
                                ? std::floor(maxVertices / 4 / (smallerCount + frame) - frame)
                                : maxVertices / 8 - 2 - smallerCount);
  tiles.size = span / glm::vec2(tiles.columns, tiles.rows);
  tiles.count = TileCount::Reduced;
  return tiles;
}

// One tile along one axis. The last tile is cut off at the end of the area.
struct TileSpan {
  float from;
  float to;
  float uvTo;
};

TileSpan GetTileSpan(int index, float tileSize, float min, float max, float uvMin, float uvMax) {
  const float from = min + static_cast<float>(index) * tileSize;
  const float to = min + static_cast<float>(index + 1) * tileSize;
  return to > max ? TileSpan{from, max, uvMin + (uvMax - uvMin) * (max - from) / (to - from)}
                  : TileSpan{from, to, uvMax};
}

TileCount BuildTiled(const Sprite& sprite, const SpriteMeshSettings& settings, UiMesh& mesh) {
  const Rectangle& area = settings.rectangle;
  const glm::vec4& pixelBorder = sprite.GetBorder();
  const bool hasBorder = pixelBorder != glm::vec4(0);
  const glm::vec4 border =
      AdjustBorders(pixelBorder / settings.pixelsPerUnit, area, settings.elementSize);
  const glm::vec4 outer = sprite.GetOuterUv();
  const glm::vec4 inner = sprite.GetInnerUv();
  const glm::vec2 min = Min(border);
  const glm::vec2 max = area.Size() - Max(border);
  glm::vec2 tileSize = (sprite.GetSize() - sprite.GetMinimumSize()) / settings.pixelsPerUnit;
  tileSize.x = tileSize.x <= 0 ? max.x - min.x : tileSize.x;
  tileSize.y = tileSize.y <= 0 ? max.y - min.y : tileSize.y;
  if (tileSize.x <= 0 || tileSize.y <= 0) {
    return TileCount::Exact;
  }
  const auto add = [&](const glm::vec2& from, const glm::vec2& to, const glm::vec2& uvFrom,
                       const glm::vec2& uvTo) {
    mesh.AddQuad(area.Min() + from, area.Min() + to, settings.colour, uvFrom, uvTo);
  };

  const bool textureRepeats = !hasBorder && !sprite.IsPacked() && sprite.GetTexture() &&
                              sprite.GetTexture()->wrap == TextureWrap::Repeat;
  if (textureRepeats) {
    if (settings.fillCentre) {
      const glm::vec2 count = (max - min) / tileSize;
      add(min, max, Min(inner) * count, Max(inner) * count);
    }
    return TileCount::Exact;
  }

  const Tiles tiles = CountTiles(settings, hasBorder, max - min, tileSize);
  const int columns = static_cast<int>(tiles.columns);
  const int rows = static_cast<int>(tiles.rows);
  const auto getColumn = [&](int index) {
    return GetTileSpan(index, tiles.size.x, min.x, max.x, inner.x, inner.z);
  };
  const auto getRow = [&](int index) {
    return GetTileSpan(index, tiles.size.y, min.y, max.y, inner.y, inner.w);
  };
  if (settings.fillCentre) {
    for (int row = 0; row < rows; ++row) {
      const TileSpan y = getRow(row);
      for (int column = 0; column < columns; ++column) {
        const TileSpan x = getColumn(column);
        add({x.from, y.from}, {x.to, y.to}, Min(inner), {x.uvTo, y.uvTo});
      }
    }
  }
  if (!hasBorder) {
    return tiles.count;
  }
  const glm::vec2 size = area.Size();
  for (int row = 0; row < rows; ++row) {
    const TileSpan y = getRow(row);
    add({0, y.from}, {min.x, y.to}, {outer.x, inner.y}, {inner.x, y.uvTo});
    add({max.x, y.from}, {size.x, y.to}, {inner.z, inner.y}, {outer.z, y.uvTo});
  }
  for (int column = 0; column < columns; ++column) {
    const TileSpan x = getColumn(column);
    add({x.from, 0}, {x.to, min.y}, {inner.x, outer.y}, {x.uvTo, inner.y});
    add({x.from, max.y}, {x.to, size.y}, {inner.x, inner.w}, {x.uvTo, outer.w});
  }
  add({0, 0}, min, Min(outer), Min(inner));
  add({max.x, 0}, {size.x, min.y}, {inner.z, outer.y}, {outer.z, inner.y});
  add({0, max.y}, {min.x, size.y}, {outer.x, inner.w}, {inner.x, outer.w});
  add(max, size, Max(inner), Max(outer));
  return tiles.count;
}

void CutCorners(Corners& points, float cosine, float sine, bool invert, std::size_t corner) {
  glm::vec2& at0 = points[corner];
  glm::vec2& at1 = points[(corner + 1) % 4];
  glm::vec2& at2 = points[(corner + 2) % 4];
  glm::vec2& at3 = points[(corner + 3) % 4];
  if (corner % 2 == 1) {
    if (sine > cosine) {
      cosine /= sine;
      sine = 1;
      if (invert) {
        at1.x = at2.x = glm::mix(at0.x, at2.x, cosine);
      }
    } else if (cosine > sine) {
      sine /= cosine;
      cosine = 1;
      if (!invert) {
        at2.y = at3.y = glm::mix(at0.y, at2.y, sine);
      }
    } else {
      cosine = sine = 1;
    }
    if (invert) {
      at1.y = glm::mix(at0.y, at2.y, sine);
    } else {
      at3.x = glm::mix(at0.x, at2.x, cosine);
    }
  } else {
    if (cosine > sine) {
      sine /= cosine;
      cosine = 1;
      if (!invert) {
        at1.y = at2.y = glm::mix(at0.y, at2.y, sine);
      }
    } else if (sine > cosine) {
      cosine /= sine;
      sine = 1;
      if (invert) {
        at2.x = at3.x = glm::mix(at0.x, at2.x, cosine);
      }
    } else {
      cosine = sine = 1;
    }
    if (invert) {
      at3.y = glm::mix(at0.y, at2.y, sine);
    } else {
      at1.x = glm::mix(at0.x, at2.x, cosine);
    }
  }
}

// Cuts a quad for a radial fill. A line turns around the given corner like the hand of a clock, and
// the part that it has passed is kept. Returns false if nothing is left.
bool CutRadially(Corners& corners, Corners& uvs, float fill, bool invert, int corner) {
  if (fill < minFill) {
    return false;
  }
  invert = invert != (corner % 2 == 1);
  if (!invert && fill > 0.999f) {
    return true;
  }
  constexpr float quarterTurn = 1.5707964f;
  const float part = std::clamp(fill, 0.0f, 1.0f);
  const float angle = (invert ? 1 - part : part) * quarterTurn;
  for (Corners* const points : {&corners, &uvs}) {
    CutCorners(*points, std::cos(angle), std::sin(angle), invert, static_cast<std::size_t>(corner));
  }
  return true;
}

// Returns the corners of a part of the area. `from` and `to` are fractions of the area's width and
// height.
Corners GetPart(const Corners& whole, const glm::vec2& from, const glm::vec2& to) {
  return GetCorners({glm::mix(whole[0], whole[2], from), glm::mix(whole[0], whole[2], to)});
}

void BuildFilled(const Sprite& sprite, const SpriteMeshSettings& settings, UiMesh& mesh) {
  const float fill = settings.fillAmount;
  if (fill < minFill) {
    return;
  }
  glm::vec4 edges = GetDrawingDimensions(sprite, settings, settings.preserveAspect);
  glm::vec4 uv = sprite.GetOuterUv();
  const int origin = settings.fillOrigin >= 0 && settings.fillOrigin < 4 ? settings.fillOrigin : 0;
  if (settings.fillMethod == FillMethod::Horizontal ||
      settings.fillMethod == FillMethod::Vertical) {
    const bool isHorizontal = settings.fillMethod == FillMethod::Horizontal;
    const int axis = isHorizontal ? 0 : 1;
    const bool fromEnd = isHorizontal ? OriginHorizontal(origin) == OriginHorizontal::Right
                                      : OriginVertical(origin) == OriginVertical::Top;
    for (glm::vec4* const area : {&edges, &uv}) {
      float& low = (*area)[axis];
      float& high = (*area)[axis + 2];
      if (fromEnd) {
        low = high - (high - low) * fill;
      } else {
        high = low + (high - low) * fill;
      }
    }
  }
  Corners corners = GetCorners(edges);
  Corners uvs = GetCorners(uv);
  if (fill >= 1 || settings.fillMethod == FillMethod::Horizontal ||
      settings.fillMethod == FillMethod::Vertical) {
    AddCorners(corners, uvs, settings.colour, mesh);
    return;
  }
  const bool clockwise = settings.fillClockwise;
  if (settings.fillMethod == FillMethod::Radial90) {
    if (CutRadially(corners, uvs, fill, clockwise, origin)) {
      AddCorners(corners, uvs, settings.colour, mesh);
    }
    return;
  }
  const int parts = settings.fillMethod == FillMethod::Radial180 ? 2 : 4;
  for (int part = 0; part < parts; ++part) {
    glm::vec2 from(0);
    glm::vec2 to(1);
    int step = part;
    int corner = 0;
    if (parts == 2) {
      const int even = origin > 1 ? 1 : 0;
      if (origin == 0 || origin == 2) {
        (part == even ? to : from).x = 0.5f;
      } else {
        (part == even ? from : to).y = 0.5f;
      }
      corner = (part + origin + 3) % 4;
    } else {
      (part < 2 ? to : from).x = 0.5f;
      (part == 0 || part == 3 ? to : from).y = 0.5f;
      step = (part + origin) % 4;
      corner = (part + 2) % 4;
    }
    const float passed =
        fill * static_cast<float>(parts) - static_cast<float>(clockwise ? step : parts - 1 - step);
    Corners partCorners = GetPart(corners, from, to);
    Corners partUvs = GetPart(uvs, from, to);
    if (CutRadially(partCorners, partUvs, std::clamp(passed, 0.0f, 1.0f), clockwise, corner)) {
      AddCorners(partCorners, partUvs, settings.colour, mesh);
    }
  }
}

}  // namespace

glm::vec4 AdjustBorders(glm::vec4 border, const Rectangle& rectangle,
                        const glm::vec2& elementSize) {
  const glm::vec2 size = rectangle.Size();
  float fit = 1;
  for (int axis = 0; axis < 2; ++axis) {
    float& low = border[axis];
    float& high = border[axis + 2];
    if (elementSize[axis] != 0) {
      const float scale = size[axis] / elementSize[axis];
      low *= scale;
      high *= scale;
    }
    const float sum = low + high;
    if (sum != 0 && size[axis] < sum) {
      fit = std::min(fit, size[axis] / sum);
    }
  }
  return border * fit;
}

TileCount BuildSpriteMesh(const Sprite& sprite, const SpriteMeshSettings& settings,
                          const glm::vec4& simpleUv, UiMesh& mesh) {
  switch (settings.type) {
    case ImageType::Simple:
      BuildSimple(sprite, settings, settings.preserveAspect, simpleUv, mesh);
      break;
    case ImageType::Sliced:
      if (sprite.GetBorder() == glm::vec4(0)) {
        BuildSimple(sprite, settings, false, simpleUv, mesh);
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
