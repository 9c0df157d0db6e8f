#pragma once

#include "engine/pictures/texture.h"

namespace engine {

class Camera;

// A texture that cameras draw into.
class RenderTexture final : public Texture {
 public:
  ENGINE_BASES(RenderTexture, Texture);

  // The new texture is transparent. Throws ArgumentError if a side is shorter than 1 pixel.
  static Ref<RenderTexture> Create(int width, int height);
};

// Draws what a camera sees into its target texture. Get it with GetService<TextureRenderer>(). If
// the game has a window, this service is a derived class that draws the scene. Without a window,
// this base class only fills the texture with the camera's clear colour.
class TextureRenderer {
 public:
  virtual ~TextureRenderer() = default;

  virtual void Render(const Camera& camera, RenderTexture& target);
};

}  // namespace engine
