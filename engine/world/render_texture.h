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

// Draws what a camera sees into its target texture. Get it with GetService<TextureRenderer>().
class TextureRenderer {
 public:
  virtual ~TextureRenderer() = default;

  // Only fills the texture with the camera's clear colour. If the game has a window, a derived
  // class overrides this function and draws the scene.
  virtual void Render(const Camera& camera, RenderTexture& target);
};

}  // namespace engine
