#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

#include "engine/pictures/texture.h"

namespace engine {

// Gets a new texture, which is the caller's to destroy; empty when there was no picture to read.
using TextureCallback = std::function<void(const Ref<Texture>& texture)>;

// These decode a PNG or JPEG file on a worker thread, and call back with a later frame.
void LoadTexture(std::shared_ptr<const std::vector<std::uint8_t>> bytes, TextureCallback onLoaded);
void LoadTexture(const std::filesystem::path& file, TextureCallback onLoaded);

}  // namespace engine
