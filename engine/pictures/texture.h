#pragma once

#include <glm/vec2.hpp>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/maths/colour.h"
#include "engine/type/enumeration.h"

namespace engine {

enum class TextureWrap { Repeat = 0, Clamp = 1 };
ENGINE_ENUMERATION(TextureWrap, Repeat, Clamp);

// The pixels of a picture, for materials and sprites. The engine creates a resource of this class
// for each PNG or JPEG file. The resource's name is the file's path without the extension.
class Texture : public DataAsset {
 public:
  static void Describe(TypeBuilder<Texture>& type);

  // Returns a texture with a single white pixel, for things that are drawn without a texture.
  static const Ref<Texture>& GetWhite();

  int GetWidth() const { return width_; }
  int GetHeight() const { return height_; }
  // Returns the pixels row by row, starting at the bottom. A file is decoded on the first call. If
  // the file is damaged, reports an error and returns transparent pixels.
  const std::vector<ByteColour>& GetPixels() const;
  // Starts decoding the pixels on another thread. Call this if they will be needed soon.
  void PreparePixels() const;
  // Frees the pixels' memory if they can be decoded again. Call this after copying them, for
  // example to the graphics card.
  void ReleasePixels() const;
  // Increases with each change of the pixels, so that code that has copied them knows when to copy
  // them again.
  int GetVersion() const { return version_; }

  // Throws an ArgumentError if the number of pixels doesn't fit the size.
  void SetPixels(int width, int height, std::vector<ByteColour> pixels);
  // Takes the contents of a PNG or JPEG file, and throws a FormatError for anything else. `place`
  // is the file's path, which is only used in error messages.
  void SetFile(std::string file, std::string place);
  // Changes a rectangle, which must lie within the texture.
  void SetArea(int x, int y, int width, int height, std::span<const ByteColour> pixels);

  // Blends the nearest four pixels. (0, 0) is the lower left corner, (1, 1) the upper right one.
  Colour Sample(const glm::vec2& uv) const;

  // Lets data files name a texture where a sprite is needed: returns a sprite that covers the whole
  // texture.
  Ref<Object> GetAs(const Type& wanted) override;
  void OnAfterLoad() override;
  void OnDestroyed() override;

  TextureWrap wrap = TextureWrap::Clamp;

 private:
  struct Decoding;

  int width_ = 0;
  int height_ = 0;
  int version_ = 0;
  // The contents of the file. Empty if the pixels don't come from a file.
  std::string file_;
  std::string place_;
  mutable std::vector<ByteColour> pixels_;
  mutable std::shared_ptr<Decoding> decoding_;
  Ref<DataAsset> wholeSprite_;
};

}  // namespace engine
