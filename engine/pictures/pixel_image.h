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

// An argument error for an image that is empty, larger than 65500 pixels a side, or has another
// number of pixels than its size says. May be called from any thread.
std::vector<std::uint8_t> EncodeJpeg(const PixelImage& image);

}  // namespace engine
