#include "engine/pictures/picture_file.h"

// jpeglib.h needs <cstdio>, but doesn't include it.
#include <cstdio>

#include <jpeglib.h>
#include <png.h>

#include <csetjmp>
#include <cstddef>
#include <memory>

#include "engine/base/errors.h"

namespace engine {

namespace {

constexpr unsigned maxSide = 8192;
// A JPEG picture has one scan, or about ten if it is progressive. Each scan covers the whole
// picture, so a small file with thousands of scans would keep the decoder busy for hours.
constexpr int maxScans = 100;

DecodedPicture CreatePicture(unsigned width, unsigned height, PicturePart part) {
  if (width == 0 || height == 0 || width > maxSide || height > maxSide) {
    throw FormatError("The picture is empty or too large.");
  }
  DecodedPicture picture{static_cast<int>(width), static_cast<int>(height), {}};
  if (part == PicturePart::Whole) {
    picture.pixels.resize(std::size_t{width} * height);
  }
  return picture;
}

// Files store the rows from the top, DecodedPicture from the bottom.
ByteColour* GetRow(DecodedPicture& picture, std::size_t fromTop) {
  const std::size_t row = static_cast<std::size_t>(picture.height) - 1 - fromTop;
  return picture.pixels.data() + row * static_cast<std::size_t>(picture.width);
}

DecodedPicture DecodePng(std::span<const std::uint8_t> bytes, PicturePart part) {
  png_image image = {};
  image.version = PNG_IMAGE_VERSION;
  // Frees libpng's memory at the end of this function.
  const std::unique_ptr<png_image, void (*)(png_image*)> guard(&image, png_image_free);
  if (png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()) == 0) {
    throw FormatError("The PNG picture cannot be read.");
  }
  DecodedPicture picture = CreatePicture(image.width, image.height, part);
  if (part == PicturePart::Size) {
    return picture;
  }
  image.format = PNG_FORMAT_RGBA;
  static_assert(sizeof(ByteColour) == 4);
  // With a negative stride, libpng stores the bottom row first.
  const png_int_32 stride = -static_cast<png_int_32>(image.width * 4);
  if (png_image_finish_read(&image, nullptr, picture.pixels.data(), stride, nullptr) == 0) {
    throw FormatError("The PNG picture is damaged.");
  }
  return picture;
}

// Handles libjpeg's errors with longjmp, because exceptions must not pass through C code. So no
// object that needs a destructor may be created between setjmp and longjmp.
class JpegReader {
 public:
  JpegReader() {
    decompressor_.err = jpeg_std_error(&errors_);
    errors_.error_exit = [](j_common_ptr decompressor) {
      std::longjmp(static_cast<JpegReader*>(decompressor->client_data)->failure_, 1);
    };
    // Don't write warnings to the standard error stream.
    errors_.output_message = [](j_common_ptr) {};
    // libjpeg calls this regularly while it decodes.
    progress_.progress_monitor = [](j_common_ptr decompressor) {
      if (reinterpret_cast<j_decompress_ptr>(decompressor)->input_scan_number > maxScans) {
        decompressor->err->error_exit(decompressor);
      }
    };
    decompressor_.client_data = this;
  }
  ~JpegReader() { jpeg_destroy_decompress(&decompressor_); }
  JpegReader(const JpegReader&) = delete;
  JpegReader& operator=(const JpegReader&) = delete;

  bool ReadSize(std::span<const std::uint8_t> bytes) {
    if (setjmp(failure_) != 0) {
      return false;
    }
    jpeg_create_decompress(&decompressor_);
    decompressor_.progress = &progress_;
    jpeg_mem_src(&decompressor_, bytes.data(), static_cast<unsigned long>(bytes.size()));
    jpeg_read_header(&decompressor_, TRUE);
    return true;
  }
  unsigned GetWidth() const { return decompressor_.image_width; }
  unsigned GetHeight() const { return decompressor_.image_height; }

  // `row` must have room for three bytes per pixel.
  bool ReadPixels(DecodedPicture& picture, std::uint8_t* row) {
    if (setjmp(failure_) != 0) {
      return false;
    }
    decompressor_.out_color_space = JCS_RGB;
    jpeg_start_decompress(&decompressor_);
    while (decompressor_.output_scanline < decompressor_.output_height) {
      ByteColour* const target = GetRow(picture, decompressor_.output_scanline);
      JSAMPLE* rows = row;
      jpeg_read_scanlines(&decompressor_, &rows, 1);
      for (unsigned x = 0; x < decompressor_.output_width; ++x) {
        target[x] = {row[3 * x], row[3 * x + 1], row[3 * x + 2], 255};
      }
    }
    jpeg_finish_decompress(&decompressor_);
    return true;
  }

 private:
  jpeg_decompress_struct decompressor_ = {};
  jpeg_error_mgr errors_ = {};
  jpeg_progress_mgr progress_ = {};
  std::jmp_buf failure_;
};

DecodedPicture DecodeJpeg(std::span<const std::uint8_t> bytes, PicturePart part) {
  const auto reader = std::make_unique<JpegReader>();
  if (!reader->ReadSize(bytes)) {
    throw FormatError("The JPEG picture cannot be read.");
  }
  DecodedPicture picture = CreatePicture(reader->GetWidth(), reader->GetHeight(), part);
  if (part == PicturePart::Size) {
    return picture;
  }
  // ReadPixels can't allocate this memory itself, because an error would leave it with longjmp.
  std::vector<std::uint8_t> row(std::size_t{3} * reader->GetWidth());
  if (!reader->ReadPixels(picture, row.data())) {
    throw FormatError("The JPEG picture is damaged.");
  }
  return picture;
}

}  // namespace

DecodedPicture DecodePicture(std::span<const std::uint8_t> bytes, PicturePart part) {
  constexpr std::size_t pngSignatureSize = 8;
  if (bytes.size() > pngSignatureSize && png_sig_cmp(bytes.data(), 0, pngSignatureSize) == 0) {
    return DecodePng(bytes, part);
  }
  // Every JPEG file starts with these two bytes.
  if (bytes.size() > 2 && bytes[0] == 0xff && bytes[1] == 0xd8) {
    return DecodeJpeg(bytes, part);
  }
  throw FormatError("The picture is neither PNG nor JPEG.");
}

std::vector<std::uint8_t> EncodePng(const PixelImage& image) {
  png_image target = {};
  target.version = PNG_IMAGE_VERSION;
  target.width = static_cast<png_uint_32>(image.width);
  target.height = static_cast<png_uint_32>(image.height);
  target.format = PNG_FORMAT_RGB;
  if (image.pixels.size() != PNG_IMAGE_SIZE(target)) {
    throw ArgumentError("The number of pixels does not fit the image's size.");
  }
  constexpr int convertTo8Bit = 0;
  constexpr png_int_32 rowStride = 0;  // There are no gaps between the rows.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(target);
  std::vector<std::uint8_t> bytes(size);
  if (png_image_write_to_memory(&target, bytes.data(), &size, convertTo8Bit, image.pixels.data(),
                                rowStride, nullptr) == 0) {
    throw InvalidOperationError("The image cannot be written as PNG.");
  }
  bytes.resize(size);  // libpng has set `size` to the number of bytes that it has written.
  return bytes;
}

}  // namespace engine
