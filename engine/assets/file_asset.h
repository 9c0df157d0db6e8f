#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/assets/data_asset.h"

namespace engine {

// Makes the asset that a resource file of another form than JSON holds. May raise a format error.
using FileAssetMaker = Ref<DataAsset> (*)(std::string bytes, const std::filesystem::path& file);

// For static variables next to the asset's class; the ending has its dot and small letters.
struct FileAssetForm {
  FileAssetForm(std::string_view ending, FileAssetMaker maker);
};

// A TextAsset where no class claims the file's ending. The bytes may come from elsewhere.
Ref<DataAsset> ReadFileAsset(const std::filesystem::path& file);
Ref<DataAsset> ReadFileAsset(const std::filesystem::path& file, std::string bytes);

}  // namespace engine
