#include "game/idle/settings.h"

#include <string_view>

#include "engine/base/services.h"
#include "framework/base/locale.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/idle/state_changes.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/basic_template_game_manager.h"
#include "template/game/game_notifications.h"
#include "template/panels/template_ui_manager.h"

namespace Game {

namespace {

constexpr std::string_view soundEnabledKey = "IdleGameManager_SoundEnabled";
constexpr std::string_view hapticKey = "IdleGameManager_Haptic";

void TranslateNotificationChannels(const Template::TemplateDataManager& data) {
  const auto translate = [&data](const std::string& key) {
    return Brumbold::Localisation::LocalisationHelper::LocaliseKey(data, "notifications", key);
  };
  for (Template::NotificationChannel& channel :
       engine::GetService<Template::DeviceNotifications>().channels) {
    channel.name = translate(channel.id + "_name");
    channel.description = translate(channel.id + "_description");
  }
}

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
  Brumbold::HapticFeedback::SetEnabled(enabled);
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
  languageHasChanged_.Raise();
  // Update the notification channels and schedule the notifications again, because the device has
  // stored their texts in the old language.
  TranslateNotificationChannels(*data);
  manager_.ScheduleReminderNotifications();
}

}  // namespace Game
