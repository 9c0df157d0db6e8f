#include "game/idle/settings.h"

#include <string_view>

#include "engine/base/services.h"
#include "framework/base/locale.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/economy/saved_values.h"
#include "game/idle/idle_template_game_manager.h"
#include "game/idle/state_changes.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/game_notifications.h"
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
  return ReadSavedBoolean(game_.GetSaveGameManager(), soundEnabledKey, true);
}

void Settings::SetSoundEnabled(bool enabled) {
  game_.GetSaveGameManager().SetBoolean(soundEnabledKey, enabled);
  if (enabled) {
    soundEnabledMute_.reset();
  } else if (soundEnabledMute_ == nullptr) {
    soundEnabledMute_ = game_.GetSoundMute().Mute();
  }
}

bool Settings::IsHapticEnabled() const {
  return ReadSavedBoolean(game_.GetSaveGameManager(), hapticKey, true);
}

void Settings::SetHapticEnabled(bool enabled) {
  Brumbold::HapticFeedback::SetEnabled(enabled);
  if (enabled != IsHapticEnabled()) {
    game_.GetSaveGameManager().SetBoolean(hapticKey, enabled);
    Brumbold::HapticFeedback::SelectionVibrate();
  }
}

void Settings::SetLanguage(const std::string& languageCode) {
  const engine::Ref<Template::TemplateDataManager> data = game_.GetDataManager();
  if (!data->GetSupportedLanguages().contains(languageCode) ||
      languageCode == Brumbold::Locale::GetLanguage()) {
    return;
  }
  Brumbold::Locale::SetLanguage(languageCode);
  engine::Culture::SetCurrent(Brumbold::Locale::GetCultureInfo());
  data->LanguageChanged();
  game_.GetUiManager()->LanguageChanged();
  game_.stateChanges->Mark();
  languageHasChanged_.Raise();
  // The device keeps the texts of what is scheduled, and the names of the channels.
  for (Template::NotificationChannel& channel :
       engine::GetService<Template::DeviceNotifications>().channels) {
    channel.name = game_.Localise(channel.id + "_name", "notifications");
    channel.description = game_.Localise(channel.id + "_description", "notifications");
  }
  game_.ScheduleReminderNotifications();
}

}  // namespace Game
