#pragma once

#include <string>

#include "engine/audio/audio_mixer.h"

namespace Brumbold {

// How to play a clip. Defined in data files, and shared by everything that plays this clip.
class AudioClipProperties {
 public:
  static void Describe(engine::TypeBuilder<AudioClipProperties>& type);

  AudioClipProperties() = default;
  AudioClipProperties(std::string clipName, float spatialBlend, bool looped);
  virtual ~AudioClipProperties() = default;

  // Requires that `audioMixer` is set.
  const std::string& GetAudioMixerKey() const { return audioMixer->GetName(); }

  std::string ToString() const;

  // The name of the audio clip's asset.
  std::string clipName;
  bool playOnAwake = true;
  bool looped = false;
  float volume = 1;
  float spatialBlend = 1;
  // Whether to remove the clip from its audio source when the clip is cancelled.
  bool releaseClipOnCancel = false;
  // If audioMixer and audioMixerGroup are empty, the audio manager plays the clip in the master
  // mixer's group for sound effects.
  engine::Ref<engine::AudioMixer> audioMixer;
  engine::Ref<engine::AudioMixerGroup> audioMixerGroup;
};

class MusicAudioClipProperties final : public AudioClipProperties {
 public:
  static void Describe(engine::TypeBuilder<MusicAudioClipProperties>& type);

  MusicAudioClipProperties() = default;
  explicit MusicAudioClipProperties(std::string clipName);

  // The mixer parameter for the volume of this track, and its normal value in decibels.
  std::string exposedVolumeParameter;
  float regularVolumeValue = 0;
};

}  // namespace Brumbold
