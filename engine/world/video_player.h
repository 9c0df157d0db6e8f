#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/world/video_clip.h"

namespace engine {

// Only simulates a video: it shows no picture and plays no sound, but keeps the time and raises the
// events. This needs a clip with a known length. For a URL, no events are raised.
class VideoPlayer final : public Component {
 public:
  static void Describe(TypeBuilder<VideoPlayer>& type);

  // Plays the URL or the clip, whichever was set last. Clearing one does not switch to the other.
  const std::string& GetUrl() const { return url_; }
  void SetUrl(const std::string& url);
  const Ref<VideoClip>& GetClip() const { return clip_; }
  void SetClip(const Ref<VideoClip>& clip);

  void Play() { playing_ = true; }
  // Stops the video and rewinds it to the beginning.
  void Stop();
  bool IsPlaying() const { return playing_; }

  // Raised before the video starts, but not when it loops.
  Event<>& PrepareCompleted() { return prepareCompleted_; }
  // Raised at the end of the video, also when it loops.
  Event<>& LoopPointReached() { return loopPointReached_; }

  void OnEnabled() override;
  void OnFrame() override;

  bool playsAutomatically = true;
  bool loops = false;

 private:
  void Rewind();

  std::string url_;
  Ref<VideoClip> clip_;
  bool playsUrl_ = false;
  bool playing_ = false;
  bool prepared_ = false;
  float time_ = 0;
  EventSource<> prepareCompleted_;
  EventSource<> loopPointReached_;
};

}  // namespace engine
