#pragma once

#include <unordered_map>

#include "engine/display/gl_handle.h"
#include "engine/display/picture_quality.h"
#include "engine/pictures/texture.h"

namespace engine {

// Anisotropic keeps textures sharp on surfaces that are seen at an angle, such as the ground. It
// takes many samples for each pixel, which is far too slow without a graphics card. Flat is enough
// for surfaces that face the camera.
enum class TextureFilter { Flat, Anisotropic };

// Keeps textures on the graphics card. Uploads a texture when it is first drawn, and again after it
// has changed.
class TextureStore {
 public:
  explicit TextureStore(PictureQuality quality) : quality_(quality) {}

  // Starts decoding a texture that will soon be bound. Call this for several textures before you
  // bind the first, so that they are decoded in parallel.
  void Prepare(const Ref<Texture>& texture) const;
  // Binds the texture, or plain white if there is none.
  void Bind(GLenum unit, const Ref<Texture>& texture, TextureFilter filter = TextureFilter::Flat);

  // Frees the graphics card's copies of destroyed textures. Call this once a frame.
  void FreeDestroyed();

 private:
  struct Copy {
    GlHandle handle;
    int version = -1;
    int width = 0;
    int height = 0;
    TextureFilter filter = TextureFilter::Flat;
  };

  void Upload(const Texture& texture, Copy& copy) const;

  PictureQuality quality_;
  std::unordered_map<Ref<Texture>, Copy> copies_;
};

}  // namespace engine
