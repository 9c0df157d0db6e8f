#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/data_asset.h"

namespace engine {

class AudioMixer;

// Where audio sources put out their sound. An asset of its own that its mixer lists.
class AudioMixerGroup final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AudioMixerGroup>& type);

  // As the mixer's parameters say; 1 without any.
  float GetVolume() const;

 private:
  friend class AudioMixer;

  // The names of those that change the group's volume, in decibels: its own and that of all sound.
  std::vector<std::string> volumeParameters_;
  Ref<AudioMixer> mixer_;
};

// Groups, and the parameters that the game may change while it runs.
class AudioMixer final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AudioMixer>& type);

  // Empty when the mixer does not expose the parameter.
  std::optional<float> GetFloat(const std::string& parameter) const;
  // False, and nothing changes, when the mixer does not expose the parameter.
  bool SetFloat(const std::string& parameter, float value);

  void OnAfterLoad() override;

  // Empty when there is none of just this name.
  Ref<AudioMixerGroup> FindGroup(std::string_view name) const;

 private:
  std::vector<Ref<AudioMixerGroup>> groups_;
  std::unordered_map<std::string, float> exposedParameters_;
};

}  // namespace engine
