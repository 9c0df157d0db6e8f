/*
 * Lists the clip settings as named members for the engine's type system, and builds them in code
 * from a few values, while the other settings keep the defaults of their class.
 */
#include "framework/utilities/audio/audio_clip_properties.h"

#include <utility>

#include "engine/type/type_builder.h"
#include "framework/base/type_helper.h"

namespace Brumbold {

void AudioClipProperties::Describe(engine::TypeBuilder<AudioClipProperties>& type) {
  ENGINE_MEMBERS(AudioClipProperties, clipName, playOnAwake, looped, volume, spatialBlend,
                 releaseClipOnCancel, audioMixer, audioMixerGroup);
}

AudioClipProperties::AudioClipProperties(std::string clipName, float spatialBlend, bool looped)
    : clipName(std::move(clipName)), looped(looped), spatialBlend(spatialBlend) {
}

std::string AudioClipProperties::ToString() const {
  return TypeHelper::GetDebugString(*this);
}

void MusicAudioClipProperties::Describe(engine::TypeBuilder<MusicAudioClipProperties>& type) {
  type.Base<AudioClipProperties>();
  ENGINE_MEMBERS(MusicAudioClipProperties, exposedVolumeParameter, regularVolumeValue);
}
ENGINE_REGISTER_TYPE(MusicAudioClipProperties);

// Spatial blend is 1 and looping is off here, but PlayMusic overwrites `looped` each time that it
// starts the track.
MusicAudioClipProperties::MusicAudioClipProperties(std::string clipName)
    : AudioClipProperties(std::move(clipName), 1, false) {
}

}  // namespace Brumbold
