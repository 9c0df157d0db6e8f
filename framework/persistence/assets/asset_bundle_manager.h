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

// Loads assets out of bundles on a server. A manifest lists the bundles and what each needs, a
// mapping tells which one holds an asset. Each bundle is downloaded once, with all that it needs,
// and kept until the shut-down. Where there is such a manager the asset manager asks it first.
//
// What the assets of a bundle refer to is looked for in that bundle, then in those that it needs,
// and only then among the game's resources.
//
// Nothing happens before Setup. A download that fails is tried again after some seconds, ever more
// with each failure, or, with an error handler, when that asks for it.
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
    // The operation is never answered inside the call.
    virtual std::shared_ptr<IHandle> Download(const std::string& baseUrl,
                                              const std::string& assetBundleName,
                                              const engine::AssetBundleDownload::CheckSum& checkSum,
                                              DefaultAsynchronousOperation<Bundle> operation) = 0;
    // Once in every frame.
    virtual void Update() = 0;
  };
  class DefaultDownloader;

  class IErrorHandler {
   public:
    virtual ~IErrorHandler() = default;

    // The download is tried again after the recovery has been called.
    virtual void OnError(BaseManager& manager, const std::string& message,
                         std::function<void()> recovery) = 0;
  };

  // An invalid-operation error the second time.
  void Setup(const std::string& baseUrl, std::uint32_t crc);
  void Setup(std::unique_ptr<IDownloader> downloader, const std::string& baseUrl,
             std::uint32_t crc);
  // Nullptr takes the present one away; only then another one can be set.
  void SetDownloadErrorHandler(std::shared_ptr<IErrorHandler> handler);

  // Whether the manifest and the mapping are there. The queries below need them.
  bool IsReady() const { return manifest_ && mapping_; }
  bool ContainsAsset(const std::string& assetName) const;
  // Both are empty when there is none. Those of the manifest and the mapping are known at once.
  std::string FindAssetBundleName(const std::string& assetName) const;
  std::string FindAssetExtension(const std::string& assetName) const;
  // The bundle that holds the asset, then those that it needs.
  std::vector<std::string> GetAssetBundleDependencies(const std::string& assetName) const;
  // As hexadecimal digits.
  const std::string& GetAssetBundleHash(const std::string& bundleName) const;

  // Who asks for the same asset at the same time shares one load. An object template stands for its
  // component of the wanted class.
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

  static std::string GetManifestAssetBundleName();
  // Nullptr when the asset is not known.
  const AssetBundleMapping::Value* FindMapping(const std::string& assetName) const;
  const engine::AssetBundleManifest::Bundle& GetManifestEntry(const std::string& bundleName) const;

  // Returns whether the request has ended.
  bool Update(LoadRequest& request);
  // The bundle, then all that it needs, also by way of others. Bundles may need each other.
  std::vector<std::string> FindNeeded(const std::string& bundleName) const;
  // Whether all of them are there. Those that are not will be.
  bool TryGetAssetBundles(const std::vector<std::string>& bundleNames);
  // Those that it needs must be there.
  engine::Ref<engine::Object> LoadFromBundle(const std::string& bundleName,
                                             const std::string& assetName) const;
  void Download(const std::string& bundleName);
  void OnDownloadFailed(const std::string& bundleName);
  void CancelRequestsOf(const std::string& bundleName);

  std::string url_;
  std::uint32_t manifestCrc_ = 0;
  std::unique_ptr<IDownloader> downloader_;
  engine::Ref<engine::AssetBundleManifest> manifest_;
  engine::Ref<AssetBundleMapping> mapping_;
  std::map<std::string, std::shared_ptr<LoadRequest>> loadRequestMap_;
  std::map<std::string, Bundle> assetBundleMap_;
  // Those that wait for an error handler stay here.
  std::map<std::string, std::shared_ptr<IHandle>> assetBundleDownloadMap_;
  // After the last failure of each one that has not come yet.
  std::map<std::string, double> retrySeconds_;
  std::shared_ptr<IErrorHandler> errorHandler_;
};

}  // namespace Brumbold::AssetManagement
