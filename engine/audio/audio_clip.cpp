#include "engine/audio/audio_clip.h"

#include "engine/type/type_builder.h"

namespace engine {

void AudioClip::Describe(TypeBuilder<AudioClip>& type) {
  type.Base<DataAsset>();
  type.Member("length", &AudioClip::length);
}
ENGINE_REGISTER_TYPE(AudioClip);

}  // namespace engine
