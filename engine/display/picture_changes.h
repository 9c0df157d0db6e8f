#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"
#include "engine/pictures/material.h"
#include "engine/world/camera.h"

namespace engine {

class Canvas;
class Graphic;

// Tells whether the next frame would look different from the last one. If not, it needn't be drawn:
// for example, while a menu is open and nothing moves. A frame that shows any part of the 3D world
// always counts as different.
class PictureChanges {
 public:
  // Whether the next frame differs from the last one. Call this exactly once before each frame.
  bool Detect(const glm::ivec2& screenSize);

 private:
  struct Background {
    Rectangle area;
    CameraClear clear;
    Colour colour;
    bool operator==(const Background&) const = default;
  };
  // Everything that affects how CanvasPainter draws a graphic.
  struct Part {
    Ref<const Graphic> graphic;
    int meshVersion = 0;
    glm::mat4 toWorld{1};
    float alpha = 1;
    Ref<Material> material;
    int materialVersion = 0;
    Ref<Texture> texture;
    int textureVersion = 0;
    Ref<Texture> alphaTexture;
    int alphaTextureVersion = 0;
    bool isClipped = false;
    Rectangle clip;
    int maskDepth = 0;
    bool opensMask = false;
    bool showsMaskGraphic = true;
    bool operator==(const Part&) const = default;
  };
  struct Look {
    glm::ivec2 screenSize{0};
    std::vector<Background> backgrounds;
    std::vector<Part> parts;
    bool operator==(const Look&) const = default;
  };

  void Collect(const Canvas& canvas);

  // A member instead of a local variable, so that its memory can be reused.
  Look next_;
  Look last_;
};

}  // namespace engine
