/*
 * Describes a texture's members to the type system and replaces its size and pixels together.
 */
#include "engine/world/texture.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace engine {

void Texture::Describe(TypeBuilder<Texture>& type) {
  type.Base<DataAsset>();
  type.Member("width", &Texture::width_);
  type.Member("height", &Texture::height_);
  type.Member("pixels", &Texture::pixels_);
}
ENGINE_REGISTER_TYPE(Texture);

void Texture::SetPixels(int width, int height, std::vector<ByteColour> pixels) {
  // The signs are tested first, because a negative side would become a huge std::size_t. A size of
  // 0 with no pixels is accepted.
  if (width < 0 || height < 0 || pixels.size() != std::size_t(width) * std::size_t(height)) {
    throw ArgumentError("The number of pixels does not fit the texture's size.");
  }
  width_ = width;
  height_ = height;
  pixels_ = std::move(pixels);
}

}  // namespace engine
