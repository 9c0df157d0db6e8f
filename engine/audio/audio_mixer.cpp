#include "engine/audio/audio_mixer.h"

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(AudioMixerGroup);

void AudioMixer::Describe(TypeBuilder<AudioMixer>& type) {
  type.Base<DataAsset>();
  type.Member("groups", &AudioMixer::groups_);
  type.Member("exposedParameters", &AudioMixer::exposedParameters_);
}
ENGINE_REGISTER_TYPE(AudioMixer);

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

Ref<AudioMixerGroup> AudioMixer::FindGroup(std::string_view name) const {
  for (const Ref<AudioMixerGroup>& group : groups_) {
    if (group && group->GetName() == name) {
      return group;
    }
  }
  return {};
}

}  // namespace engine
