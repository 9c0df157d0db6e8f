#include <cmath>

#include "engine/base/random.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "game/economy/areas.h"
#include "game/economy/earning_rates.h"
#include "game/economy/offline_pay.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/rewarded_placements.h"
#include "game/idle/sessions.h"
#include "template/adverts/ad_mediation_sdk.h"
#include "template/analytics/game_analytics_sdk.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace RewardsTests {

// Promised rewards must be there in full after the game has been killed and started again.
class RewardsTest : public tests::StadiumFixture {
 protected:
  static const UiDataPanelIdleMainMenuSpin& GetWheel() {
    return *dynamic_cast<MainMenuPanel*>(GetGame().hud->GetMainScreen())->GetSpinData();
  }
  // Makes the wheel stop at the highest prize of this type.
  static engine::Ref<MetaDataStorageIdleSpin> RigWheel(MetaDataStorageIdleSpin::Type type) {
    engine::Ref<MetaDataStorageIdleSpin> best;
    int sum = 0;
    for (const auto& segment : GetGame().sessions->GetSpinList()) {
      sum += std::exchange(segment->probability, 0);
      if (segment->type == type && (!best || segment->value > best->value)) {
        best = segment;
      }
    }
    best->probability = sum;
    return best;
  }
};

TEST_F(RewardsTest, WheelOffersSpinsOnlyWhileVideosAreAvailable) {
  const auto watchAll = [this] {
    RigWheel(MetaDataStorageIdleSpin::Type::HardCurrency);
    GetGame().sessions->SetDailySpinCount(0);
    Press(GetWheel().menuButton);
    int spins = 0;
    for (; GetWheel().button->pressEnabled.GetValue() && spins < 50; ++spins) {
      Press(GetWheel().button);
      WatchVideo();
      RunSeconds(6, 0.1);
      Press(GetWheel().collectButton);
    }
    return spins;
  };
  Boot();
  const auto adverts =
      engine::GetService<Brumbold::Utilities::Adverts::Sdk::AdMediation>().behaviour;
  EXPECT_EQ(watchAll(), adverts.maxAvailableVideos);
  KillAndBoot();
  EXPECT_EQ(watchAll(), 0);
  // Waits for the next video while the open wheel counts down the minutes. Returns the minutes that
  // the wheel has shown.
  const auto waitForVideo = [&] {
    const std::string start = "Next video in ";
    std::vector<int> shownMinutes;
    for (int minute = 0; minute < 15 && !GetWheel().button->pressEnabled.GetValue(); ++minute) {
      const std::string text = GetWheel().infoText->text.GetValue()->GetKey();
      shownMinutes.push_back(text.starts_with(start) ? std::stoi(text.substr(start.size())) : 0);
      clock_->Advance(engine::TimeSpan::FromSeconds(45));
      RunSeconds(15, 0.5);
    }
    return shownMinutes;
  };
  const std::vector<int> shownMinutes = waitForVideo();
  ASSERT_FALSE(shownMinutes.empty());
  EXPECT_EQ(shownMinutes.back(), 1);
  EXPECT_EQ(static_cast<int>(shownMinutes.size()), shownMinutes.front());
  EXPECT_TRUE(GetWheel().button->pressEnabled.GetValue());
  // A video is not used up if the game is killed while it plays. Another one becomes available
  // while the game is closed.
  Press(GetWheel().button);
  KillAndBoot(adverts.minutesPerNewVideo * 60);
  EXPECT_EQ(watchAll(), 2);
  // New videos also become available if the clock is set back.
  clock_->SetUtcNow(clock_->GetUtcNow() - engine::TimeSpan::FromSeconds(7200));
  RunSeconds(1.5);
  EXPECT_EQ(waitForVideo().front(), 8);
  EXPECT_TRUE(GetWheel().button->pressEnabled.GetValue());
}

TEST_F(RewardsTest, PaysWheelPrizesOnceDespiteKills) {
  using Type = MetaDataStorageIdleSpin::Type;
  enum class Moment { Turning, Doubled, Collected };
  const std::pair<Type, Moment> cases[] = {{Type::Reward, Moment::Turning},
                                           {Type::Reward, Moment::Doubled},
                                           {Type::Reward, Moment::Collected},
                                           {Type::HardCurrency, Moment::Doubled},
                                           {Type::FreeSpin, Moment::Turning}};
  Boot();
  for (const auto& [type, moment] : cases) {
    SCOPED_TRACE(engine::GetEnumerationName(type) + std::to_string(static_cast<int>(moment)));
    const int value = RigWheel(type)->value;
    Press(GetWheel().menuButton);
    GetGame().sessions->SetDailySpinCount(1);
    double money = GetGame().earningRates->GetEstimatedEarnings(value);
    const double oldMoney = GetGame().wallet->GetCurrency();
    const double oldGems = GetGame().wallet->GetHardCurrency();
    GetWheel().button->OnPressed(nullptr);
    // The game earns more while the wheel turns, which must not change the prize.
    const int power = GetGame().ticketPrice->GetOpponentPower();
    GetGame().ticketPrice->SetOpponentPower(power * 5);
    int times = 1;
    if (moment == Moment::Turning) {
      RunSeconds(0.1);
    } else {
      RunSeconds(6);
      GetWheel().rewardedButton->OnPressed(nullptr);
      RunSeconds(0.5);
      WatchVideo();
      times = GetGame().tuning->GetGlobals()->spinRewardMultiplier;
      if (moment == Moment::Collected) {
        Press(GetWheel().collectButton);
      }
    }
    GetGame().ticketPrice->SetOpponentPower(power);
    KillAndBoot();
    money *= type == Type::Reward ? times : 0;
    // The tolerance allows for other income since then.
    EXPECT_NEAR(GetGame().wallet->GetCurrency(), oldMoney + money,
                GetGame().earningRates->GetEstimatedEarnings(100) + 1);
    EXPECT_EQ(GetGame().wallet->GetHardCurrency(),
              oldGems + (type == Type::HardCurrency ? value * times : 0));
    EXPECT_EQ(GetGame().sessions->GetDailySpinCount(), type == Type::FreeSpin ? times : 0);
  }
}

TEST_F(RewardsTest, ClosingTheWheelPaysTheRarestPrize) {
  Boot();
  Press(GetWheel().menuButton);
  int sum = 0;
  for (const auto& segment : GetGame().sessions->GetSpinList()) {
    sum += segment->probability;
  }
  const MetaDataStorageIdleSpin& rarest = *GetGame().sessions->GetSpinList().back();
  // Find a seed with which the wheel stops at the rarest prize.
  engine::Random& random = engine::GetService<engine::Random>();
  std::uint64_t seed = 0;
  do {
    random.SetSeed(++seed);
  } while (random.Range(0, sum) < sum - rarest.probability);
  random.SetSeed(seed);
  const double prize = GetGame().earningRates->GetEstimatedEarnings(rarest.value);
  GetWheel().button->OnPressed(nullptr);
  RunSeconds(8);
  EXPECT_EQ(GetWheel().reward->GetNumber(), std::floor(prize));
  const double had = GetGame().wallet->GetCurrency();
  GetGame().hud->GetMainScreen()->CloseAll();
  EXPECT_DOUBLE_EQ(GetGame().wallet->GetCurrency(), had + prize);
}

TEST_F(RewardsTest, RewardsAndPurchasesSurviveAKill) {
  Boot();
  GetGame().wallet->SetCurrency(1e9);
  for (int video = 0; video < 3; ++video) {
    // Wait until the next video has loaded.
    RunSeconds(5);
    GetGame().placements->CampaignAdvert([](bool) {});
    RunSeconds(0.5);
    WatchVideo();
  }
  GetGame().pendingRewards->SetGiveExtraSkillPoint(true);
  GetGame().areas->UnlockArea("Area_Stand_W");
  RunSeconds(0.1);
  const int maximum = GetGame().offlinePay->GetMaximumOfflineTime();
  KillAndBoot(36000);
  EXPECT_TRUE(GetGame().pendingRewards->GetGiveExtraSkillPoint());
  EXPECT_TRUE(GetGame().areas->GetAreaUnlocked("Area_Stand_W"));
  EXPECT_LT(GetGame().wallet->GetCurrency(), 1e9);
  // The tolerance allows for the money that the first seconds of a match have earned.
  EXPECT_NEAR(GetGame().wallet->GetDeferredCurrency(),
              GetGame().offlinePay->GetOfflineReward(maximum + 3 * 3600),
              GetGame().earningRates->GetEstimatedEarnings(8));
}

TEST_F(RewardsTest, PaysThePlayedPartOfAKilledMatch) {
  Boot();
  const auto isPlaying = [] { return GetGame().scene->GetFieldManager()->IsInGame(); };
  ASSERT_TRUE(RunUntil(60, 0.05, isPlaying));
  RunSeconds(60);
  ASSERT_TRUE(isPlaying());
  const double value = GetGame().scene->GetFieldManager()->GetTotalGameValue();
  const double part = value * 60 / GetGame().tuning->GetGameGlobals()->averageMatchTime;
  // A short time in the background does not end the match, so nothing is paid yet.
  const double had = GetGame().wallet->GetCurrency();
  LeaveGameFor(1);
  EXPECT_NEAR(GetGame().wallet->GetCurrency(), had, part / 4);
  GetGame().SaveProgress();
  const double left = GetGame().wallet->GetCurrency();
  KillAndBoot(3600);
  EXPECT_NEAR(GetGame().wallet->GetCurrency(), left + part, part / 4);
  // The welcome popup mentions this payment only once.
  EXPECT_TRUE(GetScreen().lastVisitEnable->enabledSelf.GetValue());
  Press(GetScreen().offlineReward.collectButton);
  LeaveGameFor(3600);
  EXPECT_EQ(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::OfflineRewards1);
  EXPECT_FALSE(GetScreen().lastVisitEnable->enabledSelf.GetValue());
}

TEST_F(RewardsTest, SavesPurchasesWhenTheFingerIsLifted) {
  Boot();
  GetGame().wallet->SetCurrency(1e9);
  GetGame().SaveProgress();
  engine::TouchEvent finger;
  finger.contact.position = {500, 1000};
  engine::GetService<engine::Input>().Queue(finger);
  const auto getSaved = [] {
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    return engine::ReadFileText(
        engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "preferences.json");
  };
  RunSeconds(0.1);
  const std::string before = getSaved();
  GetGame().areas->UnlockArea("Area_Stand_W");
  RunSeconds(1);
  EXPECT_EQ(getSaved(), before);
  finger.action = engine::TouchAction::Up;
  engine::GetService<engine::Input>().Queue(finger);
  RunSeconds(0.2);
  EXPECT_NE(getSaved(), before);
}

TEST_F(RewardsTest, ChangingWorldsFirstPaysDeferredMoney) {
  Boot();
  LeaveGameFor(3600);
  IdleGame& game = GetGame();
  const double owed = game.wallet->GetDeferredCurrency();
  ASSERT_GT(owed, 0);
  const double before = game.wallet->GetCurrency();
  game.worlds->SelectWorld(1);
  EXPECT_EQ(game.wallet->GetCurrency(), game.wallet->GetStartingCurrency(1));
  EXPECT_EQ(game.hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);
  game.worlds->SelectWorld(0);
  EXPECT_DOUBLE_EQ(game.wallet->GetCurrency(), before + owed);
  EXPECT_EQ(game.wallet->GetDeferredCurrency(), 0);
}

TEST_F(RewardsTest, BypassedVideosStillMultiplyTheOfflineReward) {
  engine::GetService<Game::TutorialOptions>().isEnabled = false;
  application_.Start("First");
  RunSeconds(0.2);
  engine::GetService<Brumbold::Analytics::Sdk::GameAnalytics>().SimulateRemoteConfiguration(
      {{"rvs_bypassed", "true"}});
  RunSeconds(8);
  LeaveGameFor(3600);
  const double owed = GetGame().wallet->GetDeferredCurrency();
  const auto& button = GetScreen().offlineReward.multiplierButton;
  EXPECT_TRUE(button->pressEnabled.GetValue());
  Press(button);
  // The tolerance allows for what the current match has earned.
  EXPECT_NEAR(GetGame().wallet->GetDeferredCurrency(),
              owed * GetGame().offlinePay->GetOfflineAdvertMultiplier(),
              GetGame().earningRates->GetEstimatedEarnings(10));
}

}  // namespace RewardsTests
}  // namespace Game
