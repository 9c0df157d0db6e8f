#include "engine/audio/audio_source.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

double GetTime() {
  return GetService<FrameTime>().preciseUnscaledTime;
}

}  // namespace

void AudioSource::Describe(TypeBuilder<AudioSource>& type) {
  type.Base<Component>();
  type.Member("clip", &AudioSource::clip);
  type.Member("playOnAwake", &AudioSource::playOnAwake);
  type.Member("looped", &AudioSource::looped_);
  type.Member("volume", &AudioSource::volume);
  type.Member("spatialBlend", &AudioSource::spatialBlend);
  type.Member("outputGroup", &AudioSource::outputGroup);
}
ENGINE_REGISTER_TYPE(AudioSource);

void AudioSource::Play(float delaySeconds) {
  if (IsActiveAndEnabled()) {
    playedClip_ = clip;
    startTime_ = GetTime() + std::max(0.0f, delaySeconds);
  }
}

bool AudioSource::IsPlaying() const {
  return playedClip_ && playedClip_ == clip &&
         (looped_ || GetTime() < startTime_ + playedClip_->length);
}

void AudioSource::SetLooped(bool looped) {
  if (IsPlaying() && GetTime() > startTime_ && clip->length > 0) {
    startTime_ = GetTime() - std::fmod(GetTime() - startTime_, clip->length);
  }
  looped_ = looped;
}

void AudioSource::OnEnabled() {
  if (playOnAwake) {
    Play();
  }
}

}  // namespace engine
