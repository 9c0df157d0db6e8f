#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset_bundle.h"
#include "framework/kernel/asynchronous_operation.h"
#include "framework/kernel/handle.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/assets/asset_bundle_mapping.h"

namespace Brumbold::AssetManagement {

class NotificationDownloadOfAssetBundlesFailed final
    : public NotificationManagement::BaseNotification {};

// Loads assets from bundles on a server. Each bundle is downloaded when it is first needed, and
// kept until the shutdown. If the game has this manager, AssetManager looks for assets here first.
//
// The server also has two lists. The manifest lists the bundles and their dependencies, and the
// mapping tells which bundle contains an asset.
class AssetBundleManager final : public Manager {
 public:
  ENGINE_BASES(AssetBundleManager, Manager);

  static constexpr std::string_view logCategory = "Brumbold.AssetManagement.AssetBundleManager";

  using Bundle = std::shared_ptr<engine::AssetBundle>;

  static constexpr std::string_view ManifestAssetName = "AssetBundleManifest";
  static constexpr std::string_view MappingAssetBundleName = "assetbundle_mapping";
  static constexpr std::string_view MappingAssetName = "data_assetbundle_mapping";

  class IDownloader {
   public:
    virtual ~IDownloader() = default;

    virtual bool IsReady() const = 0;
    // Starts a download. Must not call the operation's callbacks before it returns, because the
    // manager has to store the returned handle first.
    virtual std::shared_ptr<IHandle> Download(const std::string& baseUrl,
                                              const std::string& assetBundleName,
                                              const engine::AssetBundleDownload::CheckSum& checkSum,
                                              DefaultAsynchronousOperation<Bundle> operation) = 0;
    // Called once per frame.
    virtual void Update() = 0;
  };
  class DefaultDownloader;

  class IErrorHandler {
   public:
    virtual ~IErrorHandler() = default;

    // Call `recovery` to retry the download.
    virtual void OnError(BaseManager& manager, const std::string& message,
                         std::function<void()> recovery) = 0;
  };

  // Nothing is loaded before this is called. Throws InvalidOperationError if it is called again.
  void Setup(const std::string& baseUrl, std::uint32_t crc);
  void Setup(std::unique_ptr<IDownloader> downloader, const std::string& baseUrl,
             std::uint32_t crc);
  // Lets the handler decide when to retry a failed download. Without a handler, it is retried after
  // a few seconds, and after a longer time with each further failure. To replace a handler, first
  // remove the old one by passing nullptr.
  void SetDownloadErrorHandler(std::shared_ptr<IErrorHandler> handler);

  // Whether the manifest and the mapping are loaded. The queries below need them.
  bool IsReady() const { return manifest_ && mapping_; }
  bool ContainsAsset(const std::string& assetName) const;
  // Return an empty string if no bundle contains the asset, or if the asset has no extension.
  std::string FindAssetBundleName(const std::string& assetName) const;
  std::string FindAssetExtension(const std::string& assetName) const;
  // Returns the bundle that contains the asset, followed by its dependencies.
  std::vector<std::string> GetAssetBundleDependencies(const std::string& assetName) const;
  // Returns hexadecimal digits.
  const std::string& GetAssetBundleHash(const std::string& bundleName) const;

  // Loads the asset together with its bundle. Simultaneous requests for the same asset share one
  // load. If TAsset is a component, the asset may be an object template (prefab) with that
  // component.
  template <typename TAsset>
  std::shared_ptr<IHandle> LoadAsset(
      const std::string& assetName,
      const DefaultAsynchronousOperation<engine::Ref<TAsset>>& operation) {
    return LoadAsset(assetName, engine::TypeOf<TAsset>(),
                     DefaultAsynchronousOperation<engine::Ref<engine::Object>>(
                         [operation](const engine::Ref<engine::Object>& asset) {
                           operation.OnComplete(asset.As<TAsset>());
                         },
                         operation));
  }
  std::shared_ptr<IHandle> LoadAsset(
      const std::string& assetName, const engine::Type& type,
      DefaultAsynchronousOperation<engine::Ref<engine::Object>> operation);

  void OnFrame() override;
  void OnShutdown() override;

 private:
  class LoadEntry;
  struct LoadRequest;

  void LoadManifestAndMapping();
  void LoadMapping();

  static std::string GetManifestAssetBundleName();
  // Returns the asset's name followed by its extension, if it has one.
  std::string GetNameInBundle(const std::string& assetName) const;
  // Returns nullptr if no bundle contains the asset.
  const AssetBundleMapping::Value* FindMapping(const std::string& assetName) const;
  const engine::AssetBundleManifest::Bundle& GetManifestEntry(const std::string& bundleName) const;

  // Reports the result of the request if its bundles are loaded, and otherwise starts to download
  // them. Returns whether the request has ended.
  bool TryFinish(LoadRequest& request);
  // Returns the bundle and all of its direct and indirect dependencies. Circular dependencies are
  // allowed.
  std::vector<std::string> GetBundleWithDependencies(const std::string& bundleName) const;
  // Returns whether all of these bundles are loaded, and starts to download the missing ones.
  bool TryLoadBundles(const std::vector<std::string>& bundleNames);
  // The bundle's dependencies must already be loaded. References in the asset are looked up in the
  // same bundle, then in its dependencies, and finally in the game's own resources.
  engine::Ref<engine::Object> LoadFromBundle(const std::string& bundleName,
                                             const std::string& assetName) const;
  void Download(const std::string& bundleName);
  void OnDownloadFailed(const std::string& bundleName);
  void CancelRequestsNeeding(const std::string& bundleName);
  // Whether the asset is in this bundle or in one that depends on it.
  bool NeedsBundle(const std::string& assetName, const std::string& bundleName) const;

  std::string url_;
  std::uint32_t manifestCrc_ = 0;
  std::unique_ptr<IDownloader> downloader_;
  engine::Ref<engine::AssetBundleManifest> manifest_;
  engine::Ref<AssetBundleMapping> mapping_;
  std::map<std::string, std::shared_ptr<LoadRequest>> loadRequestMap_;
  std::map<std::string, Bundle> assetBundleMap_;
  // The downloads that are running, and the failed ones that may not be retried yet.
  std::map<std::string, std::shared_ptr<IHandle>> assetBundleDownloadMap_;
  // The latest retry delay of each bundle that has failed and isn't loaded yet.
  std::map<std::string, double> retrySeconds_;
  std::shared_ptr<IErrorHandler> errorHandler_;
};

}  // namespace Brumbold::AssetManagement
