#pragma once

#include <unordered_map>

#include "engine/display/gl_handle.h"
#include "engine/display/picture_quality.h"
#include "engine/pictures/texture.h"

namespace engine {

// Surfaces that are seen at a slant stay sharp with a filter that takes many samples for each
// pixel. Flat pictures never need it, and without a graphics card it is far too slow.
enum class TextureFilter { Flat, Slanted };

// The graphics card's copies of textures: made when one is first drawn, renewed after it has
// changed, and gone with it.
class TextureStore {
 public:
  explicit TextureStore(PictureQuality quality) : quality_(quality) {}

  // For what is bound a moment later: several pictures are decoded at once then.
  void Prepare(const Ref<Texture>& texture) const;
  // Binds the texture, or plain white without one.
  void Bind(GLenum unit, const Ref<Texture>& texture, TextureFilter filter = TextureFilter::Flat);

  // Frees the copies of textures that were destroyed. Once a frame.
  void ForgetDestroyed();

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
