#include "framework/ui/binding/pictures/ui_data_storage_node_image_url.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/pictures/texture_loader.h"
#include "engine/platform/http_client.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

// Loads one image. The callbacks hold references to this object, so that it exists until the load
// ends. End always unlocks the cache file, because other loads may be waiting for it.
class UiDataStorageNodeImageUrl::Load final : public std::enable_shared_from_this<Load> {
 public:
  using FilePath = std::shared_ptr<Cache::CacheManager::IFilePath>;

  Load(const engine::Ref<UiDataStorageNodeImageUrl>& node, std::string url)
      : node_(node), url_(std::move(url)) {}

  void Start(const engine::Ref<Cache::CacheManager>& cache, const std::string& folder) {
    // If the file is free, this calls OnCacheFileLocked immediately, and returns nullptr.
    lockRequest_ = cache->GetPath(folder, url_, [load = shared_from_this()](const FilePath& file) {
      load->OnCacheFileLocked(file);
    });
  }

  void Download() {
    engine::HttpRequest request;
    request.address = url_;
    try {
      exchange_ = engine::GetService<engine::HttpClient>().Send(
          std::move(request),
          [load = shared_from_this()](const engine::HttpResult& result) { load->Decode(result); });
    } catch (const engine::Error&) {
      // The request can't be sent, usually because the address is invalid.
      End();
    }
  }

  void End() {
    if (ended_) {
      return;
    }
    ended_ = true;
    Helper::HandleHelper::CancelAndMakeDefault(lockRequest_);
    if (exchange_ != nullptr) {
      exchange_->Abort();
    }
    Helper::DisposableHelper::DisposeAndMakeDefault(filePath_);
  }

 private:
  void OnCacheFileLocked(const FilePath& file) {
    lockRequest_.reset();
    if (ended_) {
      file->Dispose();
      return;
    }
    filePath_ = file;
    if (file->Exists()) {
      engine::LoadTexture(Io::Path::SystemPath::Manipulator::GetAsString(file->GetPath()),
                          [load = shared_from_this()](const engine::Ref<engine::Texture>& texture) {
                            load->Finish(texture);
                          });
    } else {
      Download();
    }
  }

  void Decode(const engine::HttpResult& result) {
    if (ended_ || !result.IsSuccessful()) {
      End();
      return;
    }
    const auto bytes = std::make_shared<const std::vector<std::uint8_t>>(result.body);
    engine::LoadTexture(
        bytes, [load = shared_from_this(), bytes](const engine::Ref<engine::Texture>& texture) {
          // Only cache the file if it is a valid image.
          if (!load->ended_ && texture && load->filePath_ != nullptr) {
            // Clear filePath_, so that End doesn't dispose the file a second time.
            const FilePath file = std::exchange(load->filePath_, nullptr);
            file->WriteAndDispose(*bytes);
          }
          load->Finish(texture);
        });
  }

  void Finish(const engine::Ref<engine::Texture>& texture) {
    const bool isStillLoading = !ended_ && node_;
    End();
    if (isStillLoading && texture) {
      node_->SetDownloadedTexture(texture);
    } else {
      Hierarchy::HierarchyHelper::Destroy(texture);
    }
  }

  const engine::Ref<UiDataStorageNodeImageUrl> node_;
  const std::string url_;
  Cache::CacheManager::Handle lockRequest_;
  FilePath filePath_;
  std::shared_ptr<engine::HttpExchange> exchange_;
  bool ended_ = false;
};

void UiDataStorageNodeImageUrl::Describe(engine::TypeBuilder<UiDataStorageNodeImageUrl>& type) {
  type.Base<UiDataStorageNodeRawImage>();
  ENGINE_MEMBERS(UiDataStorageNodeImageUrl, imageUrl, cacheFolder);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeImageUrl);

void UiDataStorageNodeImageUrl::SetUrl(const std::string& url) {
  if (imageUrl.IsAssigned() && imageUrl.GetValue() == url) {
    return;
  }
  imageUrl.SetValue(url);
  Cancel();
  ReadFromCacheOrDownload();
}

void UiDataStorageNodeImageUrl::Unset() {
  Cancel();
  texture.Unset();
  DestroyDownloadedTexture();
  imageUrl.Unset();
}

void UiDataStorageNodeImageUrl::Cancel() {
  const std::shared_ptr<Load> load = std::exchange(load_, nullptr);
  if (load != nullptr) {
    load->End();
  }
}

void UiDataStorageNodeImageUrl::OnShutdown() {
  Cancel();
  DestroyDownloadedTexture();
  UiDataStorageNodeRawImage::OnShutdown();
}

void UiDataStorageNodeImageUrl::ReadFromCacheOrDownload() {
  load_ = std::make_shared<Load>(this, imageUrl.GetValue());
  // Keep the load alive with a local reference, because load_ may be cleared or replaced during the
  // calls below.
  const std::shared_ptr<Load> load = load_;
  if (cacheFolder.IsAssigned()) {
    load->Start(GetManager()->GetCacheManager(), cacheFolder.GetValue());
  } else {
    load->Download();
  }
}

void UiDataStorageNodeImageUrl::SetDownloadedTexture(
    const engine::Ref<engine::Texture>& downloaded) {
  load_.reset();
  const engine::Ref<engine::Texture> previous = std::exchange(downloadedTexture_, downloaded);
  texture.SetValue(downloaded);
  Hierarchy::HierarchyHelper::Destroy(previous);
}

void UiDataStorageNodeImageUrl::DestroyDownloadedTexture() {
  Hierarchy::HierarchyHelper::Destroy(downloadedTexture_);
  downloadedTexture_ = nullptr;
}

}  // namespace Brumbold::Ui
