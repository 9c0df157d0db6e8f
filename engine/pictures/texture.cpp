#include "engine/pictures/texture.h"

#include <algorithm>
#include <cmath>
#include <future>
#include <utility>

#include "engine/assets/authored_reader.h"
#include "engine/assets/file_asset.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/pictures/picture_file.h"
#include "engine/pictures/sprite.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

struct PlainTextures {
  Ref<Texture> white;
};

Ref<DataAsset> ReadTexture(std::string bytes, const std::filesystem::path& file) {
  const Ref<Texture> texture = CreateDataAsset<Texture>();
  texture->SetFile(std::move(bytes), file.string());
  return texture;
}

const FileAssetRegistration pngRegistration(".png", ReadTexture);
const FileAssetRegistration jpgRegistration(".jpg", ReadTexture);
const FileAssetRegistration jpegRegistration(".jpeg", ReadTexture);

}  // namespace

struct Texture::Decoding {
  explicit Decoding(std::string pictureFile) : file(std::move(pictureFile)) {}

  std::string file;
  std::vector<ByteColour> pixels;
  // The first thread that needs the pixels decodes them itself, and other threads then wait for it.
  // So decoding works even if all threads of the thread pool are busy.
  std::shared_future<void> done =
      std::async(std::launch::deferred, [this] { pixels = DecodePicture(AsBytes(file)).pixels; });
};

void Texture::Describe(TypeBuilder<Texture>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(Texture, width_, height_, pixels_, wrap);
  // Copy the picture file together with the texture, because the pixels may not be decoded yet.
  // AuthoredOnly members are copied, but never serialised.
  type.Member("file", &Texture::file_).AuthoredOnly();
  type.Member("place", &Texture::place_).AuthoredOnly();
}
ENGINE_REGISTER_TYPE(Texture);

const Ref<Texture>& Texture::GetWhite() {
  Ref<Texture>& texture = GetService<PlainTextures>().white;
  if (!texture) {
    texture = CreateDataAsset<Texture>();
    texture->SetPixels(1, 1, {ByteColour{255, 255, 255, 255}});
  }
  return texture;
}

void Texture::SetPixels(int width, int height, std::vector<ByteColour> pixels) {
  if (width < 0 || height < 0 || pixels.size() != std::size_t(width) * std::size_t(height)) {
    throw ArgumentError("The number of pixels does not fit the texture's size.");
  }
  width_ = width;
  height_ = height;
  pixels_ = std::move(pixels);
  file_.clear();
  decoding_ = nullptr;
  ++version_;
}

void Texture::SetFile(std::string file, std::string place) {
  const DecodedPicture head = DecodePicture(AsBytes(file), PicturePart::Size);
  // Remove the old pixels. GetPixels decodes the new ones when they are needed.
  SetPixels(0, 0, {});
  width_ = head.width;
  height_ = head.height;
  file_ = std::move(file);
  place_ = std::move(place);
}

void Texture::PreparePixels() const {
  if (!file_.empty() && pixels_.empty() && decoding_ == nullptr) {
    decoding_ = std::make_shared<Decoding>(file_);
    GetService<ThreadPool>().Post([decoding = decoding_] { decoding->done.wait(); });
  }
}

const std::vector<ByteColour>& Texture::GetPixels() const {
  const bool mustDecode = !file_.empty() && pixels_.empty();
  if (!mustDecode) {
    return pixels_;
  }
  CatchAndLog(nullptr, [this] {
    // PreparePixels may already have started to decode the file on another thread.
    if (decoding_ == nullptr) {
      decoding_ = std::make_shared<Decoding>(file_);
    }
    ReadWithErrorContext(place_, [this] { decoding_->done.get(); });
    pixels_ = std::move(decoding_->pixels);
  });
  decoding_ = nullptr;
  // If the file is damaged, there are no pixels yet. Use transparent ones.
  pixels_.resize(std::size_t(width_) * std::size_t(height_), ByteColour{0, 0, 0, 0});
  return pixels_;
}

void Texture::ReleasePixels() const {
  if (!file_.empty()) {
    // Assigning {} would empty the vector, but keep its memory.
    pixels_ = std::vector<ByteColour>();
  }
}

Ref<Object> Texture::GetAs(const Type& wanted) {
  // Where a sprite is wanted, a texture can be used as a sprite that shows all of it.
  if (!TypeOf<Sprite>().IsA(wanted)) {
    return {};
  }
  if (!wholeSprite_) {
    const Ref<Sprite> sprite = CreateDataAsset<Sprite>();
    sprite->SetName(GetName());
    sprite->SetTexture(Ref<Texture>(this));
    wholeSprite_ = sprite;
  }
  return wholeSprite_;
}

void Texture::OnAfterLoad() {
  // Loading sets the members directly, so only check now whether they fit together.
  if (file_.empty()) {
    SetPixels(width_, height_, std::move(pixels_));
    return;
  }
  try {
    SetFile(std::move(file_), std::move(place_));
  } catch (const FormatError& error) {
    throw FormatError(std::string("file: ") + error.what());
  }
}

void Texture::OnDestroyed() {
  Destroy(wholeSprite_);
  wholeSprite_ = nullptr;
}

void Texture::SetArea(int x, int y, int width, int height, std::span<const ByteColour> pixels) {
  if (x < 0 || y < 0 || width < 0 || height < 0 || width > width_ - x || height > height_ - y ||
      pixels.size() != std::size_t(width) * std::size_t(height)) {
    throw ArgumentError("The pixels do not fit the texture.");
  }
  // Decode the pixels now. After this change they differ from the file, so they can't be decoded
  // from it later.
  GetPixels();
  file_.clear();
  for (int row = 0; row < height; ++row) {
    const auto source = pixels.subspan(std::size_t(row) * std::size_t(width), std::size_t(width));
    const std::size_t target = std::size_t(y + row) * std::size_t(width_) + std::size_t(x);
    std::copy(source.begin(), source.end(), pixels_.begin() + static_cast<std::ptrdiff_t>(target));
  }
  ++version_;
}

Colour Texture::Sample(const glm::vec2& uv) const {
  const std::vector<ByteColour>& pixels = GetPixels();
  if (pixels.empty()) {
    return transparent;
  }
  const auto getPixel = [&](int x, int y) {
    if (wrap == TextureWrap::Repeat) {
      // Add the size, because the remainder of a negative number is negative.
      x = (x % width_ + width_) % width_;
      y = (y % height_ + height_) % height_;
    }
    x = std::clamp(x, 0, width_ - 1);
    y = std::clamp(y, 0, height_ - 1);
    return FromBytes(pixels[std::size_t(y) * std::size_t(width_) + std::size_t(x)]);
  };
  // Subtract half a pixel, because a pixel has its exact colour at its centre.
  const float x = uv.x * static_cast<float>(width_) - 0.5f;
  const float y = uv.y * static_cast<float>(height_) - 0.5f;
  const int left = static_cast<int>(std::floor(x));
  const int bottom = static_cast<int>(std::floor(y));
  const float across = x - std::floor(x);
  const float up = y - std::floor(y);
  const Colour lower = Lerp(getPixel(left, bottom), getPixel(left + 1, bottom), across);
  const Colour upper = Lerp(getPixel(left, bottom + 1), getPixel(left + 1, bottom + 1), across);
  return Lerp(lower, upper, up);
}

}  // namespace engine
