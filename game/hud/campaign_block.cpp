/*
 * Drives the controls for extending the paid absence, which live in the data of the main menu
 * panel. They react only between Attach and Detach. Show opens a popup and arranges its own
 * Detach, while other popups have to make both calls themselves. Update refreshes the figures on
 * Attach and after each successful video.
 */
#include "game/hud/campaign_block.h"

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "game/hud/main_menu_panel.h"
#include "game/hud/nodes/main_menu_nodes.h"

namespace Game {

CampaignBlock::CampaignBlock(MainMenuPanel& panel) : panel_(panel) {
  panel_.GetData()->campaignButton->PressedAction().Add([this] {
    // This handler stays on the button for good, so the flag decides whether a press counts.
    if (attached_) {
      panel_.GetGameManager().CampaignAdvert([this](bool success) {
        if (success) {
          Update();
        }
      });
    }
  });
}

bool CampaignBlock::Show() {
  if (panel_.GetCurrentMenuState() != MenuState::None) {
    return false;
  }
  panel_.SetCurrentMenuState(MenuState::Campaign);
  Attach();
  // Subscribing after the state is set keeps that change from detaching the block at once. The
  // next change, to whatever state, detaches it.
  menuState_ = panel_.MenuStateHasChanged().Subscribe([this] {
    menuState_.End();
    Detach();
  });
  return true;
}

void CampaignBlock::Attach() {
  attached_ = true;
  Update();
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  // The event below reports only later changes, so the button needs its starting value here.
  data.campaignButton->pressEnabled.SetValue(
      panel_.GetGameManager().CanShowVideoReward(IdleTemplateGameManager::campaignPlacement));
  availability_ = panel_.GetGameManager().PlacementAvailabilityHasChanged().Subscribe(
      [this](const std::string& placement, bool available) {
        if (placement == IdleTemplateGameManager::campaignPlacement) {
          panel_.GetData()->campaignButton->pressEnabled.SetValue(available);
        }
      });
}

void CampaignBlock::Detach() {
  attached_ = false;
  availability_.End();
}

void CampaignBlock::Update() {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  IdleTemplateGameManager& game = panel_.GetGameManager();
  constexpr int hour = 3600;
  // Rounds up to whole hours: 7200 seconds give 2, and 7201 give 3.
  const int hours = (game.GetMaximumOfflineTime() + hour - 1) / hour;
  data.campaignTimeCount->SetCount(game.GetCampaignCount() + hours);
  data.campaignBonusEnable->enabledSelf.SetValue(game.IsCampaignBonusAvailable());
  const bool canExtend = game.GetCampaignCount() < Campaign::maximumCampaignCount;
  data.campaignAdvertEnable->enabledSelf.SetValue(canExtend);
  if (canExtend) {
    game.RegisterVideoRewardButton(IdleTemplateGameManager::campaignPlacement);
  }
}

}  // namespace Game
