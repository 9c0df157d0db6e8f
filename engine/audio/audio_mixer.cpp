/*
 * Turns decibel parameters into volume factors. The mixer holds the values and its groups only the
 * names, so OnAfterLoad must link them before GetVolume finds any. GetVolume looks them up at each
 * call, so SetFloat takes effect at the next one.
 */
#include "engine/audio/audio_mixer.h"

#include <cmath>

#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Everything up to this volume is treated as silence.
constexpr float silentDecibels = -80;

}  // namespace

void AudioMixerGroup::Describe(TypeBuilder<AudioMixerGroup>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(AudioMixerGroup, volumeParameters_);
}
ENGINE_REGISTER_TYPE(AudioMixerGroup);

float AudioMixerGroup::GetVolume() const {
  // The factors are multiplied: parameters at -20 and -40 decibels give 0.1 * 0.01 = 0.001. One at
  // -80 or below silences the group.
  float volume = 1;
  for (const std::string& parameter : volumeParameters_) {
    // A missing mixer or parameter counts as 0 decibels, a factor of 1.
    const float decibels = mixer_ ? mixer_->GetFloat(parameter).value_or(0) : 0;
    // An increase by 20 decibels makes the samples ten times as large.
    volume *= decibels > silentDecibels ? std::pow(10.0f, decibels / 20) : 0;
  }
  return volume;
}

void AudioMixer::Describe(TypeBuilder<AudioMixer>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(AudioMixer, groups_, exposedParameters_);
}
ENGINE_REGISTER_TYPE(AudioMixer);

void AudioMixer::OnAfterLoad() {
  for (const Ref<AudioMixerGroup>& group : groups_) {
    if (group) {
      group->mixer_ = Ref<AudioMixer>(this);
    }
  }
}

std::optional<float> AudioMixer::GetFloat(const std::string& parameter) const {
  const auto found = exposedParameters_.find(parameter);
  return found != exposedParameters_.end() ? std::optional(found->second) : std::nullopt;
}

bool AudioMixer::SetFloat(const std::string& parameter, float value) {
  const auto found = exposedParameters_.find(parameter);
  if (found == exposedParameters_.end()) {
    return false;
  }
  found->second = value;
  return true;
}

// If several groups share the name, the first in the list wins.
Ref<AudioMixerGroup> AudioMixer::FindGroup(std::string_view name) const {
  for (const Ref<AudioMixerGroup>& group : groups_) {
    if (group && group->GetName() == name) {
      return group;
    }
  }
  return {};
}

}  // namespace engine
