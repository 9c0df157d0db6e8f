#include "engine/pictures/picture_file.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include <jpeglib.h>

#include "engine/base/errors.h"

namespace engine {
namespace PictureFileTests {

// Encodes a grey JPEG picture with 64 scans in each pass, one for each coefficient. Each pass adds
// one bit of precision.
std::vector<std::uint8_t> EncodeInScans(int passes) {
  std::vector<jpeg_scan_info> scans;
  for (int pass = 0; pass < passes; ++pass) {
    // The lowest bit that the previous pass has stored (0 in the first pass), and the lowest bit
    // that this pass stores.
    const int previousBit = pass == 0 ? 0 : passes - pass;
    const int bit = passes - 1 - pass;
    for (int coefficient = 0; coefficient < DCTSIZE2; ++coefficient) {
      scans.push_back({1, {0}, coefficient, coefficient, previousBit, bit});
    }
  }
  jpeg_compress_struct compressor = {};
  jpeg_error_mgr errors;
  compressor.err = jpeg_std_error(&errors);
  jpeg_create_compress(&compressor);
  unsigned char* buffer = nullptr;
  unsigned long size = 0;
  jpeg_mem_dest(&compressor, &buffer, &size);
  compressor.image_width = 8;
  compressor.image_height = 8;
  compressor.input_components = 1;
  compressor.in_color_space = JCS_GRAYSCALE;
  jpeg_set_defaults(&compressor);
  compressor.scan_info = scans.data();
  compressor.num_scans = static_cast<int>(scans.size());
  jpeg_start_compress(&compressor, TRUE);
  // All rows are the same.
  std::uint8_t pixels[] = {0, 200, 30, 90, 255, 0, 10, 170};
  std::uint8_t* row = pixels;
  while (compressor.next_scanline < compressor.image_height) {
    jpeg_write_scanlines(&compressor, &row, 1);
  }
  jpeg_finish_compress(&compressor);
  jpeg_destroy_compress(&compressor);
  const std::vector<std::uint8_t> bytes(buffer, buffer + size);
  std::free(buffer);
  return bytes;
}

TEST(PictureFileTest, RefusesJpegsWithTooManyScans) {
  // The limit is 100 scans. One pass has 64, two passes have 128.
  const DecodedPicture picture = DecodePicture(EncodeInScans(1));
  EXPECT_EQ(picture.width, 8);
  EXPECT_GT(picture.pixels[1].red, picture.pixels[0].red);
  EXPECT_THROW(DecodePicture(EncodeInScans(2)), FormatError);
}

}  // namespace PictureFileTests
}  // namespace engine
