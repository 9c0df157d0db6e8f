#include "engine/pictures/pixel_image.h"

// jpeglib.h needs <cstdio>, but doesn't include it.
#include <cstdio>

#include <jpeglib.h>

#include <csetjmp>
#include <cstddef>
#include <cstdlib>
#include <memory>

#include "engine/base/errors.h"

namespace engine {

namespace {

constexpr int channels = 3;

// Handles libjpeg's errors with longjmp, because exceptions must not pass through C code. So no
// object that needs a destructor may be created between setjmp and longjmp.
class JpegWriter {
 public:
  JpegWriter() {
    compressor_.err = jpeg_std_error(&errors_);
    errors_.error_exit = [](j_common_ptr compressor) {
      std::longjmp(static_cast<JpegWriter*>(compressor->client_data)->failure_, 1);
    };
    compressor_.client_data = this;
  }
  ~JpegWriter() {
    jpeg_destroy_compress(&compressor_);
    std::free(buffer_);
  }
  JpegWriter(const JpegWriter&) = delete;
  JpegWriter& operator=(const JpegWriter&) = delete;

  bool Write(const PixelImage& image) {
    if (setjmp(failure_) != 0) {
      // libjpeg may have freed the buffer already.
      buffer_ = nullptr;
      return false;
    }
    jpeg_create_compress(&compressor_);
    jpeg_mem_dest(&compressor_, &buffer_, &size_);
    compressor_.image_width = static_cast<JDIMENSION>(image.width);
    compressor_.image_height = static_cast<JDIMENSION>(image.height);
    compressor_.input_components = channels;
    compressor_.in_color_space = JCS_RGB;
    jpeg_set_defaults(&compressor_);
    jpeg_start_compress(&compressor_, TRUE);
    while (compressor_.next_scanline < compressor_.image_height) {
      // This cast is safe, because libjpeg only reads the row.
      auto* row = const_cast<JSAMPLE*>(image.pixels.data()) +
                  std::size_t{compressor_.next_scanline} * compressor_.image_width * channels;
      jpeg_write_scanlines(&compressor_, &row, 1);
    }
    jpeg_finish_compress(&compressor_);
    return true;
  }

  std::vector<std::uint8_t> GetBytes() const { return {buffer_, buffer_ + size_}; }

 private:
  jpeg_compress_struct compressor_ = {};
  jpeg_error_mgr errors_ = {};
  std::jmp_buf failure_;
  unsigned char* buffer_ = nullptr;
  unsigned long size_ = 0;
};

}  // namespace

std::vector<std::uint8_t> EncodeJpeg(const PixelImage& image) {
  const bool isSizeValid = image.width > 0 && image.height > 0 &&
                           image.width <= JPEG_MAX_DIMENSION && image.height <= JPEG_MAX_DIMENSION;
  const std::size_t byteCount = std::size_t{channels} * static_cast<std::size_t>(image.width) *
                                static_cast<std::size_t>(image.height);
  if (!isSizeValid || image.pixels.size() != byteCount) {
    throw ArgumentError("The image is empty or too large, or its number of pixels is wrong");
  }
  const auto writer = std::make_unique<JpegWriter>();
  if (!writer->Write(image)) {
    throw InvalidOperationError("The image cannot be written as JPEG");
  }
  return writer->GetBytes();
}

}  // namespace engine
