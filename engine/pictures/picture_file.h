#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/pictures/pixel_image.h"

namespace engine {

// How much of a file to decode. With Size, only the header is read. That is fast, and works even if
// the rest of the file is damaged.
enum class PicturePart { Size, Whole };

struct DecodedPicture {
  int width = 0;
  int height = 0;
  // Row by row, starting at the bottom. Empty if only the size was requested.
  std::vector<ByteColour> pixels;
};

// Reads a PNG or JPEG file. Throws a FormatError for anything else, and for pictures with more than
// 8192 pixels on a side. May be called from any thread.
DecodedPicture DecodePicture(std::span<const std::uint8_t> bytes,
                             PicturePart part = PicturePart::Whole);

std::vector<std::uint8_t> EncodePng(const PixelImage& image);

}  // namespace engine
