#include "engine/world/video_player.h"

#include <cmath>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace engine {

void VideoPlayer::Describe(TypeBuilder<VideoPlayer>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(VideoPlayer, url_, clip_, playsAutomatically, loops);
}
ENGINE_REGISTER_TYPE(VideoPlayer);

void VideoPlayer::SetUrl(const std::string& url) {
  url_ = url;
  // Clearing the URL doesn't switch back to the clip.
  if (!url.empty()) {
    playsUrl_ = true;
    Rewind();
  }
}

void VideoPlayer::SetClip(const Ref<VideoClip>& clip) {
  clip_ = clip;
  if (clip) {
    playsUrl_ = false;
    Rewind();
  }
}

void VideoPlayer::Stop() {
  playing_ = false;
  Rewind();
}

void VideoPlayer::Rewind() {
  prepared_ = false;
  time_ = 0;
}

void VideoPlayer::OnEnabled() {
  if (playsAutomatically) {
    Play();
  }
}

void VideoPlayer::OnFrame() {
  // The length of a video from a URL is unknown, so such a video never starts.
  const float length = !playsUrl_ && clip_ ? clip_->GetLength() : 0;
  if (!playing_ || length <= 0) {
    return;
  }
  if (!prepared_) {
    prepared_ = true;
    prepareCompleted_.Raise();
    return;
  }
  time_ += GetService<FrameTime>().unscaledDeltaTime;
  if (time_ >= length) {
    if (loops) {
      time_ = std::fmod(time_, length);
    } else {
      Stop();
    }
    loopPointReached_.Raise();
  }
}

}  // namespace engine
