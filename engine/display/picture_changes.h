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

// Tells whether the next picture differs from the last one: an open menu mostly stands still, and
// drawing it again would be for nothing. The world always moves, so a picture that shows any of it
// is a new one. Canvases over the screen are compared by what their painter reads.
class PictureChanges {
 public:
  // Once before each picture.
  bool HaveCome(const glm::ivec2& screenSize);

 private:
  struct Background {
    Rectangle area;
    CameraClear clear;
    Colour colour;
    bool operator==(const Background&) const = default;
  };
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

  // Of the next picture and of the last one. Both are kept, so that a frame needs no new memory.
  Look next_;
  Look last_;
};

}  // namespace engine
