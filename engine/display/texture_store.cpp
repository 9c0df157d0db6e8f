#include "engine/display/texture_store.h"

#include <algorithm>
#include <cstdint>
#include <vector>

namespace engine {

void TextureStore::Bind(GLenum unit, const Ref<Texture>& texture, TextureFilter filter) {
  const bool usable = texture && texture->GetWidth() > 0 && texture->GetHeight() > 0;
  const Ref<Texture>& shown = usable ? texture : Texture::GetWhite();
  Copy& copy = copies_[shown];
  glActiveTexture(GL_TEXTURE0 + unit);
  if (copy.version != shown->GetVersion()) {
    Upload(*shown, copy);  // Also binds the texture.
  } else {
    glBindTexture(GL_TEXTURE_2D, copy.handle.Get());
  }
  // All filters show the same if the texture is replaced by a single white pixel.
  if (usable && filter != copy.filter &&
      epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic")) {
    constexpr float samples = 16;
    glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT,
                    filter == TextureFilter::Anisotropic ? samples : 1);
  }
  copy.filter = filter;
}

void TextureStore::Prepare(const Ref<Texture>& texture) const {
  if (texture && !copies_.contains(texture)) {
    texture->PreparePixels();
  }
}

void TextureStore::FreeDestroyed() {
  std::erase_if(copies_, [](const auto& entry) { return !entry.first; });
}

namespace {

// Returns the pixels with premultiplied alpha. Otherwise the colours of transparent pixels would
// darken the edges of visible ones when the graphics card blends neighbouring pixels. The shaders
// divide by the alpha to get the original colours.
std::vector<ByteColour> PremultiplyAlpha(const std::vector<ByteColour>& pixels) {
  std::vector<ByteColour> premultipliedPixels(pixels.size());
  const auto multiply = [](int channel, int alpha) {
    constexpr int forRounding = 127;
    return static_cast<std::uint8_t>((channel * alpha + forRounding) / 255);
  };
  std::transform(
      pixels.begin(), pixels.end(), premultipliedPixels.begin(), [&](const ByteColour& pixel) {
        return ByteColour{multiply(pixel.red, pixel.alpha), multiply(pixel.green, pixel.alpha),
                          multiply(pixel.blue, pixel.alpha), pixel.alpha};
      });
  return premultipliedPixels;
}

}  // namespace

void TextureStore::Upload(const Texture& texture, Copy& copy) const {
  if (copy.handle.Get() == 0) {
    copy.handle = GlHandle::MakeTexture();
  }
  glBindTexture(GL_TEXTURE_2D, copy.handle.Get());
  const int width = texture.GetWidth();
  const int height = texture.GetHeight();
  const std::vector<ByteColour> pixels = PremultiplyAlpha(texture.GetPixels());
  // Reuse the memory on the graphics card if the size is the same.
  if (copy.width == width && copy.height == height) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.data());
  } else {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels.data());
  }
  glGenerateMipmap(GL_TEXTURE_2D);
  const GLint wrap = texture.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  // PictureQuality::Fast reads one mipmap level, PictureQuality::Fine interpolates between two.
  glTexParameteri(
      GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
      quality_ == PictureQuality::Fast ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  copy.version = texture.GetVersion();
  copy.width = width;
  copy.height = height;
  // The graphics card has its own copy now.
  texture.ReleasePixels();
}

}  // namespace engine
