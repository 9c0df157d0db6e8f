#pragma once

#include <cstdint>
#include <vector>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"
#include "engine/scene/component.h"

namespace engine {

// Plays one clip at a time, from the position of its object. The time scale does not affect it. A
// clip stops when the source is disabled or its object becomes inactive.
class AudioSource final : public Component {
 public:
  static void Describe(TypeBuilder<AudioSource>& type);

  // Plays the clip from its beginning, even if it is already playing. Does nothing without a clip.
  void Play(float delaySeconds = 0);
  void Stop() { playedClip_ = nullptr; }

  // True from the call of Play until the clip has ended, even during the delay.
  bool IsPlaying() const;
  // Whether the source never played, was stopped, or now has a different clip. False if the clip
  // played to its end.
  bool IsStopped() const { return !playedClip_ || playedClip_ != clip; }

  bool IsLooped() const { return looped_; }
  // If you switch looping off, the clip still plays to its end.
  void SetLooped(bool looped);

  // Returns all active sources, in no particular order.
  static const std::vector<AudioSource*>& GetAllActive();
  // The ID of the latest call of Play. Every call gets a new ID.
  std::uint64_t GetPlayId() const { return playId_; }
  // How much of the clip has played, including all repetitions; negative during a delay.
  double GetPlayedSeconds() const;
  // How much faster and higher the clip sounds; 1 leaves it unchanged.
  float GetPitch() const { return pitch_; }
  // Values below 0.01 are raised to 0.01. A playing clip continues at its current position.
  void SetPitch(float pitch);

  void OnEnabled() override;
  void OnDisabled() override;

  // Setting another clip stops the current one.
  Ref<AudioClip> clip;
  // Whether the clip plays each time that the source is enabled.
  bool playOnAwake = true;
  // 0 to 1.
  float volume = 1;
  // How much the sound depends on the position of the object: with 0, it is equally loud
  // everywhere; with 1, it comes from the object.
  float spatialBlend = 0;
  // Without a group the sound goes straight to the output.
  Ref<AudioMixerGroup> outputGroup;

 private:
  bool looped_ = false;
  float pitch_ = 1;
  std::uint64_t playId_ = 0;
  // The source's index in the list of active sources.
  std::size_t activeIndex_ = 0;
  Ref<AudioClip> playedClip_;
  // The time at which the clip began, or will begin after a delay.
  double startTime_ = 0;
};

}  // namespace engine
