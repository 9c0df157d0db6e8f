#include "game/soak/reward_taker.h"

#include <algorithm>
#include <cmath>

#include "engine/base/errors.h"
#include "engine/scene/scenes.h"
#include "engine/text/numbers.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "game/club/skill_points.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/campaign.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/rewarded_placements.h"
#include "game/idle/sessions.h"
#include "game/menus/league/match_making_menu.h"
#include "game/nodes/main_menu_nodes.h"
#include "game/stadium/boosts/ads_controller.h"
#include "template/adverts/stand_in_screen.h"

namespace Game::Soak {

namespace {

constexpr double spinSeconds = 6;
// How much the remaining seconds of a boost may differ from those that were promised.
constexpr double boostTolerance = 4;

void CheckPayment(const std::string& what, double promised, double paid, double tolerance) {
  if (!(std::abs(paid - promised) <= tolerance)) {
    throw engine::InvalidOperationError(what + ": promised " + engine::FormatShortest(promised) +
                                        ", paid " + engine::FormatShortest(paid));
  }
}

}  // namespace

void RewardTaker::PressAndWait(Brumbold::Ui::UiDataStorageNodeButton& button, double seconds) {
  button.OnPressed(nullptr);
  wait_(seconds);
}

bool RewardTaker::WatchVideo(const std::string& reward) {
  constexpr double maxVideoWait = 3;
  constexpr double step = 0.1;
  for (double time = 0; time < maxVideoWait; time += step) {
    if (const auto video =
            engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>()) {
      video->Close();
      onWon_(reward);
      wait_(1);
      return true;
    }
    wait_(step);
  }
  return false;
}

void RewardTaker::SpinWheel(Prizes prizes) {
  const auto* const panel = dynamic_cast<MainMenuPanel*>(game_->hud->GetMainScreen());
  if (panel == nullptr) {
    // This main screen has no wheel.
    return;
  }
  const UiDataPanelIdleMainMenuSpin& wheel = *panel->GetSpinData();
  const auto hasSpinsLeft = [this] { return game_->sessions->GetDailySpinCount() != 0; };
  while (hasSpinsLeft()) {
    TurnWheel(wheel);
    if (panel->GetCurrentMenuState() != MenuState::Spin2) {
      // Another popup has replaced the wheel. In that case, the wheel pays the prize by itself.
      return;
    }
    if (prizes == Prizes::Multiplied && wheel.rewardedButton->pressEnabled.GetValue()) {
      wheel.rewardedButton->OnPressed(nullptr);
      WatchVideo("A multiplied prize");
    }
    CollectPrize(wheel);
  }
  game_->hud->GetMainScreen()->CloseAll();
}

void RewardTaker::TurnWheel(const UiDataPanelIdleMainMenuSpin& wheel) {
  const int spins = game_->sessions->GetDailySpinCount();
  PressAndWait(*wheel.menuButton, 1);
  wheel.button->OnPressed(nullptr);
  // The prize can be another spin. In that case, the number of spins hasn't changed, and there is
  // nothing to save.
  if (game_->sessions->GetDailySpinCount() != spins) {
    onWon_("A prize of the wheel");
  }
  wait_(spinSeconds / 2);
  // The button must be disabled while the wheel turns.
  if (wheel.button->pressEnabled.GetValue()) {
    throw engine::InvalidOperationError("The wheel does not turn.");
  }
  wait_(spinSeconds / 2);
}

void RewardTaker::CollectPrize(const UiDataPanelIdleMainMenuSpin& wheel) {
  // The prize is either coins or gems. The sum of both balances rises in both cases.
  const auto sumBalances = [this] {
    return game_->wallet->GetCurrency() + game_->wallet->GetHardCurrency();
  };
  const double promised = wheel.reward->GetNumber();
  // Compare the balances right before and after the press. Later, they could include other income.
  const double balancesBefore = sumBalances();
  wheel.collectButton->OnPressed(nullptr);
  const double paid = sumBalances() - balancesBefore;
  // The screen shows a rounded number.
  const double tolerance = 1 + promised / 1e9;
  CheckPayment("The wheel", promised, paid, tolerance);
  wait_(2);
}

void RewardTaker::ExtendCampaign() {
  const int count = game_->campaign->GetCampaignCount();
  if (count == Campaign::maximumCampaignCount ||
      !game_->CanShowVideoReward(RewardedPlacements::campaignPlacement)) {
    return;
  }
  const auto ignoreResult = [](bool) {};
  game_->placements->CampaignAdvert(ignoreResult);
  if (WatchVideo("An hour of the campaign")) {
    CheckPayment("The campaign", count + 1, game_->campaign->GetCampaignCount(), 0);
  }
}

void RewardTaker::WinSkillPoint() {
  if (game_->pendingRewards->GetGiveExtraSkillPoint() ||
      !game_->CanShowVideoReward(MatchMakingMenu::skillPointPlacement)) {
    return;
  }
  const auto menu = game_->menus->OpenMenu("MatchMaking").As<MatchMakingMenu>();
  wait_(1);
  if (menu) {
    const int points = game_->skillPoints->GetSkillPoints();
    menu->VideoButtonPressed();
    if (WatchVideo("A skill point")) {
      // If the match has ended in the meantime, the point has already been paid.
      const bool hasReceivedPoint = game_->pendingRewards->GetGiveExtraSkillPoint() ||
                                    game_->skillPoints->GetSkillPoints() > points;
      CheckPayment("The skill point", 1, hasReceivedPoint ? 1 : 0, 0);
    }
  }
  game_->scene->GetGameMenuController()->CloseMenu();
  wait_(1);
}

void RewardTaker::TakeBoosts() {
  for (const RewardedVideoType type : engine::GetEnumerationValues<RewardedVideoType>()) {
    if (type != RewardedVideoType::Undefined) {
      AnswerBoostOffer(type);
    }
  }
}

void RewardTaker::AnswerBoostOffer(RewardedVideoType type) {
  const auto offers = game_->scene->GetAdsController().As<AdsController>();
  const auto button = offers->GetPowerUpByType(type, AdPowerUpButton::Mode::Offer);
  if (!button || !button->IsVisible() || button->IsAnimating()) {
    return;
  }
  const bool isRunning = button->IsEffectActive();
  offers->OnButtonPressed(button);
  wait_(1);
  if (!game_->scene->GetGameMenuController()->IsVideoRewardPopupOpen()) {
    return;
  }
  if (isRunning) {
    DeclineRunningBoost(type);
  } else if (type == RewardedVideoType::GoldReward) {
    TakeMoney(std::trunc(button->GetRVSceneObject()->GetAmount()));
  } else {
    TakeBoost(type);
  }
}

void RewardTaker::DeclineRunningBoost(RewardedVideoType type) {
  // The boost must continue for as long as before.
  const float secondsLeft = game_->pendingRewards->GetBoostTimeLeft(type);
  game_->scene->GetGameMenuController()->CloseMenu();
  game_->scene->GetAdsController().As<AdsController>()->OnCancelAd();
  wait_(1);
  CheckPayment(engine::GetEnumerationName(type), secondsLeft,
               game_->pendingRewards->GetBoostTimeLeft(type), boostTolerance);
}

void RewardTaker::TakeMoney(double promised) {
  const std::string name = engine::GetEnumerationName(RewardedVideoType::GoldReward);
  // The stadium also earns money during the video, so look for the payment that fits best.
  double closestPayment = 0;
  const engine::Subscription income =
      game_->wallet->CurrencyHasChanged().Subscribe([&](double former, double present) {
        const double paid = present - former;
        if (std::abs(paid - promised) < std::abs(closestPayment - promised)) {
          closestPayment = paid;
        }
      });
  game_->scene->GetAdsController().As<AdsController>()->OnDisplayAd();
  if (WatchVideo(name)) {
    CheckPayment(name, promised, closestPayment, 1 + promised / 1e9);
  }
}

void RewardTaker::TakeBoost(RewardedVideoType type) {
  const std::string name = engine::GetEnumerationName(type);
  game_->scene->GetAdsController().As<AdsController>()->OnDisplayAd();
  if (WatchVideo(name)) {
    CheckPayment(name, game_->tuning->GetRewardedVideoData(type)->duration1,
                 game_->pendingRewards->GetBoostTimeLeft(type), boostTolerance);
  }
}

}  // namespace Game::Soak
