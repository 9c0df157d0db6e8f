#include "engine/pictures/pixel_image.h"

#include <gtest/gtest.h>

#include <cstdio>

#include <jpeglib.h>

#include "engine/base/errors.h"

namespace engine {
namespace ImageTests {

PixelImage DecodeJpeg(const std::vector<std::uint8_t>& bytes) {
  jpeg_decompress_struct decompressor = {};
  jpeg_error_mgr errors;
  decompressor.err = jpeg_std_error(&errors);
  jpeg_create_decompress(&decompressor);
  jpeg_mem_src(&decompressor, bytes.data(), bytes.size());
  jpeg_read_header(&decompressor, TRUE);
  jpeg_start_decompress(&decompressor);
  PixelImage image = {static_cast<int>(decompressor.output_width),
                      static_cast<int>(decompressor.output_height),
                      {}};
  const std::size_t rowSize = std::size_t{3} * decompressor.output_width;
  image.pixels.resize(rowSize * decompressor.output_height);
  while (decompressor.output_scanline < decompressor.output_height) {
    std::uint8_t* row = image.pixels.data() + rowSize * decompressor.output_scanline;
    jpeg_read_scanlines(&decompressor, &row, 1);
  }
  jpeg_finish_decompress(&decompressor);
  jpeg_destroy_decompress(&decompressor);
  return image;
}

TEST(PixelImageTest, WritesJpeg) {
  // Red above, blue below.
  PixelImage image = {16, 32, {}};
  for (int row = 0; row < image.height; ++row) {
    for (int column = 0; column < image.width; ++column) {
      const bool upper = row < 16;
      image.pixels.insert(image.pixels.end(),
                          {std::uint8_t(upper ? 255 : 0), 0, std::uint8_t(upper ? 0 : 255)});
    }
  }
  const PixelImage decoded = DecodeJpeg(EncodeJpeg(image));
  ASSERT_EQ(decoded.width, 16);
  ASSERT_EQ(decoded.height, 32);
  // Compares only two corners, because JPEG blurs the border between the colours.
  for (const std::size_t pixel : {0, 16 * 32 - 1}) {
    for (std::size_t index = 3 * pixel; index < 3 * pixel + 3; ++index) {
      EXPECT_NEAR(decoded.pixels[index], image.pixels[index], 8) << index;
    }
  }
}

TEST(PixelImageTest, RefusesToEncodeInvalidPictures) {
  EXPECT_THROW(EncodeJpeg({}), ArgumentError);
  EXPECT_THROW(EncodeJpeg({2, 2, std::vector<std::uint8_t>(3)}), ArgumentError);
  // Wider than JPEG allows.
  EXPECT_THROW(EncodeJpeg({70000, 1, std::vector<std::uint8_t>(210000)}), ArgumentError);
}

}  // namespace ImageTests
}  // namespace engine
