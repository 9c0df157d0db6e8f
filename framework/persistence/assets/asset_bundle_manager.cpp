#include "framework/persistence/assets/asset_bundle_manager.h"

#include <algorithm>
#include <utility>

#include "engine/assets/authored_reader.h"
#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/text/encoding.h"
#include "framework/utilities/device/application_helper.h"

namespace Brumbold::AssetManagement {

namespace {

// Retry at growing intervals. Otherwise, downloading a large damaged bundle again and again would
// use up the player's data plan.
constexpr double minRetrySeconds = 5;
constexpr double maxRetrySeconds = 300;

// Whether the asset is the manifest or the mapping. Their bundles have fixed names, because the
// bundles of all other assets are looked up in the mapping.
bool IsManifestOrMapping(const std::string& assetName) {
  return assetName == AssetBundleManager::ManifestAssetName ||
         assetName == AssetBundleManager::MappingAssetName;
}

std::shared_ptr<Error::IError> MakeError(std::string message) {
  return std::make_shared<Error::LogError>(std::string(AssetBundleManager::logCategory),
                                           std::move(message));
}

// Logs a warning. Needed because the errors passed to callbacks aren't logged anywhere.
void Warn(const std::string& message) {
  engine::GetService<engine::Logger>().Log(engine::LogType::Warning,
                                           AssetBundleManager::logCategory, message);
}

engine::AssetBundleDownload::CheckSum ReadHash(const std::string& hash) {
  const std::vector<std::uint8_t> bytes = engine::DecodeHex(hash);
  engine::AssetBundleDownload::Md5 md5;
  if (bytes.size() != md5.size()) {
    throw engine::FormatError("A bundle's hash must have 32 hexadecimal digits.");
  }
  std::copy(bytes.begin(), bytes.end(), md5.begin());
  return md5;
}

}  // namespace

// Downloads bundles in the background. Each call of Update reports the downloads that have ended.
class AssetBundleManager::DefaultDownloader final : public IDownloader {
 public:
  bool IsReady() const override { return true; }

  std::shared_ptr<IHandle> Download(const std::string& baseUrl, const std::string& assetBundleName,
                                    const engine::AssetBundleDownload::CheckSum& checkSum,
                                    DefaultAsynchronousOperation<Bundle> operation) override {
    const std::string url = baseUrl + "/" + assetBundleName;
    if (downloadMap_.contains(url)) {
      throw engine::InvalidOperationError("Already downloading from: " + url);
    }
    const auto entry =
        std::make_shared<Entry>(assetBundleName, url, checkSum, std::move(operation));
    downloadMap_[url] = entry;
    return entry;
  }

  void Update() override {
    // Loop over a copy, because callbacks may start new downloads.
    for (const auto& [url, entry] : std::map(downloadMap_)) {
      if (entry->IsDone()) {
        downloadMap_.erase(url);
        entry->Report();
      }
    }
  }

 private:
  class Entry final : public IHandle {
   public:
    Entry(std::string name, const std::string& url,
          const engine::AssetBundleDownload::CheckSum& checkSum,
          DefaultAsynchronousOperation<Bundle> operation)
        : name_(std::move(name)),
          download_(std::make_unique<engine::AssetBundleDownload>(url, checkSum)),
          operation_(std::move(operation)) {}

    // Also true for a cancelled download.
    bool IsDone() const { return download_ == nullptr || download_->IsDone(); }
    // Reports whether the download has succeeded. Does nothing if it was cancelled.
    void Report() {
      if (download_ == nullptr) {
        return;
      }
      // Clears download_, so that Cancel has no effect while the callbacks run.
      const std::unique_ptr<engine::AssetBundleDownload> download = std::move(download_);
      if (download->GetBundle() != nullptr) {
        operation_.OnComplete(download->GetBundle());
      } else {
        Warn("Failed to download the bundle " + name_ + ": " + download->GetErrorText());
        operation_.OnFailed(MakeError(download->GetErrorText()));
      }
    }
    bool Cancel() override {
      if (download_ == nullptr) {
        return false;
      }
      download_.reset();
      operation_.OnCancel();
      return true;
    }

   private:
    std::string name_;
    // Nullptr once the download has been reported or cancelled.
    std::unique_ptr<engine::AssetBundleDownload> download_;
    DefaultAsynchronousOperation<Bundle> operation_;
  };

  std::map<std::string, std::shared_ptr<Entry>> downloadMap_;
};

// One caller of LoadAsset. Several callers can share a LoadRequest.
class AssetBundleManager::LoadEntry final : public IHandle {
 public:
  LoadEntry(const engine::Type& type,
            DefaultAsynchronousOperation<engine::Ref<engine::Object>> operation)
      : type_(type), operation_(std::move(operation)) {}

  // Passes the asset to the caller, or the part of it that has the requested class, such as a
  // component.
  void Complete(const engine::Ref<engine::Object>& asset) {
    if (const engine::Ref<engine::Object> wanted = engine::FindAsClass(asset, type_)) {
      operation_.OnComplete(wanted);
    } else if (asset.As<engine::SceneObject>()) {
      operation_.OnFailed(
          MakeError("Cannot find component of type: " + type_.GetShortName() + ": on SceneObject"));
    } else {
      operation_.OnFailed(MakeError(
          "Cannot convert requested object type: Requested type: " + type_.GetShortName() +
          ": Recieved type: " + engine::TypeOfObject(*asset).GetShortName()));
    }
  }
  bool Cancel() override {
    if (!waiting_) {
      return false;
    }
    StopWaiting();
    operation_.OnCancel();
    return true;
  }

  // Whether the caller still needs a result. Call StopWaiting before reporting one, so that each
  // caller gets only one.
  bool IsWaiting() const { return waiting_; }
  void StopWaiting() { waiting_ = false; }
  const DefaultAsynchronousOperation<engine::Ref<engine::Object>>& GetOperation() const {
    return operation_;
  }

 private:
  const engine::Type& type_;
  DefaultAsynchronousOperation<engine::Ref<engine::Object>> operation_;
  bool waiting_ = true;
};

struct AssetBundleManager::LoadRequest {
  // Reports the result to all callers, in the order of their requests. If a caller's callback
  // throws, the exception is reported to that caller, and the others still get the result.
  template <typename Report>
  void Finish(const Report& report) {
    finished = true;
    const std::vector<std::shared_ptr<LoadEntry>> callers = std::exchange(entries, {});
    for (const std::shared_ptr<LoadEntry>& caller : callers) {
      if (!caller->IsWaiting()) {
        continue;
      }
      caller->StopWaiting();
      try {
        report(*caller);
      } catch (...) {
        caller->GetOperation().OnException(std::current_exception());
      }
    }
  }
  bool HasWaitingCallers() const {
    return std::ranges::any_of(entries, [](const auto& entry) { return entry->IsWaiting(); });
  }
  void Fail(const std::string& message) {
    if (IsManifestOrMapping(assetName)) {
      // Log this, because nothing else would explain why the manager never becomes ready.
      Warn(message);
    }
    Finish([&](const LoadEntry& entry) { entry.GetOperation().OnFailed(MakeError(message)); });
  }
  void Cancel() {
    Finish([](const LoadEntry& entry) { entry.GetOperation().OnCancel(); });
  }

  std::string assetName;
  std::vector<std::shared_ptr<LoadEntry>> entries;
  bool finished = false;
};

void AssetBundleManager::Setup(const std::string& baseUrl, std::uint32_t crc) {
  Setup(std::make_unique<DefaultDownloader>(), baseUrl, crc);
}

void AssetBundleManager::Setup(std::unique_ptr<IDownloader> downloader, const std::string& baseUrl,
                               std::uint32_t crc) {
  if (downloader_ != nullptr) {
    throw engine::InvalidOperationError("Asset Bundle Manager has already been set up");
  }
  downloader_ = std::move(downloader);
  url_ = baseUrl;
  manifestCrc_ = crc;
  LoadManifestAndMapping();
}

void AssetBundleManager::LoadManifestAndMapping() {
  // The mapping's bundle has to wait for the manifest, which contains its hash.
  LoadAsset<engine::AssetBundleManifest>(
      std::string(ManifestAssetName),
      [this](const engine::Ref<engine::AssetBundleManifest>& manifest) {
        manifest_ = manifest;
        LoadMapping();
      });
}

void AssetBundleManager::LoadMapping() {
  LoadAsset<AssetBundleMapping>(
      std::string(MappingAssetName),
      [this](const engine::Ref<AssetBundleMapping>& mapping) { mapping_ = mapping; });
}

void AssetBundleManager::SetDownloadErrorHandler(std::shared_ptr<IErrorHandler> handler) {
  if (handler != nullptr && errorHandler_ != nullptr) {
    throw engine::InvalidOperationError("Download error handler has already been set");
  }
  errorHandler_ = std::move(handler);
}

std::string AssetBundleManager::GetManifestAssetBundleName() {
  return ApplicationHelper::GetCurrentPlatformName();
}

const AssetBundleMapping::Value* AssetBundleManager::FindMapping(
    const std::string& assetName) const {
  if (!mapping_) {
    throw engine::InvalidOperationError(
        "Cannot get an asset name before the asset mapping data has been loaded. Check 'Ready' "
        "before loading assets.");
  }
  return mapping_->Find(assetName);
}

std::string AssetBundleManager::FindAssetBundleName(const std::string& assetName) const {
  if (assetName == ManifestAssetName) {
    return GetManifestAssetBundleName();
  }
  if (assetName == MappingAssetName) {
    return std::string(MappingAssetBundleName);
  }
  const AssetBundleMapping::Value* const place = FindMapping(assetName);
  return place != nullptr ? place->bundleName : std::string();
}

std::string AssetBundleManager::FindAssetExtension(const std::string& assetName) const {
  if (IsManifestOrMapping(assetName)) {
    return {};
  }
  const AssetBundleMapping::Value* const place = FindMapping(assetName);
  return place != nullptr ? place->extension : std::string();
}

bool AssetBundleManager::ContainsAsset(const std::string& assetName) const {
  if (!IsReady()) {
    throw engine::InvalidOperationError("AssetBundleManager is not yet ready");
  }
  return !FindAssetBundleName(assetName).empty();
}

// Returns the asset's own bundle, followed by those that the manifest lists as its dependencies.
std::vector<std::string> AssetBundleManager::GetAssetBundleDependencies(
    const std::string& assetName) const {
  if (!ContainsAsset(assetName)) {
    throw engine::InvalidOperationError(
        "Invalid call to GetAssetBundleDependencies: Asset: " + assetName + ": not found");
  }
  const std::string bundleName = FindAssetBundleName(assetName);
  std::vector<std::string> names = {bundleName};
  // The manifest doesn't list its own bundle, which has no dependencies.
  if (bundleName != GetManifestAssetBundleName()) {
    const std::vector<std::string>& dependencies = GetManifestEntry(bundleName).dependencies;
    names.insert(names.end(), dependencies.begin(), dependencies.end());
  }
  return names;
}

const engine::AssetBundleManifest::Bundle& AssetBundleManager::GetManifestEntry(
    const std::string& bundleName) const {
  const auto found = manifest_->bundles.find(bundleName);
  if (found == manifest_->bundles.end()) {
    throw engine::KeyNotFoundError("The manifest has no bundle \"" + bundleName + "\".");
  }
  return found->second;
}

const std::string& AssetBundleManager::GetAssetBundleHash(const std::string& bundleName) const {
  return GetManifestEntry(bundleName).hash;
}

std::shared_ptr<IHandle> AssetBundleManager::LoadAsset(
    const std::string& assetName, const engine::Type& type,
    DefaultAsynchronousOperation<engine::Ref<engine::Object>> operation) {
  std::shared_ptr<LoadRequest>& request = loadRequestMap_[assetName];
  if (request == nullptr) {
    request = std::make_shared<LoadRequest>();
    request->assetName = assetName;
  }
  if (request->finished) {
    throw engine::InvalidOperationError(
        "It's not possible to load an asset during its own operation actions");
  }
  // OnFrame loads the asset and calls the operation's callbacks.
  const auto entry = std::make_shared<LoadEntry>(type, std::move(operation));
  request->entries.push_back(entry);
  return entry;
}

void AssetBundleManager::OnFrame() {
  if (downloader_ == nullptr) {
    return;
  }
  if (downloader_->IsReady()) {
    downloader_->Update();
  }
  // Loop over a copy, because callbacks may add or cancel requests.
  for (const auto& [name, request] : std::map(loadRequestMap_)) {
    // Drop requests that nobody waits for. Otherwise, a failing server would be asked forever.
    const bool hasEnded = request->finished || !request->HasWaitingCallers() || TryFinish(*request);
    // While this loop was running, a callback may have cancelled and removed this request, and
    // another one may have requested the asset again. Keep that new request.
    if (hasEnded && loadRequestMap_.contains(name) && loadRequestMap_.at(name) == request) {
      loadRequestMap_.erase(name);
    }
  }
}

bool AssetBundleManager::TryFinish(LoadRequest& request) {
  engine::Ref<engine::Object> asset;
  try {
    const std::string bundleName = FindAssetBundleName(request.assetName);
    if (bundleName.empty()) {
      // Exceptions of the callbacks don't reach the handler below, because Fail catches them.
      request.Fail("No bundle has the asset: " + request.assetName);
      return true;
    }
    if (!TryLoadBundles(GetBundleWithDependencies(bundleName))) {
      // The bundles are still being downloaded. Try again in the next frame.
      return false;
    }
    asset = LoadFromBundle(bundleName, GetNameInBundle(request.assetName));
  } catch (...) {
    const std::exception_ptr exception = std::current_exception();
    // Log mistakes in data files, because most callers wouldn't report them.
    engine::GetService<engine::Logger>().LogException(exception, engine::Ref<engine::Object>(this));
    request.Finish(
        [&exception](const LoadEntry& entry) { entry.GetOperation().OnException(exception); });
    return true;
  }
  if (asset) {
    request.Finish([&asset](LoadEntry& entry) { entry.Complete(asset); });
  } else {
    request.Fail("The bundle lacks the asset: " + request.assetName);
  }
  return true;
}

std::string AssetBundleManager::GetNameInBundle(const std::string& assetName) const {
  const std::string extension = FindAssetExtension(assetName);
  return extension.empty() ? assetName : assetName + "." + extension;
}

std::vector<std::string> AssetBundleManager::GetBundleWithDependencies(
    const std::string& bundleName) const {
  std::vector<std::string> names = {bundleName};
  // The loop also visits the names that it adds, to find indirect dependencies.
  for (std::size_t index = 0; index < names.size(); ++index) {
    if (names[index] == GetManifestAssetBundleName()) {
      // The manifest doesn't list its own bundle, which has no dependencies.
      continue;
    }
    for (const std::string& dependency : GetManifestEntry(names[index]).dependencies) {
      if (std::ranges::count(names, dependency) == 0) {
        names.push_back(dependency);
      }
    }
  }
  return names;
}

bool AssetBundleManager::TryLoadBundles(const std::vector<std::string>& bundleNames) {
  bool allLoaded = true;
  for (const std::string& name : bundleNames) {
    if (assetBundleMap_.contains(name)) {
      continue;
    }
    allLoaded = false;
    if (!assetBundleDownloadMap_.contains(name)) {
      Download(name);
    }
  }
  return allLoaded;
}

engine::Ref<engine::Object> AssetBundleManager::LoadFromBundle(const std::string& bundleName,
                                                               const std::string& assetName) const {
  // Called for each reference in the asset to another asset. If it finds nothing, the resource
  // library looks for the referenced asset in the game's own resources.
  const auto findReferencedAsset = [&](const std::string& name) -> engine::Ref<engine::Object> {
    for (const std::string& bundle : GetBundleWithDependencies(bundleName)) {
      if (const engine::Ref<engine::Object> found = LoadFromBundle(bundle, name)) {
        return found;
      }
    }
    return {};
  };
  // A Finder only refers to its function, so the lambda needs a variable of its own.
  const engine::ResourceLibrary::Finder finder = findReferencedAsset;
  return engine::GetService<engine::ResourceLibrary>().ReadWithFinder(
      &finder, [&] { return assetBundleMap_.at(bundleName)->LoadAsset(assetName); });
}

void AssetBundleManager::Download(const std::string& bundleName) {
  DefaultAsynchronousOperation<Bundle> operation([this, bundleName](const Bundle& bundle) {
    assetBundleMap_[bundleName] = bundle;
    retrySeconds_.erase(bundleName);
    assetBundleDownloadMap_.erase(bundleName);
  });
  operation.failedAction.Add([this, bundleName](const std::shared_ptr<Error::IError>& error) {
    error->Log();
    OnDownloadFailed(bundleName);
  });
  operation.exceptionAction.Add([this, bundleName](const auto&) { OnDownloadFailed(bundleName); });
  operation.cancelAction.Add([this, bundleName] {
    // Otherwise, these requests would start the download again.
    CancelRequestsNeeding(bundleName);
    assetBundleDownloadMap_.erase(bundleName);
  });
  // The manifest contains the hashes of all other bundles. Its own checksum was passed to Setup.
  const engine::AssetBundleDownload::CheckSum checkSum =
      bundleName == GetManifestAssetBundleName()
          ? engine::AssetBundleDownload::CheckSum(manifestCrc_)
          : ReadHash(GetAssetBundleHash(bundleName));
  assetBundleDownloadMap_[bundleName] =
      downloader_->Download(url_, bundleName, checkSum, std::move(operation));
}

void AssetBundleManager::OnDownloadFailed(const std::string& bundleName) {
  // The bundle isn't downloaded again as long as it is in assetBundleDownloadMap_.
  const auto allowRetry = [self = engine::Ref<AssetBundleManager>(this), bundleName] {
    if (self) {
      self->assetBundleDownloadMap_.erase(bundleName);
    }
  };
  if (errorHandler_ == nullptr) {
    // Starts at 0, so the first delay is minRetrySeconds.
    double& seconds = retrySeconds_[bundleName];
    seconds = std::clamp(2 * seconds, minRetrySeconds, maxRetrySeconds);
    engine::GetService<engine::PlatformQueue>().PostAfter(seconds, allowRetry);
    return;
  }
  Trigger(NotificationDownloadOfAssetBundlesFailed());
  errorHandler_->OnError(*this, "Download of asset bundle failed: " + bundleName, allowRetry);
}

void AssetBundleManager::CancelRequestsNeeding(const std::string& bundleName) {
  // Loop over a copy, because callbacks may add requests.
  for (const auto& [name, request] : std::map(loadRequestMap_)) {
    if (NeedsBundle(name, bundleName)) {
      request->Cancel();
      loadRequestMap_.erase(name);
    }
  }
}

bool AssetBundleManager::NeedsBundle(const std::string& assetName,
                                     const std::string& bundleName) const {
  // Most assets are looked up in the mapping, which may not be loaded yet.
  const bool canFindBundle = IsManifestOrMapping(assetName) || mapping_;
  if (!canFindBundle) {
    return false;
  }
  const std::string containingBundle = FindAssetBundleName(assetName);
  if (containingBundle.empty()) {
    return false;
  }
  const std::vector<std::string> neededBundles = GetBundleWithDependencies(containingBundle);
  return std::ranges::count(neededBundles, bundleName) > 0;
}

void AssetBundleManager::OnShutdown() {
  // Take the requests and downloads out of their maps first, because callbacks may change the maps.
  for (const auto& [name, request] : std::exchange(loadRequestMap_, {})) {
    request->Cancel();
  }
  for (const auto& [name, download] : std::exchange(assetBundleDownloadMap_, {})) {
    Helper::HandleHelper::Cancel(download);
  }
  // This doesn't destroy the assets that were loaded from the bundles.
  assetBundleMap_.clear();
  Manager::OnShutdown();
}

}  // namespace Brumbold::AssetManagement
