/*
 * Forwards changes in what is visible or can be pressed to the data of the main screen, which is
 * looked up on each call because the screen may be missing. Some values are also kept here, so
 * their getters work without a screen. Covering the screen is shared: callers that overlap hold
 * copies of one handle.
 */
#include "game/idle/hud.h"

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/data/selector_nodes.h"
#include "game/idle/game_scene.h"
#include "game/nodes/main_menu_nodes.h"

namespace Game {

engine::Ref<UiDataPanelIdleMainMenu> Hud::FindData() const {
  return mainScreen_ != nullptr ? mainScreen_->GetData() : engine::Ref<UiDataPanelIdleMainMenu>();
}

void Hud::SetSettingsButtonEnabled(bool enabled) {
  if (const auto data = FindData()) {
    data->settingsButton->pressEnabled.SetValue(enabled);
  }
}

void Hud::SetUIButtonsEnabled(bool enabled) {
  if (const auto data = FindData()) {
    data->uAButtonsActiveSelector->SetCurrentBooleanState(enabled);
  }
  // The offers belong to the scene and not to the main screen's data, so they are switched even if
  // there is no main screen.
  if (const engine::Ref<IAdsController>& offers = scene_.GetAdsController()) {
    offers->SetVisible(enabled);
  }
  areButtonsEnabled_ = enabled;
}

void Hud::SetBuildNotifications(bool active) {
  if (const auto data = FindData()) {
    data->buildNotifications->SetCurrentBooleanState(active);
  }
}

void Hud::SetShowScoreboardButtons(bool show) {
  if (const auto data = FindData()) {
    data->uAScoreboardActiveSelector->SetCurrentBooleanState(show);
  }
  showScoreboardButtons_ = show;
}

bool Hud::ShowCampaign() {
  return mainScreen_ != nullptr && mainScreen_->ShowCampaign();
}

std::shared_ptr<void> Hud::SetScreenCovered() {
  // If two popups overlap, the second gets the first one's handle, so listeners hear true once,
  // and false once after both have let go.
  if (std::shared_ptr<void> cover = screenCover_.lock()) {
    return cover;
  }
  // Runs when the last copy of the handle is released.
  const auto onUncovered = [weakEvent = std::weak_ptr(uiHasCoveredScreen_)](void*) {
    if (const auto event = weakEvent.lock()) {
      event->Raise(false);
    }
  };
  // The handle needs an address that isn't null. The address has no other meaning.
  std::shared_ptr<void> cover(uiHasCoveredScreen_.get(), onUncovered);
  // Store the handle before raising the event, so that a listener that calls this function gets
  // the same handle instead of raising true again.
  screenCover_ = cover;
  uiHasCoveredScreen_->Raise(true);
  return cover;
}

}  // namespace Game
