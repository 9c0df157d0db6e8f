/*
 * Connects the game manager to what the player sees. It hands the rate prompt its texts, looks up
 * upgrade subtitles, shares one screen cover between all who ask for it, and switches groups of
 * buttons. The button setters go through FindHudData, which gives an empty reference without a
 * main screen, so they then change no widgets.
 */
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/text/text.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/data/selector_nodes.h"
#include "game/idle/idle_template_game_manager.h"
#include "game/idle/rate_prompt.h"
#include "game/nodes/main_menu_nodes.h"
#include "template/configuration/template_data_manager.h"

// The part of the game manager that deals with what screens show, and with what covers the game.
namespace Game {

void IdleTemplateGameManager::InitialiseRateApp() {
  const auto text = [this](const char* key) {
    return std::string(engine::Trim(Localise(key, "idle")));
  };
  engine::GetService<RatePrompt>().Configure(
      "market://details?id=" + engine::GetService<engine::ApplicationFacts>().identifier,
      {text("rate_title"), text("rate_message"), text("rate_ok"), text("rate_postpone"),
       text("rate_reject")});
}

bool IdleTemplateGameManager::GetUpgradeSubtitle(IdleUpgrade upgrade, std::string& subtitle) const {
  const std::string key = Brumbold::Localisation::LocalisationHelper::FormatLocalisationKey(
      "idle", "level_prefix_" + engine::GetEnumerationName(upgrade));
  subtitle = GetDataManager()->ConvertLocalisationText(key);
  // A text equal to its key counts as not found. The caller then gets false, and subtitle still
  // holds the key.
  return subtitle != key;
}

std::shared_ptr<void> IdleTemplateGameManager::SetScreenCovered() {
  std::shared_ptr<void> cover = screenCover_.lock();
  if (cover == nullptr) {
    // This pointer owns no memory. It borrows the event's address to be non-null, and its deleter
    // raises the event with false when the last holder lets go.
    cover = std::shared_ptr<void>(uiHasCoveredScreen_.get(),
                                  [event = std::weak_ptr(uiHasCoveredScreen_)](void*) {
                                    if (const auto covered = event.lock()) {
                                      covered->Raise(false);
                                    }
                                  });
    screenCover_ = cover;
    // Raised after screenCover_ is set, so a listener that asks for a cover itself gets this one
    // and not a second.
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
  if (adsController_) {
    adsController_->SetVisible(show);
  }
  if (const auto data = FindHudData()) {
    data->uAButtonsActiveSelector->SetCurrentBooleanState(show);
  }
  // The flag is kept even when there is no HUD to change.
  showUiButtons_ = show;
}

void IdleTemplateGameManager::SetShowScoreboardButtons(bool show) {
  if (const auto data = FindHudData()) {
    data->uAScoreboardActiveSelector->SetCurrentBooleanState(show);
  }
  showScoreboardButtons_ = show;
}

bool IdleTemplateGameManager::ShowCampaign() {
  return mainScreen_ != nullptr && mainScreen_->ShowCampaign();
}

}  // namespace Game
