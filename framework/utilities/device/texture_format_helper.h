#pragma once

#include <array>
#include <cstddef>

namespace TextureFormatHelper {

// Returns 0 if the number `format` doesn't belong to a known texture format.
constexpr int GetBitsPerPixel(int format) {
  // The index is the number of the format.
  constexpr std::array<unsigned char, 72> bitsPerPixel = {
      0, 8, 16, 24, 32, 32, 0, 16, 0, 16, 4, 0, 8, 16, 32, 16, 16, 16, 32, 32, 32, 8, 9, 0,
      8, 8, 4,  8,  4,  4,  2, 2,  4, 4,  4, 0, 0, 0,  0,  0,  0,  4,  4,  8,  8,  4, 4, 8,
      4, 4, 4,  4,  4,  4,  0, 0,  0, 0,  0, 0, 0, 0,  4,  4,  4,  4,  4,  4,  4,  4, 4, 4};
  return format >= 0 && format < static_cast<int>(bitsPerPixel.size())
             ? bitsPerPixel[static_cast<std::size_t>(format)]
             : 0;
}

}  // namespace TextureFormatHelper
