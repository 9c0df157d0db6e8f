#pragma once

#include <vector>

#include "engine/maths/colour.h"
#include "engine/object/data_asset.h"

namespace engine {

// A picture to draw with.
class Texture final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Texture>& type);

  int GetWidth() const { return width_; }
  int GetHeight() const { return height_; }
  // Row by row from the bottom.
  const std::vector<ByteColour>& GetPixels() const { return pixels_; }

  // As many pixels as the size says; anything else is an argument error.
  void SetPixels(int width, int height, std::vector<ByteColour> pixels);

 private:
  int width_ = 0;
  int height_ = 0;
  std::vector<ByteColour> pixels_;
};

}  // namespace engine
