#pragma once

#include <string>

#include "engine/audio/audio_mixer.h"

namespace Brumbold {

// How one clip is to be played. Authored; whoever plays the clip shares the one record.
class AudioClipProperties {
 public:
  static void Describe(engine::TypeBuilder<AudioClipProperties>& type);

  AudioClipProperties() = default;
  AudioClipProperties(std::string clipName, float spatialBlend, bool looped);
  virtual ~AudioClipProperties() = default;

  // The mixer must be there.
  const std::string& GetAudioMixerKey() const { return audioMixer->GetName(); }

  std::string ToString() const;

  // The asset's name.
  std::string clipName;
  bool playOnAwake = true;
  bool looped = false;
  float volume = 1;
  float spatialBlend = 1;
  // Whether the audio source forgets the clip when its playing is cancelled.
  bool releaseClipOnCancel = false;
  // May both be empty.
  engine::Ref<engine::AudioMixer> audioMixer;
  engine::Ref<engine::AudioMixerGroup> audioMixerGroup;
};

class MusicAudioClipProperties final : public AudioClipProperties {
 public:
  static void Describe(engine::TypeBuilder<MusicAudioClipProperties>& type);

  MusicAudioClipProperties() = default;
  explicit MusicAudioClipProperties(std::string clipName);

  // The mixer's parameter for the volume of this piece, and its value in normal playing; decibels.
  std::string exposedVolumeParameter;
  float regularVolumeValue = 0;
};

}  // namespace Brumbold
