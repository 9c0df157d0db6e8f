/*
 * Greets a returning player with the money from their absence. An event from the game manager
 * delivers a reward, which is either paid at once or held in `reward_` while the popup is open.
 * Collecting it, watching a video and losing the popup to another menu state all go through
 * TakeReward(), so whichever comes first takes the money and the others find nothing. After a
 * video the reward comes back through ShowResult() and can be collected but not multiplied again.
 * Before the popup changes the menu state itself, its own subscription to that state must have
 * ended, or the change would count as a closing by someone else.
 */
#include "game/hud/offline_popup.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <utility>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "game/economy/deferred_change.h"
#include "game/economy/offline_pay.h"
#include "game/economy/tuning_tables.h"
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
// The comparison includes this limit, so a total of exactly 3 sessions is enough.
constexpr int sessionsBeforeNotificationRequest = 3;

// std::to_string writes a minus sign but no plus sign, so only the plus is added: 12 becomes
// "+12", -7 stays "-7" and 0 becomes "+0".
std::string FormatEloChange(int points) {
  return (points < 0 ? "" : "+") + std::to_string(points);
}

}  // namespace

// The button handlers are added once and stay connected between absences. Collect() and Multiply()
// must therefore cope with a press while there is no reward to take.
OfflinePopup::OfflinePopup(MainMenuPanel& panel, CampaignOffer& campaign)
    : panel_(panel), campaign_(campaign) {
  const UiDataPanelIdleMainMenu::Menu& nodes = panel_.GetData()->offlineReward;
  nodes.collectButton->PressedAction().Add([this] { Collect(); });
  nodes.multiplierButton->PressedAction().Add([this] { Multiply(); });
  offlineHasEnded_ = panel_.GetGameManager().OfflineHasEnded().Subscribe(
      [this](int duration, const Reward& reward, int, int) { OnAbsenceEnded(duration, reward); });
}

// The game manager runs the fill routine, so it is stopped here explicitly and doesn't run on
// after the popup.
OfflinePopup::~OfflinePopup() {
  StopProgress();
}

void OfflinePopup::StopProgress() {
  // There is no routine until a progress bar has been filled for the first time.
  if (progress_ != nullptr) {
    progress_->Stop();
  }
}

void OfflinePopup::OnAbsenceEnded(int duration, const Reward& reward) {
  const MenuState state = panel_.GetCurrentMenuState();
  // The flag is needed as well as the two states, because the menu state may change during the
  // video, and the reward on its way back will still open OfflineRewards2.
  const bool isAlreadyOpen = displayingOfflineAdvert_ || state == MenuState::OfflineRewards1 ||
                             state == MenuState::OfflineRewards2;
  const bool isChoosingSavedGame = state == MenuState::LoadGame || state == MenuState::SaveGame;
  if (isAlreadyOpen || isChoosingSavedGame) {
    // Don't replace these popups. Pay the money at once.
    reward->Release();
    return;
  }
  panel_.SetCurrentMenuState(MenuState::OfflineRewards1);
  // ShowOffer() and ShowMatches() read the amount from `reward_`, so it must be set before they
  // run.
  reward_ = reward;
  canMultiply_ = true;
  ShowOffer(duration);
  // Subscribe after opening the popup, because opening it also raises this event.
  menuStateChanges_ = panel_.MenuStateHasChanged().Subscribe([this] { OnMenuStateChanged(); });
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
  ShowMatches(duration);
  availability_ = game.placements->PlacementAvailabilityHasChanged().Subscribe(
      [this](const std::string& placement, bool available) {
        // The event also reports other placements, which must not change this button.
        if (placement == RewardedPlacements::offlineEarningsPlacement) {
          panel_.GetData()->offlineReward.multiplierButton->pressEnabled.SetValue(available);
        }
      });
  // If no video is available, this measures how long the player has to wait for one.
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
  // Only complete matches count: 1000 seconds away with an average of 300 seconds give 3.33, which
  // is cut to 3. The check avoids a division by zero if the tuning has no match time.
  const int count = matchTime > 0 ? static_cast<int>(static_cast<float>(duration) / matchTime) : 0;
  const bool hasPlayed = count > 0;
  game.matchHud->SetMatchesPlayedOffline(hasPlayed, count, reward_->GetLinkedAmount());
  const std::array lines = {data.offlineGame1Info, data.offlineGame2Info, data.offlineGame3Info};
  for (int match = 0; match < static_cast<int>(lines.size()); ++match) {
    const std::string line = match < count ? DescribeMatch(match) : "";
    lines[static_cast<std::size_t>(match)]->text.SetValue(line);
  }
  const std::array<int, 3>& changes = game.playedMatches->eloChanges;
  data.leaguePointsChangedOffline->text.SetValue(
      FormatEloChange(std::accumulate(changes.begin(), changes.end(), 0)));
}

// Draws a new opponent at each call, so describing the same match twice can give two different
// names. `match` must be a valid index into `eloChanges`.
std::string OfflinePopup::DescribeMatch(int match) const {
  const IdleGameManager& game = panel_.GetGameManager();
  // Any name will do, because these matches had no real opponents.
  const int opponent = engine::GetService<engine::Random>().Range(1, Opponents::nameCount + 1);
  const bool hasWon = game.playedMatches->GetOfflineWin(match);
  const std::string teams = game.customisation->GetCustomName() + " " +
                            game.Localise("versus", "idle") + " " +
                            game.Localise("team" + std::to_string(opponent), "teamnames") + ": ";
  if (hasWon) {
    return teams + game.Localise("you_won", "idle");
  }
  // By design, only lost matches mention the league points.
  const int eloChange = game.playedMatches->eloChanges[static_cast<std::size_t>(match)];
  return teams + game.Localise("you_lost", "idle") + "     " + FormatEloChange(eloChange);
}

void OfflinePopup::ShowProgress(int duration) {
  IdleGameManager& game = panel_.GetGameManager();
  // A full bar stands for the longest absence that a manager earns money for.
  const int maximum = game.offlinePay->GetMaximumManagedOfflineTime();
  // Time beyond the current limit earns nothing more, so it doesn't lengthen the bar. With an
  // absence of 10000, a current limit of 7200 and a maximum of 14400, the bar fills to 7200 /
  // 14400 = 0.5.
  const int managed = std::min(duration, game.offlinePay->GetMaximumOfflineTime());
  const float filled = maximum > 0 ? static_cast<float>(managed) / static_cast<float>(maximum) : 0;
  panel_.GetData()->managerEarningsProgress->SetProgress(0);
  // Start to fill the bar once the selector has made it visible.
  stateCompleted_ = panel_.GetData()->offlineSelector->StateCompleteAction().Subscribe(
      [this, filled](const std::string&) {
        // The bar fills once per popup, so the handler ends its own subscription.
        stateCompleted_.End();
        // A fill from an earlier popup may still be running, and two routines would fight over the
        // same bar.
        StopProgress();
        progress_ = panel_.GetGameManager().StartRoutine(FillProgress(filled));
      });
}

engine::Routine OfflinePopup::FillProgress(float target) {
  const auto bar = panel_.GetData()->managerEarningsProgress;
  const auto ui = panel_.GetGameManager().GetUiManager();
  // The time shrinks with the target, so the bar moves at the same speed each time: a target of
  // 0.4 takes 2 seconds. A target of 0 skips the loop, and with it the division by `duration`.
  const float duration = target * progressFillTime;
  for (float time = 0; bar && time < duration; time += ui->GetDeltaTime()) {
    bar->SetProgress(engine::Lerp(0.0f, target, time / duration));
    co_await engine::NextFrame();
  }
  // The loop ends without drawing the last step, so set the exact target here. The bar is tested
  // again because it may have gone while the routine waited for a frame.
  if (bar) {
    bar->SetProgress(target);
  }
}

OfflinePopup::Reward OfflinePopup::TakeReward() {
  canMultiply_ = false;
  return std::exchange(reward_, nullptr);
}

void OfflinePopup::Collect() {
  const Reward reward = TakeReward();
  // The popup stays open while the effect plays, so a second press can arrive after the money has
  // been taken.
  if (reward == nullptr) {
    return;
  }
  const UiDataPanelIdleMainMenu::Menu& nodes = panel_.GetData()->offlineReward;
  panel_.DisplayEffect(nodes.collectEffect, nodes.collectEffectDelay, [this] { Close(); });
  // Pay now, not after the effect, because the game may be closed in the meantime.
  reward->Release();
}

void OfflinePopup::Multiply() {
  if (!canMultiply_) {
    return;
  }
  const Reward reward = TakeReward();
  displayingOfflineAdvert_ = true;
  // Stop handling the popup's events, but don't close the popup. It stays open behind the video, so
  // that no other popup can open.
  menuStateChanges_.End();
  Detach();
  // The video may outlast this popup, so the callback holds only a weak pointer. Its first
  // argument isn't needed, because the returned reward is shown or paid in either case.
  panel_.GetGameManager().placements->OfflineRewardAdvert(
      reward, [weakPopup = weak_from_this()](bool, const Reward& result) {
        if (const std::shared_ptr<OfflinePopup> popup = weakPopup.lock()) {
          popup->ShowResult(result);
        } else {
          // The main screen was closed during the video, and this popup with it.
          result->Release();
        }
      });
}

void OfflinePopup::ShowResult(const Reward& reward) {
  displayingOfflineAdvert_ = false;
  panel_.SetCurrentMenuState(MenuState::OfflineRewards2);
  reward_ = reward;
  panel_.GetData()->offlineReward.rewardText->SetNumber(reward->GetLinkedAmount());
  // Subscribing before the change to OfflineRewards2 would make OnMenuStateChanged() take that
  // change for a closing, and pay the reward before the player sees it.
  menuStateChanges_ = panel_.MenuStateHasChanged().Subscribe([this] { OnMenuStateChanged(); });
}

// Treats any change of state as the end of the popup, whatever the new state is. If the change
// comes after Collect(), there is no reward left and nothing is paid again.
void OfflinePopup::OnMenuStateChanged() {
  menuStateChanges_.End();
  Detach();
  if (const Reward reward = TakeReward()) {
    // The popup was closed without the collect button, so pay the money now.
    reward->Release();
  }
}

void OfflinePopup::Close() {
  menuStateChanges_.End();
  Detach();
  panel_.SetCurrentMenuState(MenuState::None);
  AskForNotifications();
}

// Called from Close() alone, so the request follows a collected reward and not a popup that
// another menu has replaced.
void OfflinePopup::AskForNotifications() const {
  IdleGameManager& game = panel_.GetGameManager();
  if (game.sessions->GetTotalSessionCount() >= sessionsBeforeNotificationRequest &&
      !game.AreNotificationsEnabled()) {
    game.RequestEnableNotifications("enable_notifications_title",
                                    "enable_construction_notifications", "enable_button");
  }
}

// Leaves a running fill routine alone, but keeps one that hasn't started from starting. After a
// video this runs a second time when the result closes, so each step must tolerate being repeated.
void OfflinePopup::Detach() {
  availability_.End();
  stateCompleted_.End();
  campaign_.Detach();
}

}  // namespace Game
