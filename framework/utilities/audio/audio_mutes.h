#pragma once

#include <array>
#include <set>
#include <string>
#include <string_view>

#include "framework/kernel/notification.h"

namespace Brumbold {

// The kinds of sound that players can mute separately.
enum class AudioCategory { Sfx = 0, Music = 1, All = 2 };

// The names that a category has in the master mixer and in the preferences. Get throws
// ArgumentError for an invalid category.
struct AudioCategoryNames {
  static const AudioCategoryNames& Get(AudioCategory category);

  // Names in the master mixer.
  std::string mixerGroup;
  std::string volumeParameter;
  // The key of the preference that is 1 while the player has muted the category.
  std::string preferenceKey;
};

// The reasons why a category is muted. The category stays muted until all of them are removed.
class MuteReasons {
 public:
  // These functions return whether the set of reasons has changed.
  bool AddReason(const std::string& reason) { return reasons_.insert(reason).second; }
  bool RemoveReason(const std::string& reason) { return reasons_.erase(reason) != 0; }
  bool SetReason(const std::string& reason, bool muted) {
    return muted ? AddReason(reason) : RemoveReason(reason);
  }

  bool IsMutedForReason(const std::string& reason) const { return reasons_.contains(reason); }
  bool IsMuted() const { return !reasons_.empty(); }

 private:
  std::set<std::string> reasons_;
};

// A service with the mute reasons of all categories. Starts with the player's stored preferences.
class AudioMutes {
 public:
  // This reason means that the player has muted the category in the settings.
  static constexpr const char* muteReason = "PlayerPreferences";

  AudioMutes();

  MuteReasons& Get(AudioCategory category);

 private:
  std::array<MuteReasons, 3> reasons_;
};

// Published when a reason for muting a category is added or removed. `mute` tells whether the
// category is muted now.
class NotificationUpdateAudioMuteStatus final : public NotificationManagement::BaseNotification {
 public:
  NotificationUpdateAudioMuteStatus(AudioCategory audioCategory, bool mute)
      : audioCategory(audioCategory), mute(mute) {}

  const AudioCategory audioCategory;
  const bool mute;
};

}  // namespace Brumbold
