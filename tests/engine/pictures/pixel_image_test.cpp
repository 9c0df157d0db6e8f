/*
 * Checks the JPEG encoder by a round trip: EncodeJpeg compresses a two-coloured picture, libjpeg
 * decodes the bytes, and pixels are compared with a tolerance because JPEG is lossy. Pixels are
 * packed as three bytes each, row after row. Pictures that can't be encoded must raise an
 * ArgumentError.
 */
#include "engine/pictures/pixel_image.h"

#include <gtest/gtest.h>

#include <cstdio>

#include <jpeglib.h>

#include "engine/base/errors.h"

namespace engine {
namespace ImageTests {

// The bytes must be a valid colour JPEG, because libjpeg's standard error handler exits the
// program on fatal errors.
PixelImage DecodeJpeg(const std::vector<std::uint8_t>& bytes) {
  jpeg_decompress_struct decompressor = {};
  jpeg_error_mgr errors;
  decompressor.err = jpeg_std_error(&errors);
  jpeg_create_decompress(&decompressor);
  jpeg_mem_src(&decompressor, bytes.data(), bytes.size());
  jpeg_read_header(&decompressor, TRUE);
  jpeg_start_decompress(&decompressor);
  // The output size is set by jpeg_start_decompress, so it can't be read earlier.
  PixelImage image = {static_cast<int>(decompressor.output_width),
                      static_cast<int>(decompressor.output_height),
                      {}};
  const std::size_t rowSize = std::size_t{3} * decompressor.output_width;
  image.pixels.resize(rowSize * decompressor.output_height);
  while (decompressor.output_scanline < decompressor.output_height) {
    // jpeg_read_scanlines advances output_scanline, which moves this pointer on and ends the loop.
    std::uint8_t* row = image.pixels.data() + rowSize * decompressor.output_scanline;
    jpeg_read_scanlines(&decompressor, &row, 1);
  }
  jpeg_finish_decompress(&decompressor);
  jpeg_destroy_decompress(&decompressor);
  return image;
}

TEST(PixelImageTest, WritesJpeg) {
  // The upper half is red, the lower half blue.
  PixelImage image = {16, 32, {}};
  for (int row = 0; row < image.height; ++row) {
    const bool isRed = row < image.height / 2;
    for (int column = 0; column < image.width; ++column) {
      image.pixels.insert(image.pixels.end(),
                          {std::uint8_t(isRed ? 255 : 0), 0, std::uint8_t(isRed ? 0 : 255)});
    }
  }
  const PixelImage decoded = DecodeJpeg(EncodeJpeg(image));
  // Different sizes must end the test here, or the indices below could lie outside the decoded
  // pixels.
  ASSERT_EQ(decoded.width, image.width);
  ASSERT_EQ(decoded.height, image.height);
  // Compare only the first and the last pixel, because JPEG blurs the border between the colours.
  constexpr int tolerance = 8;
  // 16 * 32 pixels take 1536 bytes, so the last one starts at 1533.
  const std::size_t lastPixel = image.pixels.size() - 3;
  for (const std::size_t pixel : {std::size_t{0}, lastPixel}) {
    for (std::size_t channel = pixel; channel < pixel + 3; ++channel) {
      EXPECT_NEAR(decoded.pixels[channel], image.pixels[channel], tolerance) << channel;
    }
  }
}

TEST(PixelImageTest, RefusesToEncodeInvalidPictures) {
  EXPECT_THROW(EncodeJpeg({}), ArgumentError);
  const std::vector<std::uint8_t> onePixel(3);
  // Four pixels need 12 bytes, but the list has only 3.
  EXPECT_THROW(EncodeJpeg({2, 2, onePixel}), ArgumentError);
  constexpr int tooWide = JPEG_MAX_DIMENSION + 1;
  // The list fits the width, so only the JPEG size limit can cause the error.
  const std::vector<std::uint8_t> wideRow(3 * tooWide);
  EXPECT_THROW(EncodeJpeg({tooWide, 1, wideRow}), ArgumentError);
}

}  // namespace ImageTests
}  // namespace engine
