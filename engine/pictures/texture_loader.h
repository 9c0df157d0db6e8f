#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

#include "engine/pictures/texture.h"

namespace engine {

// Receives a new texture, or null if the picture couldn't be read. The receiver owns the texture
// and must destroy it.
using TextureCallback = std::function<void(const Ref<Texture>& texture)>;

// These decode a PNG or JPEG file on a worker thread, then call onLoaded on the main thread, in a
// later frame.
void LoadTexture(std::shared_ptr<const std::vector<std::uint8_t>> bytes, TextureCallback onLoaded);
void LoadTexture(const std::filesystem::path& file, TextureCallback onLoaded);

}  // namespace engine
