#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/data_asset.h"

namespace engine {

class AudioMixer;

// A group of audio sources with a common volume. Each group is an asset of its own. The AudioMixer
// lists its groups.
class AudioMixerGroup final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AudioMixerGroup>& type);

  // Calculated from the mixer's parameters; 1 if there are none.
  float GetVolume() const;

 private:
  friend class AudioMixer;

  // The mixer parameters that change the group's volume, in decibels: for example, one for this
  // group and one for all sounds.
  std::vector<std::string> volumeParameters_;
  Ref<AudioMixer> mixer_;
};

// A set of AudioMixerGroups, with the parameters that the game may change while it runs, such as
// volumes.
class AudioMixer final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AudioMixer>& type);

  // Empty if the mixer has no such parameter.
  std::optional<float> GetFloat(const std::string& parameter) const;
  // Returns false and changes nothing if the mixer has no such parameter.
  bool SetFloat(const std::string& parameter, float value);

  void OnAfterLoad() override;

  // Empty if no group has exactly this name.
  Ref<AudioMixerGroup> FindGroup(std::string_view name) const;

 private:
  std::vector<Ref<AudioMixerGroup>> groups_;
  std::unordered_map<std::string, float> exposedParameters_;
};

}  // namespace engine
