#include "framework/ui/binding/pictures/ui_video_player_populator.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/http_client.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

// Downloads a video to the cache. Locks the cache file meanwhile, so that two video players can't
// write to it at the same time.
class UiVideoPlayerPopulator::Download final : public std::enable_shared_from_this<Download> {
 public:
  using FilePath = std::shared_ptr<Cache::CacheManager::IFilePath>;

  Download(const engine::Ref<UiVideoPlayerPopulator>& populator, CacheUrlPointer cacheUrl)
      : populator_(populator), cacheUrl_(std::move(cacheUrl)) {}

  void Start(const engine::Ref<Cache::CacheManager>& cache) {
    // If the file is free, this calls OnCacheFileLocked immediately, and returns nullptr.
    lockRequest_ =
        cache->GetPath(cacheUrl_->GetPath(), [download = shared_from_this()](const FilePath& file) {
          download->OnCacheFileLocked(file);
        });
  }

  // Cancels the download. The cache file may stay locked for a moment after this call.
  void Abort() {
    aborted_ = true;
    Helper::HandleHelper::CancelAndMakeDefault(lockRequest_);
    if (exchange_ != nullptr) {
      exchange_->Abort();
    }
  }

 private:
  void OnCacheFileLocked(const FilePath& file) {
    lockRequest_.reset();
    // While this download was waiting for the file, another video player may have downloaded it.
    if (aborted_ || cacheUrl_->IsComplete() || !cacheUrl_->ClearIncomplete()) {
      End(file);
      return;
    }
    engine::HttpRequest request;
    request.address = cacheUrl_->GetUrl();
    request.downloadPath =
        Io::Path::SystemPath::Manipulator::GetAsString(cacheUrl_->GetDownloadPath());
    // Don't limit the size of videos.
    request.maximumBytes = 0;
    try {
      exchange_ = engine::GetService<engine::HttpClient>().Send(
          std::move(request),
          [download = shared_from_this(), file](const engine::HttpResult& result) {
            if (result.IsSuccessful()) {
              download->cacheUrl_->MarkComplete();
            }
            download->End(file);
          });
    } catch (const engine::Error&) {
      // The request can't be sent, usually because the address is invalid.
      End(file);
    }
  }

  void End(const FilePath& file) {
    file->Dispose();
    const bool isStillNeeded = !aborted_ && populator_ && populator_->download_.get() == this;
    if (!isStillNeeded) {
      return;
    }
    populator_->download_.reset();
    if (cacheUrl_->IsComplete()) {
      populator_->PlayFromCache(*cacheUrl_);
    }
  }

  const engine::Ref<UiVideoPlayerPopulator> populator_;
  const CacheUrlPointer cacheUrl_;
  Cache::CacheManager::Handle lockRequest_;
  std::shared_ptr<engine::HttpExchange> exchange_;
  bool aborted_ = false;
};

void UiVideoPlayerPopulator::Describe(engine::TypeBuilder<UiVideoPlayerPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeVideoPlayer>>();
  ENGINE_MEMBERS(UiVideoPlayerPopulator, videoPlayer_);
  type.Member("videoPlayerData", &UiVideoPlayerPopulator::node_);
}

ENGINE_REGISTER_TYPE(UiVideoPlayerPopulator);

bool UiVideoPlayerPopulator::Setup() {
  if (!node_ || !videoPlayer_) {
    return false;
  }
  url_ = StringValue(node_, node_->url, videoPlayer_->GetUrl());
  cacheUrl_ = CacheUrlValue(node_, node_->cacheUrl,
                            std::make_shared<Cache::CacheUrl>(videoPlayer_->GetUrl()));
  videoClip_ = VideoClipValue(node_, node_->videoClip, videoPlayer_->GetClip());
  AddSubscription(videoPlayer_->PrepareCompleted().Subscribe([this] {
    if (node_) {
      node_->OnVideoClipReady();
    }
  }));
  AddSubscription(videoPlayer_->LoopPointReached().Subscribe([this] {
    if (node_) {
      node_->OnVideoEndReached();
    }
  }));
  return true;
}

void UiVideoPlayerPopulator::RegisterObservers() {
  AddSubscription(url_.OnDataValueChanged().Subscribe(
      [this](const std::string& /*from*/, const std::string& to) { OnUrlChanged(to); }));
  AddSubscription(cacheUrl_.OnDataValueChanged().Subscribe(
      [this](const CacheUrlPointer& /*from*/, const CacheUrlPointer& to) {
        OnCacheUrlChanged(to);
      }));
  AddSubscription(videoClip_.OnDataValueChanged().Subscribe(
      [this](const engine::Ref<engine::VideoClip>& /*from*/,
             const engine::Ref<engine::VideoClip>& to) { OnVideoClipChanged(to); }));
}

void UiVideoPlayerPopulator::OnDisabled() {
  BoundPopulator::OnDisabled();
  // If only this component was disabled, the download goes on.
  if (!GetSceneObject()->IsActiveInHierarchy()) {
    AbortCache();
  }
}

void UiVideoPlayerPopulator::AbortCache() {
  const std::shared_ptr<Download> download = std::exchange(download_, nullptr);
  if (download != nullptr) {
    download->Abort();
  }
}

void UiVideoPlayerPopulator::OnUrlChanged(const std::string& url) {
  AbortCache();
  videoPlayer_->SetUrl(url);
  if (!url.empty()) {
    videoPlayer_->Play();
  }
}

void UiVideoPlayerPopulator::OnVideoClipChanged(const engine::Ref<engine::VideoClip>& clip) {
  AbortCache();
  videoPlayer_->SetClip(clip);
  if (clip) {
    videoPlayer_->Play();
  }
}

void UiVideoPlayerPopulator::OnCacheUrlChanged(const CacheUrlPointer& cacheUrl) {
  AbortCache();
  if (!Cache::CacheUrl::Valid(cacheUrl.get())) {
    videoPlayer_->Stop();
  } else if (cacheUrl->IsComplete()) {
    PlayFromCache(*cacheUrl);
  } else {
    // Keep the download alive with a local reference, because Start may reset download_.
    const auto download = std::make_shared<Download>(this, cacheUrl);
    download_ = download;
    download->Start(node_->GetManager()->GetCacheManager());
  }
}

void UiVideoPlayerPopulator::PlayFromCache(const Cache::CacheUrl& cacheUrl) {
  videoPlayer_->SetUrl(Io::Path::SystemPath::Manipulator::GetAsString(cacheUrl.GetPath()));
  videoPlayer_->Play();
}

}  // namespace Brumbold::Ui
