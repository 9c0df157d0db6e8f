#pragma once

#include "engine/pictures/texture.h"

namespace engine {

class Camera;

// A texture that cameras draw into.
class RenderTexture final : public Texture {
 public:
  ENGINE_BASES(RenderTexture, Texture);

  // Transparent at first. Sides of at least 1 pixel; anything else is an argument error.
  static Ref<RenderTexture> Create(int width, int height);
};

// Draws what one camera sees into its target texture. A service; the window puts its own in place.
// Without a window the texture becomes plain in the camera's clear colour.
class TextureRenderer {
 public:
  virtual ~TextureRenderer() = default;

  virtual void Render(const Camera& camera, RenderTexture& target);
};

}  // namespace engine
