#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/type/json.h"

namespace engine {

// Several assets in one JSON file, for example from a server. Pictures and other binary files are
// stored as Base64 text, with the file extension in their name:
//
//   { "Hat": { "type": "Mesh", ... }, "Cap": { "object": { ... } }, "Badge.png": "iVBORw0K..." }
class AssetBundle {
 public:
  // Throws FormatError if the file is damaged. `name` is only used in error messages.
  AssetBundle(std::string name, std::string_view contents);

  // Returns the asset, or an empty reference if there is none. The name may omit the file
  // extension. Throws FormatError if the asset's data is invalid. Each asset is read only once, and
  // stays valid after the bundle has been destroyed.
  Ref<Object> LoadAsset(const std::string& name);

 private:
  // Adds the file extension if the name omits it. Returns nullopt if there is no such asset.
  std::optional<std::string> FindFullName(const std::string& name) const;

  std::string name_;
  Json assets_;
  // Maps the names without file extension to the full names.
  std::map<std::string, std::string> names_;
  std::map<std::string, Ref<Object>> loaded_;
};

// Lists the available bundles by name.
class AssetBundleManifest final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AssetBundleManifest>& type);

  struct Bundle {
    static void Describe(TypeBuilder<Bundle>& type);

    // The MD5 hash of the bundle's file, in hexadecimal.
    std::string hash;
    std::vector<std::string> dependencies;
  };
  std::map<std::string, Bundle> bundles;
};

// Loads a bundle from a server, or from the copy that an earlier download saved on the device. A
// download with the wrong checksum is an error, and is never saved. Main thread only.
class AssetBundleDownload {
 public:
  using Md5 = std::array<std::uint8_t, 16>;
  using CheckSum = std::variant<Md5, std::uint32_t>;  // The second is a CRC-32.

  AssetBundleDownload(const std::string& url, const CheckSum& checkSum);
  ~AssetBundleDownload();
  AssetBundleDownload(const AssetBundleDownload&) = delete;
  AssetBundleDownload& operator=(const AssetBundleDownload&) = delete;

  bool IsDone() const;
  // Empty unless the download has failed.
  const std::string& GetErrorText() const;
  // Nullptr until the download has succeeded.
  const std::shared_ptr<AssetBundle>& GetBundle() const;

 private:
  struct State;
  std::shared_ptr<State> state_;
};

}  // namespace engine
