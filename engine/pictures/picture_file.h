#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/pictures/pixel_image.h"

namespace engine {

// The size stands in the head of a file: it is read at once, and what follows may be damaged.
enum class PicturePart { Size, Whole };

struct DecodedPicture {
  int width = 0;
  int height = 0;
  // Row by row from the bottom; none when only the size was wanted.
  std::vector<ByteColour> pixels;
};

// Reads a PNG or JPEG file. Raises a format error for anything else, and for pictures of more than
// 8192 pixels a side. May be called from any thread.
DecodedPicture DecodePicture(std::span<const std::uint8_t> bytes,
                             PicturePart part = PicturePart::Whole);

std::vector<std::uint8_t> EncodePng(const PixelImage& image);

}  // namespace engine
