/*
 * Maps each audio category to its mixer and preference names, and keeps one set of mute reasons
 * per category. The constructor fills these sets from the stored preferences, so a category that
 * the player has muted is muted as soon as the service exists.
 */
#include "framework/utilities/audio/audio_mutes.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/preference_store.h"

namespace Brumbold {

const AudioCategoryNames& AudioCategoryNames::Get(AudioCategory category) {
  static const AudioCategoryNames sfx{"MasterSfx", "MasterSfxVolume", "muteSfxKey"};
  static const AudioCategoryNames music{"MasterMusic", "MasterMusicVolume", "muteMusicKey"};
  static const AudioCategoryNames all{"Master", "MasterVolume", "muteAllKey"};
  switch (category) {
    case AudioCategory::Sfx:
      return sfx;
    case AudioCategory::Music:
      return music;
    case AudioCategory::All:
      return all;
  }
  throw engine::ArgumentError("Invalid category=" + std::to_string(static_cast<int>(category)));
}

AudioMutes::AudioMutes() {
  engine::PreferenceStore& preferences = engine::GetService<engine::PreferenceStore>();
  for (const AudioCategory category :
       {AudioCategory::All, AudioCategory::Music, AudioCategory::Sfx}) {
    Get(category).SetReason(
        muteReason, preferences.GetInt(AudioCategoryNames::Get(category).preferenceKey) != 0);
  }
}

MuteReasons& AudioMutes::Get(AudioCategory category) {
  // Throws if the category is invalid.
  AudioCategoryNames::Get(category);
  // The enumerators double as array indices, so Sfx = 0, Music = 1 and All = 2 must match the
  // three elements of reasons_.
  return reasons_[static_cast<std::size_t>(category)];
}

}  // namespace Brumbold
