#pragma once

#include <array>
#include <set>
#include <string>
#include <string_view>

#include "framework/kernel/notification.h"

namespace Brumbold {

// What players switch on and off.
enum class AudioCategory { Sfx = 0, Music = 1, All = 2 };

// Where a category is found. An argument error for a value that is none.
struct AudioCategoryNames {
  static const AudioCategoryNames& Get(AudioCategory category);

  // Of the master mixer.
  std::string mixerGroup;
  std::string volumeParameter;
  // Among the application's preferences: 1 while the player wants silence.
  std::string preferenceKey;
};

// Why something is silent. It is heard again when the last reason is gone.
class MuteReasons {
 public:
  // All three return whether something changed.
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

// The mute reasons of all categories, for as long as the application runs. A service; it begins
// with what the player's preferences say.
class AudioMutes {
 public:
  // The player's own.
  static constexpr const char* muteReason = "PlayerPreferences";

  AudioMutes();

  MuteReasons& Get(AudioCategory category);

 private:
  std::array<MuteReasons, 3> reasons_;
};

// A category has become silent, or has not been silenced by all of its reasons any more.
class NotificationUpdateAudioMuteStatus final : public NotificationManagement::BaseNotification {
 public:
  NotificationUpdateAudioMuteStatus(AudioCategory audioCategory, bool mute)
      : audioCategory(audioCategory), mute(mute) {}

  const AudioCategory audioCategory;
  const bool mute;
};

}  // namespace Brumbold
