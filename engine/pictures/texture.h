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

// A picture to draw with. As a resource it is any PNG or JPEG file, by its path without ending.
class Texture : public DataAsset {
 public:
  static void Describe(TypeBuilder<Texture>& type);

  // One white pixel, for what is drawn without a picture.
  static const Ref<Texture>& GetWhite();

  int GetWidth() const { return width_; }
  int GetHeight() const { return height_; }
  // Row by row from the bottom. Those of a file are decoded when they are first wanted; a damaged
  // file is reported then, and transparent.
  const std::vector<ByteColour>& GetPixels() const;
  // Has them decoded on another thread meanwhile, for who will want them soon.
  void PreparePixels() const;
  // Frees the memory of what can be decoded again, for who has a copy.
  void ForgetPixels() const;
  // Counts the changes of the pixels, so that whoever keeps a copy knows when it is old.
  int GetVersion() const { return version_; }

  // As many pixels as the size says; anything else is an argument error.
  void SetPixels(int width, int height, std::vector<ByteColour> pixels);
  // A PNG or JPEG file; a format error for anything else. What is damaged in it is reported with
  // its place.
  void SetFile(std::string file, std::string place);
  // Changes a part, which must lie within the texture.
  void SetArea(int x, int y, int width, int height, std::span<const ByteColour> pixels);

  // The blend of the nearest four pixels; (0, 0) is the lower left corner, (1, 1) the upper right
  // one.
  Colour Sample(const glm::vec2& uv) const;

  // A sprite over the whole picture, made when it is first wanted.
  Ref<Object> GetAs(const Type& wanted) override;
  void OnAfterLoad() override;
  void OnDestroyed() override;

  TextureWrap wrap = TextureWrap::Clamp;

 private:
  struct Decoding;

  int width_ = 0;
  int height_ = 0;
  int version_ = 0;
  // Empty when the pixels come from elsewhere.
  std::string file_;
  std::string place_;
  mutable std::vector<ByteColour> pixels_;
  mutable std::shared_ptr<Decoding> decoding_;
  Ref<DataAsset> wholeSprite_;
};

}  // namespace engine
