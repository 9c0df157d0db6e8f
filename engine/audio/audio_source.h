#pragma once

#include <cstdint>
#include <vector>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"
#include "engine/scene/component.h"

namespace engine {

// Plays one clip at a time, from the place of its object. Clips take their time while frames run,
// whatever the time scale. A source that is disabled or inactive is silent, and stops when it
// becomes so.
class AudioSource final : public Component {
 public:
  static void Describe(TypeBuilder<AudioSource>& type);

  // From the clip's beginning, also when it plays already. Nothing happens without a clip.
  void Play(float delaySeconds = 0);
  void Stop() { playedClip_ = nullptr; }

  // True from the call of Play on, so while a delay still runs, until the clip has ended.
  bool IsPlaying() const;
  // Never played, stopped, or with another clip since. A clip that has ended was not stopped.
  bool IsStopped() const { return !playedClip_ || playedClip_ != clip; }

  bool IsLooped() const { return looped_; }
  // A clip that no longer loops still ends its present round.
  void SetLooped(bool looped);

  // All that are active, in no order.
  static const std::vector<AudioSource*>& GetAllActive();
  // Another one for each call of Play.
  std::uint64_t GetPlayId() const { return playId_; }
  // Of the clip, since its beginning; negative while a delay runs.
  double GetPlayedSeconds() const;
  // How fast the clip plays, and how high it sounds.
  float GetPitch() const { return pitch_; }
  // Held to at least 0.01. The clip goes on from where it is.
  void SetPitch(float pitch);

  void OnEnabled() override;
  void OnDisabled() override;

  // Another clip ends what plays.
  Ref<AudioClip> clip;
  // Whether the clip plays each time that the source is enabled.
  bool playOnAwake = true;
  // 0 to 1.
  float volume = 1;
  // From 0, heard the same everywhere, to 1, heard from the place of the object.
  float spatialBlend = 0;
  // Without a group the sound goes straight to the output.
  Ref<AudioMixerGroup> outputGroup;

 private:
  bool looped_ = false;
  float pitch_ = 1;
  std::uint64_t playId_ = 0;
  // Where it is among the active ones.
  std::size_t activeIndex_ = 0;
  Ref<AudioClip> playedClip_;
  // When the clip began, or will begin.
  double startTime_ = 0;
};

}  // namespace engine
