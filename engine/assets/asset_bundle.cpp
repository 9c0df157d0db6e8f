#include "engine/assets/asset_bundle.h"

#include <zlib.h>

#include <filesystem>
#include <utility>

#include "engine/assets/asset_graph.h"
#include "engine/assets/authored_reader.h"
#include "engine/assets/file_asset.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/cryptography.h"
#include "engine/platform/files.h"
#include "engine/platform/http_client.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

bool MatchesCheckSum(std::span<const std::uint8_t> bytes,
                     const AssetBundleDownload::CheckSum& checkSum) {
  if (const auto* const md5 = std::get_if<AssetBundleDownload::Md5>(&checkSum)) {
    return ComputeMd5(bytes) == *md5;
  }
  return crc32_z(0, bytes.data(), bytes.size()) == std::get<std::uint32_t>(checkSum);
}

// Returns the path at which a downloaded bundle is saved. Its folder is named after the URL, and
// the file after the checksum. Older versions are deleted (see ReplaceSavedVersions).
std::filesystem::path GetCopyPath(const std::string& url,
                                  const AssetBundleDownload::CheckSum& checkSum) {
  const auto* const md5 = std::get_if<AssetBundleDownload::Md5>(&checkSum);
  return GetService<ApplicationFacts>().persistentDataFolder / "AssetBundles" /
         EncodeHex(ComputeMd5(AsBytes(url))) /
         (md5 != nullptr ? EncodeHex(*md5) : std::to_string(std::get<std::uint32_t>(checkSum)));
}

// Saves the downloaded version of a bundle, and only then deletes the older versions.
void ReplaceSavedVersions(const std::filesystem::path& newFile,
                          std::span<const std::uint8_t> contents) {
  WriteFileAtomically(newFile, contents);
  for (const std::filesystem::path& other : ListFolder(newFile.parent_path()).files) {
    if (other != newFile) {
      DeleteFile(other);
    }
  }
}

}  // namespace

AssetBundle::AssetBundle(std::string name, std::string_view contents)
    : name_(std::move(name)), assets_(ParseJson(contents)) {
  if (!assets_.is_object()) {
    throw FormatError(name_ + ": a bundle must be a JSON object with the assets' names as keys.");
  }
  for (const auto& [asset, value] : assets_.items()) {
    // If two names differ only in their extension, the short name leads to the first one.
    names_.emplace(std::filesystem::path(asset).replace_extension().string(), asset);
  }
}

std::optional<std::string> AssetBundle::FindFullName(const std::string& name) const {
  if (assets_.contains(name)) {
    return name;
  }
  const auto known = names_.find(name);
  return known != names_.end() ? std::optional(known->second) : std::nullopt;
}

Ref<Object> AssetBundle::LoadAsset(const std::string& name) {
  const std::optional<std::string> fullName = FindFullName(name);
  if (!fullName) {
    return {};
  }
  const Json& data = assets_.at(*fullName);
  AssetGraph& graph = GetService<AssetGraph>();
  // This reference stays valid even if reading the asset loads others, because a std::map doesn't
  // move its elements.
  Ref<Object>& asset = loaded_[*fullName];
  if (graph.CanBeReused(asset)) {
    return asset;
  }
  // This path doesn't exist. It is for error messages, and its extension tells ReadFileAsset how to
  // decode the bytes.
  const std::filesystem::path path = std::filesystem::path(name_) / *fullName;
  if (data.is_string()) {
    const std::vector<std::uint8_t> bytes = ReadWithErrorContext(
        path, [&] { return DecodeBase64(data.get_ref<const std::string&>()); });
    asset = ReadFileAsset(path, std::string(AsText(bytes)));
    return asset;
  }
  // Store the asset before its members are read, because they may refer back to it.
  return graph.Read(path, *fullName, data,
                    [&asset](const Ref<Object>& created) { asset = created; });
}

void AssetBundleManifest::Describe(TypeBuilder<AssetBundleManifest>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(AssetBundleManifest, bundles);
}
ENGINE_REGISTER_TYPE(AssetBundleManifest);

void AssetBundleManifest::Bundle::Describe(TypeBuilder<Bundle>& type) {
  ENGINE_MEMBERS(Bundle, hash, dependencies);
}

struct AssetBundleDownload::State {
  void Finish(const std::string& url, std::span<const std::uint8_t> bytes) {
    try {
      bundle = std::make_shared<AssetBundle>(url, AsText(bytes));
    } catch (const Error& error) {
      errorText = error.what();
    }
  }

  void Receive(const std::string& url, const CheckSum& checkSum, const HttpResult& result) {
    if (!result.IsSuccessful()) {
      errorText = result.errorText.empty()
                      ? "The server answered " + std::to_string(result.statusCode) + "."
                      : result.errorText;
    } else if (!MatchesCheckSum(result.body, checkSum)) {
      errorText = "The downloaded bundle is damaged.";
    } else {
      Finish(url, result.body);
      // If the copy cannot be saved, the bundle is simply downloaded again next time.
      CatchAndLog(nullptr, [&] { ReplaceSavedVersions(GetCopyPath(url, checkSum), result.body); });
    }
  }

  std::shared_ptr<HttpExchange> exchange;
  std::string errorText;
  std::shared_ptr<AssetBundle> bundle;
};

AssetBundleDownload::AssetBundleDownload(const std::string& url, const CheckSum& checkSum)
    : state_(std::make_shared<State>()) {
  try {
    const std::string contents = ReadFileText(GetCopyPath(url, checkSum));
    // If the saved copy is damaged, download the bundle again.
    if (MatchesCheckSum(AsBytes(contents), checkSum)) {
      state_->Finish(url, AsBytes(contents));
      return;
    }
  } catch (const FileError&) {
    // Ignore this error: the bundle has not been saved yet, so download it.
  }
  // The response may arrive after this object has been destroyed. Then, nobody needs it.
  state_->exchange = GetService<HttpClient>().Send(
      {.address = url},
      [weakState = std::weak_ptr(state_), url, checkSum](const HttpResult& result) {
        if (const std::shared_ptr<State> state = weakState.lock()) {
          state->Receive(url, checkSum, result);
        }
      });
}

AssetBundleDownload::~AssetBundleDownload() {
  if (state_->exchange != nullptr) {
    state_->exchange->Abort();
  }
}

bool AssetBundleDownload::IsDone() const {
  return state_->bundle != nullptr || !state_->errorText.empty();
}

const std::string& AssetBundleDownload::GetErrorText() const {
  return state_->errorText;
}

const std::shared_ptr<AssetBundle>& AssetBundleDownload::GetBundle() const {
  return state_->bundle;
}

}  // namespace engine
