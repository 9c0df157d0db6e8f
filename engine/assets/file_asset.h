#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/assets/data_asset.h"

namespace engine {

// Creates an asset from the content of a resource file that is not JSON. May throw FormatError.
using FileAssetMaker = Ref<DataAsset> (*)(std::string bytes, const std::filesystem::path& file);

// Registers a file type. Define it as a static variable next to the asset's class. The extension is
// in lower case and includes the dot.
struct FileAssetRegistration {
  FileAssetRegistration(std::string_view ending, FileAssetMaker maker);
};

// Creates an asset with the function that is registered for the file's extension, or a TextAsset if
// there is none. If `bytes` are given, they are used instead of the file's content.
Ref<DataAsset> ReadFileAsset(const std::filesystem::path& file);
Ref<DataAsset> ReadFileAsset(const std::filesystem::path& file, std::string bytes);

}  // namespace engine
