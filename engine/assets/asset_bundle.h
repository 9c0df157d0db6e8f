#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/type/json.h"

namespace engine {

// Assets that come together in one file from elsewhere, each in the form of a resource file. What
// would be no JSON there stands as a text in base 64, with the file's ending in its name:
//
//   { "Hat": { "type": "Mesh", ... }, "Cap": { "object": { ... } }, "Badge.png": "iVBORw0K..." }
class AssetBundle {
 public:
  // A format error when the file is damaged. The name stands in messages.
  AssetBundle(std::string name, std::string_view contents);

  // Made at the first call, and shared; it outlives the bundle. The name's ending may be left out.
  // Empty when there is none. A format error when its data does not fit.
  Ref<Object> LoadAsset(const std::string& name);

 private:
  std::string name_;
  Json assets_;
  // The whole names, by those without an ending.
  std::map<std::string, std::string> names_;
  std::map<std::string, Ref<Object>> loaded_;
};

// What bundles there are, by name.
class AssetBundleManifest final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AssetBundleManifest>& type);

  struct Bundle {
    static void Describe(TypeBuilder<Bundle>& type);

    // Of its file: MD5, as hexadecimal digits.
    std::string hash;
    std::vector<std::string> dependencies;
  };
  std::map<std::string, Bundle> bundles;
};

// A bundle on its way from a server, or from the copy that an earlier download has left on the
// device. What does not fit its check sum is refused, and never kept. Main thread only.
class AssetBundleDownload {
 public:
  using Md5 = std::array<std::uint8_t, 16>;
  using CheckSum = std::variant<Md5, std::uint32_t>;  // The second is a CRC-32.

  AssetBundleDownload(const std::string& url, const CheckSum& checkSum);
  ~AssetBundleDownload();
  AssetBundleDownload(const AssetBundleDownload&) = delete;
  AssetBundleDownload& operator=(const AssetBundleDownload&) = delete;

  bool IsDone() const;
  // Empty unless it has failed.
  const std::string& GetErrorText() const;
  // Nullptr until it has succeeded.
  const std::shared_ptr<AssetBundle>& GetBundle() const;

 private:
  struct State;
  std::shared_ptr<State> state_;
};

}  // namespace engine
