#pragma once

#include <memory>

#include "engine/assets/data_asset.h"
#include "engine/audio/audio_samples.h"

namespace engine {

// A recorded sound. As a resource, it is an OGG or WAV file.
class AudioClip final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AudioClip>& type);

  // Nullptr for a silent clip that only has a length.
  const std::shared_ptr<const AudioSamples>& GetSamples() const { return samples_; }
  void SetSamples(AudioSamples samples);

  // Seconds.
  float length = 0;

 private:
  // Shared with the sound device, which may still play them after the clip was destroyed.
  std::shared_ptr<const AudioSamples> samples_;
};

}  // namespace engine
