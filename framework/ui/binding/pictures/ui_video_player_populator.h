#pragma once

#include <memory>

#include "engine/world/video_player.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_video_player.h"

namespace Brumbold::Ui {

// Plays a video whenever the game sets a new one in the data node. Until then, the video player
// keeps its original video.
class UiVideoPlayerPopulator final : public BoundPopulator<UiDataStorageNodeVideoPlayer> {
 public:
  static void Describe(engine::TypeBuilder<UiVideoPlayerPopulator>& type);

  void OnDisabled() override;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void Refresh() override {}
  void RegisterObservers() override;

 private:
  using CacheUrlPointer = std::shared_ptr<Cache::CacheUrl>;
  class Download;

  void AbortCache();
  void OnUrlChanged(const std::string& url);
  void OnVideoClipChanged(const engine::Ref<engine::VideoClip>& clip);
  void OnCacheUrlChanged(const CacheUrlPointer& cacheUrl);
  void PlayFromCache(const Cache::CacheUrl& cacheUrl);

  engine::Ref<engine::VideoPlayer> videoPlayer_;
  StringValue url_;
  CacheUrlValue cacheUrl_;
  VideoClipValue videoClip_;
  std::shared_ptr<Download> download_;
};

}  // namespace Brumbold::Ui
