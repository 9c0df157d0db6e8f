#include "game/hud/offline_popup.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <utility>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/text/text.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/economy/deferred_change.h"
#include "game/economy/offline_pay.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/hud/campaign_offer.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/idle_game_manager.h"
#include "game/idle/match_hud.h"
#include "game/idle/opponents.h"
#include "game/idle/played_matches.h"
#include "game/idle/rewarded_placements.h"
#include "game/idle/sessions.h"
#include "game/nodes/main_menu_nodes.h"
#include "template/panels/template_ui_manager.h"

namespace Game {

namespace {

// How long an empty progress bar takes to fill completely, in seconds.
constexpr float progressFillTime = 5;
constexpr int sessionsBeforeNotificationRequest = 3;

std::string FormatEloChange(int points) {
  return (points < 0 ? "" : "+") + std::to_string(points);
}

}  // namespace

OfflinePopup::OfflinePopup(MainMenuPanel& panel, CampaignOffer& campaign)
    : panel_(panel), campaign_(campaign) {
  const UiDataPanelIdleMainMenu::Menu& nodes = panel_.GetData()->offlineReward;
  nodes.collectButton->PressedAction().Add([this] { Collect(); });
  nodes.multiplierButton->PressedAction().Add([this] { Multiply(); });
  offlineHasEnded_ = panel_.GetGameManager().OfflineHasEnded().Subscribe(
      [this](int duration, const Reward& reward, int, int) { OnOnline(duration, reward); });
}

OfflinePopup::~OfflinePopup() {
  StopProgress();
}

void OfflinePopup::StopProgress() {
  if (progress_ != nullptr) {
    progress_->Stop();
  }
}

void OfflinePopup::OnOnline(int duration, const Reward& reward) {
  const MenuState state = panel_.GetCurrentMenuState();
  if (displayingOfflineAdvert_ || state == MenuState::OfflineRewards1 ||
      state == MenuState::OfflineRewards2 || state == MenuState::LoadGame ||
      state == MenuState::SaveGame) {
    reward->Release();
    return;
  }
  panel_.SetCurrentMenuState(MenuState::OfflineRewards1);
  page_ = Page::Offer;
  reward_ = reward;
  ShowOffer(duration);
  menuState_ = panel_.MenuStateHasChanged().Subscribe([this] { OnMenuStateChanged(); });
}

void OfflinePopup::ShowOffer(int duration) {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  IdleGameManager& game = panel_.GetGameManager();
  data.offlineSelector->SetCurrentState(game.HasManager() ? OfflineState::Manager
                                                          : OfflineState::Normal);
  data.offlineReward.rewardText->SetNumber(reward_->GetLinkedAmount());
  data.offlineReward.multiplierButton->pressEnabled.SetValue(
      game.CanShowVideoReward(RewardedPlacements::offlineEarningsPlacement));
  data.offlineMultiplierText->SetNumber(game.offlinePay->GetOfflineAdvertMultiplier());
  const double lastVisit = game.GetLastVisitEarnings();
  data.lastVisitEnable->enabledSelf.SetValue(lastVisit >= 1);
  data.lastVisitText->text.SetValue(
      engine::Replace(game.Localise("offline_last_visit", "idle"), "{0}",
                      game.worlds->GetWorldCurrencyPrefix(game.worlds->GetWorld()) +
                          Brumbold::Ui::UiTextFormat::ShortValue(lastVisit)));
  ShowMatches(duration);
  availability_ = game.placements->PlacementAvailabilityHasChanged().Subscribe(
      [this](const std::string& placement, bool available) {
        if (placement == RewardedPlacements::offlineEarningsPlacement) {
          panel_.GetData()->offlineReward.multiplierButton->pressEnabled.SetValue(available);
        }
      });
  game.RegisterVideoRewardButton(RewardedPlacements::offlineEarningsPlacement);
  campaign_.Attach();
  if (game.HasManager()) {
    ShowProgress(duration);
  }
}

void OfflinePopup::ShowMatches(int duration) {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  const IdleGameManager& game = panel_.GetGameManager();
  const float matchTime = game.tuning->GetGameGlobals()->averageMatchTime;
  const int count = matchTime > 0 ? static_cast<int>(static_cast<float>(duration) / matchTime) : 0;
  game.matchHud->SetMatchesPlayedOffline(count > 0, count, reward_->GetLinkedAmount());
  const std::array lines = {data.offlineGame1Info, data.offlineGame2Info, data.offlineGame3Info};
  const std::array<int, 3>& changes = game.playedMatches->eloChanges;
  for (int match = 0; match < static_cast<int>(lines.size()); ++match) {
    const auto index = static_cast<std::size_t>(match);
    std::string line;
    if (count > match) {
      const int opponent = engine::GetService<engine::Random>().Range(1, Opponents::nameCount + 1);
      line =
          game.customisation->GetShownName(game.Localise("hud_home", "idle")) + " " +
          game.Localise("versus", "idle") + " " +
          game.Localise("team" + std::to_string(opponent), "teamnames") +
          game.Localise("match_result", "idle") +
          game.Localise(game.playedMatches->GetOfflineWin(match) ? "you_won" : "you_lost", "idle");
      if (!game.playedMatches->GetOfflineWin(match) && changes[index] != 0) {
        line += "     " + FormatEloChange(changes[index]);
      }
    }
    lines[index]->text.SetValue(line);
  }
  data.leaguePointsChangedOffline->text.SetValue(
      FormatEloChange(std::accumulate(changes.begin(), changes.end(), 0)));
}

void OfflinePopup::ShowProgress(int duration) {
  IdleGameManager& game = panel_.GetGameManager();
  const int maximum = game.offlinePay->GetMaximumManagedOfflineTime();
  const float filled =
      maximum > 0
          ? static_cast<float>(std::min(duration, game.offlinePay->GetMaximumOfflineTime())) /
                static_cast<float>(maximum)
          : 0;
  panel_.GetData()->managerEarningsProgress->SetProgress(0);
  stateCompleted_ = panel_.GetData()->offlineSelector->StateCompleteAction().Subscribe(
      [this, filled](const std::string&) {
        stateCompleted_.End();
        StopProgress();
        progress_ = panel_.GetGameManager().StartRoutine(FillProgress(0, filled));
      });
}

engine::Routine OfflinePopup::FillProgress(float minimum, float maximum) {
  const auto bar = panel_.GetData()->managerEarningsProgress;
  const auto ui = panel_.GetGameManager().GetUiManager();
  const float duration = (maximum - minimum) * progressFillTime;
  for (float time = 0; bar && time < duration; time += ui->GetDeltaTime()) {
    bar->SetProgress(engine::Lerp(minimum, maximum, time / duration));
    co_await engine::NextFrame();
  }
  if (bar) {
    bar->SetProgress(maximum);
  }
}

void OfflinePopup::Collect() {
  const UiDataPanelIdleMainMenu::Menu& nodes = panel_.GetData()->offlineReward;
  if (std::exchange(page_, Page::None) == Page::None) {
    return;
  }
  const Reward reward = std::exchange(reward_, nullptr);
  panel_.DisplayEffect(nodes.collectEffect, nodes.collectEffectDelay, [this] { Close(); });
  reward->Release();
}

void OfflinePopup::Multiply() {
  if (page_ != Page::Offer) {
    return;
  }
  page_ = Page::None;
  displayingOfflineAdvert_ = true;
  const Reward reward = std::exchange(reward_, nullptr);
  // Stop handling the popup's events, but don't close the popup. It stays open behind the video, so
  // that no other popup can open.
  menuState_.End();
  Detach();
  panel_.GetGameManager().placements->OfflineRewardAdvert(
      reward, [this, open = std::weak_ptr(panel_.weak_from_this())](bool, const Reward& final) {
        if (open.expired()) {
          final->Release();
        } else {
          OnMultiplied(final);
        }
      });
}

void OfflinePopup::OnMultiplied(const Reward& reward) {
  displayingOfflineAdvert_ = false;
  panel_.SetCurrentMenuState(MenuState::OfflineRewards2);
  page_ = Page::Result;
  reward_ = reward;
  panel_.GetData()->offlineReward.rewardText->SetNumber(reward->GetLinkedAmount());
  menuState_ = panel_.MenuStateHasChanged().Subscribe([this] { OnMenuStateChanged(); });
}

void OfflinePopup::OnMenuStateChanged() {
  menuState_.End();
  Detach();
  // The popup was closed without the collect button, so pay the money now.
  page_ = Page::None;
  if (const Reward reward = std::exchange(reward_, nullptr)) {
    reward->Release();
  }
}

void OfflinePopup::Close() {
  menuState_.End();
  Detach();
  panel_.SetCurrentMenuState(MenuState::None);
  IdleGameManager& game = panel_.GetGameManager();
  if (game.sessions->GetTotalSessionCount() >= sessionsBeforeNotificationRequest &&
      !game.AreNotificationsEnabled()) {
    game.RequestEnableNotifications("enable_notifications_title",
                                    "enable_construction_notifications", "enable_button");
  }
}

void OfflinePopup::Detach() {
  availability_.End();
  stateCompleted_.End();
  campaign_.Detach();
}

}  // namespace Game
