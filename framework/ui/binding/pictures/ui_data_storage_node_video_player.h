#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// A video from one of three sources: url, cacheUrl or videoClip. The source that was set last is
// played.
class UiDataStorageNodeVideoPlayer final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeVideoPlayer>& type);

  engine::Event<>& VideoClipIsReady() { return videoClipIsReady_; }
  // Raised when the video reaches its end. If the video loops, this happens in each loop.
  engine::Event<>& VideoClipHasReachedEnd() { return videoClipHasReachedEnd_; }

  // Called by UiVideoPlayerPopulator.
  void OnVideoClipReady() const { videoClipIsReady_.Raise(); }
  void OnVideoEndReached() const { videoClipHasReachedEnd_.Raise(); }

  // Streamed from the web.
  StringValue url;
  // Downloaded first, and played from the cache.
  CacheUrlValue cacheUrl;
  VideoClipValue videoClip;

 private:
  engine::EventSource<> videoClipIsReady_;
  engine::EventSource<> videoClipHasReachedEnd_;
};

}  // namespace Brumbold::Ui
