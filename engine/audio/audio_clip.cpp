/*
 * Turns the bytes of .ogg and .wav files into AudioClip assets, each with the decoder registered
 * for its file extension.
 */
#include "engine/audio/audio_clip.h"

#include <string>
#include <utility>

#include "engine/assets/file_asset.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// A FileAssetMaker must be a plain function, so there is one for each `decode`.
template <AudioSamples (*decode)(std::span<const std::uint8_t>)>
Ref<DataAsset> ReadClip(std::string bytes, const std::filesystem::path& /*file*/) {
  // Decode first, so that a FormatError leaves no empty clip behind.
  AudioSamples samples =
      decode({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
  const Ref<AudioClip> clip = CreateDataAsset<AudioClip>();
  clip->SetSamples(std::move(samples));
  return clip;
}

const FileAssetRegistration oggRegistration(".ogg", ReadClip<DecodeOgg>);
const FileAssetRegistration wavRegistration(".wav", ReadClip<DecodeWav>);

}  // namespace

void AudioClip::Describe(TypeBuilder<AudioClip>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(AudioClip, length);
}
ENGINE_REGISTER_TYPE(AudioClip);

void AudioClip::SetSamples(AudioSamples samples) {
  // Replaces the pointer, so a voice that still plays the old samples keeps them.
  samples_ = std::make_shared<const AudioSamples>(std::move(samples));
  // `samples` has been moved from, so ask `samples_`.
  length = samples_->GetLength();
}

}  // namespace engine
