/*
 * Reads and writes the sound and vibration settings in the saved game and passes them on to the
 * sound mute and the device. Apply sends the saved values through the same setters that handle a
 * change by the player. A language change goes to the locale first and then to everything that
 * depends on it.
 */
#include "game/idle/settings.h"

#include <string_view>

#include "framework/base/locale.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/idle/state_changes.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/basic_template_game_manager.h"
#include "template/panels/template_ui_manager.h"

namespace Game {

namespace {

constexpr std::string_view soundEnabledKey = "IdleGameManager_SoundEnabled";
constexpr std::string_view hapticKey = "IdleGameManager_Haptic";

}  // namespace

void Settings::Apply() {
  SetSoundEnabled(IsSoundEnabled());
  SetHapticEnabled(IsHapticEnabled());
}

bool Settings::IsSoundEnabled() const {
  return ReadSavedBoolean(manager_.GetSaveGameManager(), soundEnabledKey, true);
}

void Settings::SetSoundEnabled(bool enabled) {
  manager_.GetSaveGameManager().SetBoolean(soundEnabledKey, enabled);
  if (enabled) {
    soundEnabledMute_.reset();
  } else if (soundEnabledMute_ == nullptr) {
    soundEnabledMute_ = manager_.GetSoundMute().Mute();
  }
}

bool Settings::IsHapticEnabled() const {
  return ReadSavedBoolean(manager_.GetSaveGameManager(), hapticKey, true);
}

void Settings::SetHapticEnabled(bool enabled) {
  // Runs even if the value is unchanged, because Apply relies on it to pass the saved setting to
  // the device.
  Brumbold::HapticFeedback::SetEnabled(enabled);
  // Compare before saving, or the values would always match. Apply passes the saved value, so it
  // causes no vibration.
  if (enabled != IsHapticEnabled()) {
    manager_.GetSaveGameManager().SetBoolean(hapticKey, enabled);
    // Lets the player feel that vibration is on now. Does nothing if it is off.
    Brumbold::HapticFeedback::SelectionVibrate();
  }
}

void Settings::SetLanguage(const std::string& languageCode) {
  const engine::Ref<Template::TemplateDataManager> data = manager_.GetDataManager();
  if (!data->GetSupportedLanguages().contains(languageCode) ||
      languageCode == Brumbold::Locale::GetLanguage()) {
    return;
  }
  Brumbold::Locale::SetLanguage(languageCode);
  data->LanguageChanged();
  manager_.GetUiManager()->LanguageChanged();
  stateChanges_.RequestRefresh();
  // Raised last, so that listeners find the locale, data and panels already switched.
  languageHasChanged_.Raise();
}

}  // namespace Game
