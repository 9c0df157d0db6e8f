#pragma once

#include <memory>

#include "engine/assets/data_asset.h"
#include "engine/audio/audio_samples.h"

namespace engine {

// A recorded sound. As a resource it is any OGG or WAV file, by its path without ending.
class AudioClip final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AudioClip>& type);

  // Nothing for a clip that only takes its time.
  const std::shared_ptr<const AudioSamples>& GetSamples() const { return samples_; }
  void SetSamples(AudioSamples samples);

  // Seconds.
  float length = 0;

 private:
  // Shared with the sound device, which may still need them when the clip is gone.
  std::shared_ptr<const AudioSamples> samples_;
};

}  // namespace engine
