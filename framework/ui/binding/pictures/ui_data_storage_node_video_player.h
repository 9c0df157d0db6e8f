#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// What a video player plays: whichever of the three slots was written last.
class UiDataStorageNodeVideoPlayer final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeVideoPlayer>& type);

  engine::Event<>& VideoClipIsReady() { return videoClipIsReady_; }
  // Each time, also when the video begins anew.
  engine::Event<>& VideoClipHasReachedEnd() { return videoClipHasReachedEnd_; }

  // For the populator.
  void OnVideoClipReady() const { videoClipIsReady_.Raise(); }
  void OnVideoEndReached() const { videoClipHasReachedEnd_.Raise(); }

  // Played from the web.
  StringValue url;
  // Downloaded first, and played from the cache.
  CacheUrlValue cacheUrl;
  VideoClipValue videoClip;

 private:
  engine::EventSource<> videoClipIsReady_;
  engine::EventSource<> videoClipHasReachedEnd_;
};

}  // namespace Brumbold::Ui
