/*
 * Keeps the player's sound, haptic and language choices and applies them to the running game and
 * the device. Sound and haptics are stored in the save under fixed keys and count as on until
 * something else is stored. A language change passes through the locale, the tables and the panels
 * before the notifications are scheduled again in the new language. The remaining methods serve
 * the rate prompt, the upgrade subtitles, the shared screen cover and the main screen's buttons.
 */
#include <string_view>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/text/text.h"
#include "framework/base/locale.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/economy/saved_values.h"
#include "game/idle/idle_template_game_manager.h"
#include "game/idle/rate_prompt.h"
#include "game/idle/state_changes.h"
#include "game/nodes/main_menu_nodes.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/base_template_initialiser.h"
#include "template/game/game_notifications.h"
#include "template/panels/template_ui_manager.h"

// The part of the game manager that keeps the player's settings and what the main screen shows.
namespace Game {

namespace {

// These keys name entries in the player's save. Changing one would lose the stored choice and
// bring back the default of true.
constexpr std::string_view soundEnabledKey = "IdleGameManager_SoundEnabled";
constexpr std::string_view hapticKey = "IdleGameManager_Haptic";

}  // namespace

bool IdleTemplateGameManager::IsSoundEnabled() const {
  return ReadSavedBoolean(*GetTemplateInitialiser()->GetSaveGameManager(), soundEnabledKey, true);
}

void IdleTemplateGameManager::SetSoundEnabled(bool enabled) {
  GetSaveGameManager().SetBoolean(soundEnabledKey, enabled);
  if (enabled) {
    soundEnabledMute_.reset();
  } else if (soundEnabledMute_ == nullptr) {
    // A mute is taken only when none is held, so disabling sound twice still leaves a single
    // handle for reset to let go.
    soundEnabledMute_ = GetSoundMute().Mute();
  }
}

bool IdleTemplateGameManager::IsHapticEnabled() {
  return ReadSavedBoolean(GetSaveGameManager(), hapticKey, true);
}

void IdleTemplateGameManager::SetHapticEnabled(bool enabled) {
  Brumbold::HapticFeedback::SetEnabled(enabled);
  // The comparison must come before SetBoolean, or the values would always match. The device
  // switch above is applied in any case, while the save and the vibration follow only a real
  // change.
  if (enabled != IsHapticEnabled()) {
    GetSaveGameManager().SetBoolean(hapticKey, enabled);
    Brumbold::HapticFeedback::SelectionVibrate();
  }
}

void IdleTemplateGameManager::SetLanguage(const std::string& languageCode) {
  const engine::Ref<Template::TemplateDataManager> data = GetDataManager();
  // An unsupported code and the language already in use both end here, before any event is raised
  // or notification rescheduled.
  if (!data->GetSupportedLanguages().contains(languageCode) ||
      languageCode == Brumbold::Locale::GetLanguage()) {
    return;
  }
  Brumbold::Locale::SetLanguage(languageCode);
  engine::Culture::SetCurrent(Brumbold::Locale::GetCultureInfo());
  // The locale and culture are already switched at this point, so whatever the tables and panels
  // rebuild can use the new language.
  data->LanguageChanged();
  GetUiManager()->LanguageChanged();
  stateChanges->Mark();
  languageHasChanged_.Raise();
  // The device keeps the texts of what is scheduled, and the names of the channels.
  for (Template::NotificationChannel& channel :
       engine::GetService<Template::DeviceNotifications>().channels) {
    // The keys are built from the channel's id: "spin" looks up "spin_name" and
    // "spin_description".
    channel.name = Localise(channel.id + "_name", "notifications");
    channel.description = Localise(channel.id + "_description", "notifications");
  }
  ScheduleReminderNotifications();
}

void IdleTemplateGameManager::InitialiseRateApp() {
  const auto text = [this](const char* key) {
    // Trimming keeps blanks around a table entry out of the prompt.
    return std::string(engine::Trim(Localise(key, "idle")));
  };
  engine::GetService<RatePrompt>().Configure(
      "market://details?id=" + engine::GetService<engine::ApplicationFacts>().identifier,
      {text("rate_title"), text("rate_message"), text("rate_ok"), text("rate_postpone"),
       text("rate_reject")});
}

bool IdleTemplateGameManager::GetUpgradeSubtitle(IdleUpgrade upgrade, std::string& subtitle) const {
  // The enumeration's name is part of the key, so renaming an IdleUpgrade value also needs a
  // matching table entry.
  const std::string key = Brumbold::Localisation::LocalisationHelper::FormatLocalisationKey(
      "idle", "level_prefix_" + engine::GetEnumerationName(upgrade));
  subtitle = GetDataManager()->ConvertLocalisationText(key);
  return subtitle != key;
}

std::shared_ptr<void> IdleTemplateGameManager::SetScreenCovered() {
  std::shared_ptr<void> cover = screenCover_.lock();
  if (cover == nullptr) {
    cover = std::shared_ptr<void>(uiHasCoveredScreen_.get(),
                                  [event = std::weak_ptr(uiHasCoveredScreen_)](void*) {
                                    if (const auto covered = event.lock()) {
                                      // A cover may outlive the event, so the deleter holds it
                                      // weakly and stays silent once it is gone.
                                      covered->Raise(false);
                                    }
                                  });
    screenCover_ = cover;
    uiHasCoveredScreen_->Raise(true);
  }
  return cover;
}

void IdleTemplateGameManager::SetSettingsButtonEnabled(bool enabled) {
  if (const auto data = FindHudData()) {
    data->settingsButton->pressEnabled.SetValue(enabled);
  }
}

void IdleTemplateGameManager::SetShowUIButtons(bool show) {
  // The adverts controller and the HUD are switched separately, as either may be absent.
  if (adsController_) {
    adsController_->SetVisible(show);
  }
  if (const auto data = FindHudData()) {
    data->uAButtonsActiveSelector->SetCurrentBooleanState(show);
  }
  showUiButtons_ = show;
}

void IdleTemplateGameManager::SetShowScoreboardButtons(bool show) {
  if (const auto data = FindHudData()) {
    data->uAScoreboardActiveSelector->SetCurrentBooleanState(show);
  }
  showScoreboardButtons_ = show;
}

}  // namespace Game
