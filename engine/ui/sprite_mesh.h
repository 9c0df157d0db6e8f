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
  // Sliced and tiled: the part between the borders.
  bool fillCentre = true;
  FillMethod fillMethod = FillMethod::Radial360;
  float fillAmount = 1;
  bool fillClockwise = true;
  // Horizontal: left, right. Vertical: bottom, top. Radial90: lower left, then clockwise.
  // Radial180: bottom, left, top, right. Radial360: bottom, right, top, left.
  int fillOrigin = 0;

  ByteColour colour;
  // What is filled: in the element's space, and within the element before it was set on whole
  // pixels.
  Rectangle rectangle;
  glm::vec2 elementSize{0};
  glm::vec2 pivot{0.5f};
  // Sprite pixels by units of the canvas.
  float pixelsPerUnit = 1;
};

enum class TileCount { AsMeant, Reduced };

// Adds the sprite's mesh. A simple one shows the given area of the texture. Tiles that would be too
// many for one mesh are made larger, which the caller may report.
TileCount BuildSpriteMesh(const Sprite& sprite, const SpriteMeshSettings& settings,
                          const glm::vec4& simpleUv, UiMesh& mesh);

// The borders as they are drawn: fitted to the rectangle, and never overlapping. Where one axis is
// too short for them both shrink alike, so that round corners stay round.
glm::vec4 AdjustBorders(glm::vec4 border, const Rectangle& rectangle, const glm::vec2& elementSize);

}  // namespace engine
