#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/pictures/pixel_image.h"

namespace engine {

struct DecodedPicture {
  int width = 0;
  int height = 0;
  // Row by row from the bottom.
  std::vector<ByteColour> pixels;
};

// Reads a PNG or JPEG file. Raises a format error for anything else, and for pictures of more than
// 8192 pixels a side. May be called from any thread.
DecodedPicture DecodePicture(std::span<const std::uint8_t> bytes);

std::vector<std::uint8_t> EncodePng(const PixelImage& image);

}  // namespace engine
