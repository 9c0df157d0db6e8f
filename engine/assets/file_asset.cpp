/*
 * Keeps a table from file extensions to maker functions, and uses it to turn a file's bytes into a
 * named asset.
 */
#include "engine/assets/file_asset.h"

#include <map>
#include <utility>

#include "engine/assets/authored_reader.h"
#include "engine/platform/files.h"
#include "engine/text/text.h"

namespace engine {

namespace {

std::map<std::string, FileAssetMaker, std::less<>>& GetMakers() {
  // Created on first use, because static registrations in other source files may run before this
  // file's own statics are initialized.
  static std::map<std::string, FileAssetMaker, std::less<>> makers;
  return makers;
}

}  // namespace

FileAssetRegistration::FileAssetRegistration(std::string_view ending, FileAssetMaker maker) {
  // If an extension is registered twice, emplace keeps the first maker.
  GetMakers().emplace(ending, maker);
}

Ref<DataAsset> ReadFileAsset(const std::filesystem::path& file) {
  return ReadFileAsset(file, ReadFileText(file));
}

Ref<DataAsset> ReadFileAsset(const std::filesystem::path& file, std::string bytes) {
  // The keys are in lower case, so "Icon.PNG" is looked up as ".png".
  const auto maker = GetMakers().find(ToLower(file.extension().string()));
  Ref<DataAsset> asset;
  if (maker == GetMakers().end()) {
    // Files with any other extension become text assets, which also hold binary data.
    const Ref<TextAsset> text = CreateDataAsset<TextAsset>();
    text->bytes = std::move(bytes);
    asset = text;
  } else {
    asset = ReadWithErrorContext(file, [&] { return maker->second(std::move(bytes), file); });
  }
  asset->SetName(file.stem().string());
  return asset;
}

}  // namespace engine
