#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct PixelImage {
  int width = 0;
  int height = 0;
  // Red, green and blue of each pixel, row by row from the top.
  std::vector<std::uint8_t> pixels;
};

// Throws an ArgumentError if the image is empty, has more than 65500 pixels on a side, or has the
// wrong number of pixels for its size. May be called from any thread.
std::vector<std::uint8_t> EncodeJpeg(const PixelImage& image);

}  // namespace engine
