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

// Sources remove themselves in OnDisabled, so these pointers stay valid.
struct ActiveSources {
  std::vector<AudioSource*> sources;
  std::uint64_t playCount = 0;
};

}  // namespace

void AudioSource::Describe(TypeBuilder<AudioSource>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(AudioSource, clip, playOnAwake, looped_);
  type.Property("pitch", &AudioSource::GetPitch, &AudioSource::SetPitch);
  ENGINE_MEMBERS(AudioSource, volume, spatialBlend, outputGroup);
}
ENGINE_REGISTER_TYPE(AudioSource);

void AudioSource::Play(float delaySeconds) {
  if (IsActiveAndEnabled()) {
    playedClip_ = clip;
    playId_ = ++GetService<ActiveSources>().playCount;
    startTime_ = GetTime() + std::max(0.0f, delaySeconds);
  }
}

bool AudioSource::IsPlaying() const {
  return playedClip_ && playedClip_ == clip &&
         (looped_ || GetPlayedSeconds() < playedClip_->length);
}

void AudioSource::SetLooped(bool looped) {
  if (IsPlaying() && GetPlayedSeconds() > 0 && clip->length > 0) {
    // Leave out the finished repetitions. Otherwise, the clip would end at once when looping is
    // switched off.
    startTime_ = GetTime() - std::fmod(GetPlayedSeconds(), clip->length) / pitch_;
  }
  looped_ = looped;
}

double AudioSource::GetPlayedSeconds() const {
  const double seconds = GetTime() - startTime_;
  return seconds > 0 ? seconds * pitch_ : seconds;
}

void AudioSource::SetPitch(float pitch) {
  constexpr float minPitch = 0.01f;  // With a pitch of 0, the clip would never end.
  const double played = GetPlayedSeconds();
  pitch_ = std::max(pitch, minPitch);
  if (playedClip_ && played > 0) {
    // Move the start, so that the clip continues at its current position.
    startTime_ = GetTime() - played / pitch_;
  }
}

const std::vector<AudioSource*>& AudioSource::GetAllActive() {
  return GetService<ActiveSources>().sources;
}

void AudioSource::OnDisabled() {
  Stop();
  // Fill the gap with the last source, so that no other source has to move.
  std::vector<AudioSource*>& sources = GetService<ActiveSources>().sources;
  sources.back()->activeIndex_ = activeIndex_;
  sources[activeIndex_] = sources.back();
  sources.pop_back();
}

void AudioSource::OnEnabled() {
  std::vector<AudioSource*>& sources = GetService<ActiveSources>().sources;
  activeIndex_ = sources.size();
  sources.push_back(this);
  if (playOnAwake) {
    Play();
  }
}

}  // namespace engine
