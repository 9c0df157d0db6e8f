#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/world/video_clip.h"

namespace engine {

// Keeps the time of a video and tells of it; there is no picture and no sound. Only a clip whose
// length is known gets ready: of an address, nothing is ever heard.
class VideoPlayer final : public Component {
 public:
  static void Describe(TypeBuilder<VideoPlayer>& type);

  // The one of the two that was set last is played. Taking either away stops nothing.
  const std::string& GetUrl() const { return url_; }
  void SetUrl(const std::string& url);
  const Ref<VideoClip>& GetClip() const { return clip_; }
  void SetClip(const Ref<VideoClip>& clip);

  void Play() { playing_ = true; }
  // The next time it begins anew.
  void Stop();
  bool IsPlaying() const { return playing_; }

  // Each time before a video begins.
  Event<>& PrepareCompleted() { return prepareCompleted_; }
  // At the end, also of one that begins anew.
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
