#pragma once

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

#include "engine/fonts/ui_mesh.h"
#include "engine/maths/geometry.h"
#include "engine/pictures/sprite.h"
#include "engine/type/enumeration.h"

namespace engine {

enum class ImageType { Simple = 0, Sliced = 1, Tiled = 2, Filled = 3 };
ENGINE_ENUMERATION(ImageType, Simple, Sliced, Tiled, Filled);

enum class FillMethod { Horizontal = 0, Vertical = 1, Radial90 = 2, Radial180 = 3, Radial360 = 4 };
ENGINE_ENUMERATION(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360);

// How a sprite fills the rectangle of an element.
struct SpriteMeshSettings {
  ImageType type = ImageType::Simple;
  bool preserveAspect = false;
  // For sliced and tiled sprites: whether to draw the part between the borders.
  bool fillCentre = true;
  FillMethod fillMethod = FillMethod::Radial360;
  float fillAmount = 1;
  bool fillClockwise = true;
  // Where the fill starts. The meaning of 0, 1, 2 and 3 depends on the fill method:
  //   Horizontal: left, right
  //   Vertical: bottom, top
  //   Radial90: lower left, upper left, upper right, lower right
  //   Radial180: bottom, left, top, right
  //   Radial360: bottom, right, top, left
  int fillOrigin = 0;

  ByteColour colour;
  // `rectangle` is the area to fill, in the element's space. On a pixel-perfect canvas, it is
  // rounded to whole pixels. `elementSize` is the element's exact size, without this rounding.
  Rectangle rectangle;
  glm::vec2 elementSize{0};
  glm::vec2 pivot{0.5f};
  // The number of sprite pixels per unit of the canvas.
  float pixelsPerUnit = 1;
};

enum class TileCount { Exact, Reduced };

// Adds the sprite's mesh. `simpleUv` is the area of the texture that a Simple sprite shows. If
// there are too many tiles for one mesh, uses fewer, larger tiles and returns Reduced.
TileCount BuildSpriteMesh(const Sprite& sprite, const SpriteMeshSettings& settings,
                          const glm::vec4& simpleUv, UiMesh& mesh);

// Returns the borders as they are drawn: they fit the rectangle and never overlap. If one axis is
// too short, its two borders shrink.
glm::vec4 AdjustBorders(glm::vec4 border, const Rectangle& rectangle, const glm::vec2& elementSize);

}  // namespace engine
