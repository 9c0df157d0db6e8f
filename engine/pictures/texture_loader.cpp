#include "engine/pictures/texture_loader.h"

#include <utility>

#include "engine/assets/data_asset.h"
#include "engine/base/errors.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/pictures/picture_file.h"
#include "engine/platform/files.h"

namespace engine {

namespace {

// Returns nullptr if the picture cannot be read.
template <typename Decode>
std::shared_ptr<DecodedPicture> TryDecode(const Decode& decode) {
  try {
    return std::make_shared<DecodedPicture>(decode());
  } catch (const Error&) {
    return nullptr;
  }
}

Ref<Texture> CreateTexture(DecodedPicture&& picture) {
  const Ref<Texture> texture = CreateDataAsset<Texture>();
  texture->SetPixels(picture.width, picture.height, std::move(picture.pixels));
  return texture;
}

template <typename Decode>
void LoadDecoded(Decode decode, TextureCallback onLoaded) {
  PlatformQueue& queue = GetService<PlatformQueue>();
  // Reserve a place now, so that callbacks in the same frame run in the order of the requests.
  const PlatformQueue::Place place = queue.Reserve();
  // Move `onLoaded` instead of copying it, because its captures must be destroyed on the main
  // thread, not on the worker thread.
  GetService<ThreadPool>().Post(
      [&queue, place, decode = std::move(decode), onLoaded = std::move(onLoaded)]() mutable {
        const std::shared_ptr<DecodedPicture> picture = TryDecode(decode);
        queue.PostAt(place, [picture, onLoaded = std::move(onLoaded)] {
          onLoaded(picture != nullptr ? CreateTexture(std::move(*picture)) : nullptr);
        });
      });
}

}  // namespace

void LoadTexture(std::shared_ptr<const std::vector<std::uint8_t>> bytes, TextureCallback onLoaded) {
  LoadDecoded([bytes = std::move(bytes)] { return DecodePicture(*bytes); }, std::move(onLoaded));
}

void LoadTexture(const std::filesystem::path& file, TextureCallback onLoaded) {
  LoadDecoded([file] { return DecodePicture(ReadFileBytes(file)); }, std::move(onLoaded));
}

}  // namespace engine
