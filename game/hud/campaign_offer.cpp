#include "game/hud/campaign_offer.h"

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "game/economy/offline_pay.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/campaign.h"
#include "game/idle/idle_game_manager.h"
#include "game/idle/rewarded_placements.h"
#include "game/nodes/main_menu_nodes.h"

namespace Game {

namespace {

// How long the button that opens the offer floats over the main screen, in seconds.
constexpr float floatingTime = 60;

}  // namespace

CampaignOffer::CampaignOffer(MainMenuPanel& panel) : panel_(panel) {
  panel_.GetData()->campaignButton->PressedAction().Add([this] {
    // Ignore presses after Detach, for example while the popup is closing.
    if (attached_) {
      WatchVideo();
    }
  });
  panel_.GetData()->bounceAdvertButton->PressedAction().Add([this] {
    isOfferFloating_ = false;
    RefreshFloatingButton();
    Show();
  });
  absences_ = panel_.GetGameManager().OfflineHasEnded().Subscribe(
      [this](int, const auto&, int measured, int maximum) {
        // The offer is useful to players who were away for longer than they are paid for.
        if (measured > maximum) {
          ShowFloatingButton();
        }
      });
  popups_ = panel_.MenuStateHasChanged().Subscribe([this] { RefreshFloatingButton(); });
}

void CampaignOffer::WatchVideo() {
  panel_.GetGameManager().placements->CampaignAdvert([weakOffer = weak_from_this()](bool success) {
    // The main screen may have been closed during the video, and this offer with it.
    const std::shared_ptr<CampaignOffer> offer = weakOffer.lock();
    if (success && offer != nullptr) {
      offer->Update();
    }
  });
}

void CampaignOffer::ShowFloatingButton() {
  isOfferFloating_ = true;
  RefreshFloatingButton();
  panel_.DelayedAction(floatingTime, [this] {
    isOfferFloating_ = false;
    RefreshFloatingButton();
  });
}

void CampaignOffer::RefreshFloatingButton() {
  panel_.GetData()->bounceAdvertSelector->SetCurrentBooleanState(
      isOfferFloating_ && panel_.GetCurrentMenuState() == MenuState::None && CanExtend() &&
      panel_.GetGameManager().CanShowVideoReward(RewardedPlacements::campaignPlacement));
}

bool CampaignOffer::CanExtend() const {
  return panel_.GetGameManager().campaign->GetCampaignCount() < Campaign::maximumCampaignCount;
}

bool CampaignOffer::Show() {
  if (panel_.GetCurrentMenuState() != MenuState::None) {
    return false;
  }
  panel_.SetCurrentMenuState(MenuState::Campaign);
  Attach();
  // Subscribe after opening the popup, because opening it also raises this event.
  menuStateChanges_ = panel_.MenuStateHasChanged().Subscribe([this] {
    menuStateChanges_.End();
    Detach();
  });
  return true;
}

void CampaignOffer::Attach() {
  attached_ = true;
  Update();
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  data.campaignButton->pressEnabled.SetValue(
      panel_.GetGameManager().CanShowVideoReward(RewardedPlacements::campaignPlacement));
  availability_ = panel_.GetGameManager().placements->PlacementAvailabilityHasChanged().Subscribe(
      [this](const std::string& placement, bool available) {
        if (placement == RewardedPlacements::campaignPlacement) {
          panel_.GetData()->campaignButton->pressEnabled.SetValue(available);
        }
      });
}

void CampaignOffer::Detach() {
  attached_ = false;
  availability_.End();
}

void CampaignOffer::Update() {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  IdleGameManager& game = panel_.GetGameManager();
  // Show whole hours, rounded up. Each video of the campaign adds an hour.
  constexpr int secondsPerHour = 3600;
  const int hoursWithoutCampaign =
      (game.offlinePay->GetMaximumOfflineTime() + secondsPerHour - 1) / secondsPerHour;
  data.campaignTimeCount->SetCount(game.campaign->GetCampaignCount() + hoursWithoutCampaign);
  data.campaignBonusEnable->enabledSelf.SetValue(game.campaign->IsCampaignBonusAvailable());
  data.campaignAdvertEnable->enabledSelf.SetValue(CanExtend());
  if (CanExtend()) {
    // If no video is available, this measures how long the player has to wait for one.
    game.RegisterVideoRewardButton(RewardedPlacements::campaignPlacement);
  }
}

}  // namespace Game
