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
#include "game/idle/campaign.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/played_matches.h"
#include "game/idle/rewarded_placements.h"
#include "game/idle/sessions.h"
#include "game/match/match_rules.h"
#include "template/adverts/ad_mediation_sdk.h"
#include "template/analytics/game_analytics_sdk.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace RewardsTests {

using Prize = MetaDataStorageIdleSpin;

// Promised rewards must be there in full after the game has been killed and started again.
class RewardsTest : public tests::StadiumFixture {
 protected:
  static const UiDataPanelIdleMainMenuSpin& GetWheel() {
    return *dynamic_cast<MainMenuPanel*>(GetGame().hud->GetMainScreen())->GetSpinData();
  }
  static int GetSumOfProbabilities() {
    int sum = 0;
    for (const engine::Ref<Prize>& prize : GetGame().sessions->GetSpinList()) {
      sum += prize->probability;
    }
    return sum;
  }
  // Makes the wheel stop at the highest prize of this type.
  static engine::Ref<Prize> RigWheel(Prize::Type type) {
    // The sum of the probabilities must not change, because the wheel has stored it.
    const int sum = GetSumOfProbabilities();
    engine::Ref<Prize> best;
    for (const engine::Ref<Prize>& prize : GetGame().sessions->GetSpinList()) {
      prize->probability = 0;
      if (prize->type == type && (!best || prize->value > best->value)) {
        best = prize;
      }
    }
    best->probability = sum;
    return best;
  }
  // Chooses a random seed with which the next spin wins the last prize of the list.
  static void SeedSpinForLastPrize() {
    // The wheel draws a number below the sum of the probabilities. The highest numbers stand for
    // the last prize.
    const int sum = GetSumOfProbabilities();
    const int lowestWinningNumber = sum - GetGame().sessions->GetSpinList().back()->probability;
    engine::Random& random = engine::GetService<engine::Random>();
    std::uint64_t seed = 0;
    int drawn = 0;
    do {
      ++seed;
      random.SetSeed(seed);
      drawn = random.Range(0, sum);
    } while (drawn < lowestWinningNumber);
    random.SetSeed(seed);
  }

  static const Brumbold::Utilities::Adverts::Sdk::AdMediation::Behaviour& GetAdverts() {
    return engine::GetService<Brumbold::Utilities::Adverts::Sdk::AdMediation>().behaviour;
  }
  // Makes videos so rare that no new one becomes available while the player watches the others.
  // Call this after each start of the game.
  static void LimitVideos() {
    auto& adverts = engine::GetService<Brumbold::Utilities::Adverts::Sdk::AdMediation>().behaviour;
    adverts.maxAvailableVideos = 4;
    adverts.minutesPerNewVideo = 6;
  }
  // Opens the wheel. Each spin then needs a video, because the player has no free spins.
  void OpenWheelWithoutFreeSpins() {
    GetGame().sessions->SetDailySpinCount(0);
    Press(GetWheel().menuButton);
  }
  // Watches videos and spins the wheel until no video is available. Returns the number of videos.
  int WatchAllVideos() {
    // Free spins as a prize would need no video.
    RigWheel(Prize::Type::HardCurrency);
    OpenWheelWithoutFreeSpins();
    constexpr int tooMany = 50;
    int videos = 0;
    while (GetWheel().button->pressEnabled.GetValue() && videos < tooMany) {
      Press(GetWheel().button);
      WatchVideo();
      RunSeconds(6, 0.1);
      Press(GetWheel().collectButton);
      ++videos;
    }
    return videos;
  }
  // Waits until the open wheel offers a spin for a video again. Returns how many minutes that took.
  int WaitForVideo() {
    constexpr int tooMany = 15;
    int minutes = 0;
    while (!GetWheel().button->pressEnabled.GetValue() && minutes < tooMany) {
      clock_->Advance(engine::TimeSpan::FromSeconds(45));
      RunSeconds(15, 0.5);
      ++minutes;
    }
    return minutes;
  }
};

TEST_F(RewardsTest, WheelOffersOneSpinPerAvailableVideo) {
  Boot();
  LimitVideos();
  EXPECT_EQ(WatchAllVideos(), GetAdverts().maxAvailableVideos);
  KillAndBoot();
  LimitVideos();
  EXPECT_EQ(WatchAllVideos(), 0) << "A restart must not bring new videos.";
  const double secondsPerNewVideo = 60 * GetAdverts().minutesPerNewVideo;
  KillAndBoot(2 * secondsPerNewVideo);
  LimitVideos();
  EXPECT_EQ(WatchAllVideos(), 2) << "New videos become available while the game is closed.";
}

TEST_F(RewardsTest, NextVideoComesInTimeDespiteARestartOrClockChange) {
  Boot();
  LimitVideos();
  WatchAllVideos();
  // A restart must not change how long the player has to wait.
  KillAndBoot();
  LimitVideos();
  OpenWheelWithoutFreeSpins();
  const int minutesAfterRestart = WaitForVideo();
  EXPECT_GT(minutesAfterRestart, 0);
  EXPECT_LE(minutesAfterRestart, GetAdverts().minutesPerNewVideo);

  // Setting the clock back by two hours doesn't make the player wait longer than usual.
  WatchAllVideos();
  clock_->SetUtcNow(clock_->GetUtcNow() - engine::TimeSpan::FromSeconds(2 * 3600));
  // The game notices the change when it asks for a video, which it does every ten seconds.
  RunSeconds(11);
  const int minutesAfterClockChange = WaitForVideo();
  EXPECT_GT(minutesAfterClockChange, 0);
  EXPECT_LE(minutesAfterClockChange, GetAdverts().minutesPerNewVideo);
}

TEST_F(RewardsTest, KillingTheGameDuringAVideoDoesNotUseUpTheVideo) {
  Boot();
  LimitVideos();
  OpenWheelWithoutFreeSpins();
  Press(GetWheel().button);
  ASSERT_TRUE(engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>())
      << "The video must be playing.";
  KillAndBoot();
  LimitVideos();
  EXPECT_EQ(WatchAllVideos(), GetAdverts().maxAvailableVideos);
}

TEST_F(RewardsTest, PaysWheelPrizesOnceDespiteKills) {
  struct Case {
    const char* killedWhen;
    Prize::Type type;
    // Whether the player has watched the video that multiplies the prize.
    bool isMultiplied = false;
    bool isCollected = false;
  };
  const Case cases[] = {
      {.killedWhen = "the wheel turns for money", .type = Prize::Type::Reward},
      {.killedWhen = "money is multiplied", .type = Prize::Type::Reward, .isMultiplied = true},
      {.killedWhen = "money is collected",
       .type = Prize::Type::Reward,
       .isMultiplied = true,
       .isCollected = true},
      {.killedWhen = "gems are multiplied",
       .type = Prize::Type::HardCurrency,
       .isMultiplied = true},
      {.killedWhen = "the wheel turns for free spins", .type = Prize::Type::FreeSpin}};
  Boot();
  for (const Case& test : cases) {
    SCOPED_TRACE(test.killedWhen);
    const int value = RigWheel(test.type)->value;
    Press(GetWheel().menuButton);
    GetGame().sessions->SetDailySpinCount(1);
    const double moneyPrize = GetGame().earningRates->GetEstimatedEarnings(value);
    const double oldMoney = GetGame().wallet->GetCurrency();
    const double oldGems = GetGame().wallet->GetHardCurrency();
    GetWheel().button->OnPressed(nullptr);
    // The game earns more while the wheel turns, which must not change the prize.
    const int power = GetGame().ticketPrice->GetOpponentPower();
    GetGame().ticketPrice->SetOpponentPower(power * 5);
    RunSeconds(0.1);
    int multiplier = 1;
    if (test.isMultiplied) {
      // Wait until the wheel has stopped.
      RunSeconds(6);
      GetWheel().rewardedButton->OnPressed(nullptr);
      RunSeconds(0.5);
      WatchVideo();
      multiplier = GetGame().tuning->GetGlobals()->spinRewardMultiplier;
    }
    if (test.isCollected) {
      Press(GetWheel().collectButton);
    }
    GetGame().ticketPrice->SetOpponentPower(power);
    KillAndBoot();

    const double wonMoney = test.type == Prize::Type::Reward ? moneyPrize * multiplier : 0;
    const int wonGems = test.type == Prize::Type::HardCurrency ? value * multiplier : 0;
    const int wonSpins = test.type == Prize::Type::FreeSpin ? value * multiplier : 0;
    // The tolerance allows for other income since then.
    EXPECT_NEAR(GetGame().wallet->GetCurrency(), oldMoney + wonMoney,
                GetGame().earningRates->GetEstimatedEarnings(100) + 1);
    EXPECT_EQ(GetGame().wallet->GetHardCurrency(), oldGems + wonGems);
    EXPECT_EQ(GetGame().sessions->GetDailySpinCount(), wonSpins);
  }
}

TEST_F(RewardsTest, ClosingTheWheelPaysTheWonPrize) {
  Boot();
  Press(GetWheel().menuButton);
  SeedSpinForLastPrize();
  // This prize is worth as much as the stadium earns in `value` seconds.
  const Prize& wonPrize = *GetGame().sessions->GetSpinList().back();
  const double money = GetGame().earningRates->GetEstimatedEarnings(wonPrize.value);
  Press(GetWheel().button);
  // Wait until the wheel has stopped and shows the prize.
  RunSeconds(6.5);
  EXPECT_EQ(GetWheel().reward->GetNumber(), std::floor(money)) << "The wheel shows whole coins.";
  const double oldMoney = GetGame().wallet->GetCurrency();
  GetGame().hud->GetMainScreen()->CloseAll();
  EXPECT_DOUBLE_EQ(GetGame().wallet->GetCurrency(), oldMoney + money);
}

TEST_F(RewardsTest, CampaignSurvivesAKill) {
  Boot();
  // Each video of the campaign extends the time that an absence is paid for.
  constexpr int videos = 3;
  for (int video = 0; video < videos; ++video) {
    // Wait until the next video has loaded.
    RunSeconds(5);
    GetGame().placements->CampaignAdvert([](bool) {});
    RunSeconds(0.5);
    WatchVideo();
  }
  const int paidSeconds =
      GetGame().offlinePay->GetMaximumOfflineTime() + videos * Campaign::campaignDuration;
  // The player is away for longer than they are paid for.
  KillAndBoot(2 * paidSeconds);
  EXPECT_DOUBLE_EQ(GetGame().wallet->GetDeferredCurrency(),
                   GetGame().offlinePay->GetOfflineReward(paidSeconds));
}

TEST_F(RewardsTest, SkillPointRewardAndPurchaseSurviveAKill) {
  Boot();
  constexpr double money = 1e9;
  GetGame().wallet->SetCurrency(money);
  GetGame().pendingRewards->SetGiveExtraSkillPoint(true);
  GetGame().areas->UnlockArea("Area_Stand_W");
  // The game saves a purchase in the next frame.
  RunSeconds(0.1);
  KillAndBoot();
  EXPECT_TRUE(GetGame().pendingRewards->GetGiveExtraSkillPoint());
  EXPECT_TRUE(GetGame().areas->GetAreaUnlocked("Area_Stand_W"));
  EXPECT_LT(GetGame().wallet->GetCurrency(), money) << "The area must still be paid for.";
}

TEST_F(RewardsTest, AWinSurvivesAKillEvenIfTheNextMatchStartsRightAfterTheLastOut) {
  Boot();
  FieldManager& field = *GetGame().scene->GetFieldManager().As<FieldManager>();
  while (!field.IsInGame()) {
    RunSeconds(0.1);
  }
  HomeTeamManager& team = *field.GetHomeTeam();
  team.StartGame(TurnState::Batting);
  team.AddScore();
  for (int out = 0; out < outsForChange; ++out) {
    team.AddOuted();
  }
  field.StartNewGame();
  // The game saves in the next frame.
  RunSeconds(0.1);
  KillAndBoot();
  EXPECT_EQ(GetGame().playedMatches->GetMatchCount(), 1);
}

TEST_F(RewardsTest, SavesPurchasesWhenTheFingerIsLifted) {
  const auto readSavedGame = [] {
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    return engine::ReadFileText(
        engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "preferences.json");
  };
  Boot();
  GetGame().wallet->SetCurrency(1e9);
  GetGame().SaveProgress();
  // The player touches the screen, and buys something before they lift the finger.
  engine::TouchEvent finger;
  finger.contact.position = {500, 1000};
  engine::GetService<engine::Input>().Queue(finger);
  RunSeconds(0.1);
  const std::string before = readSavedGame();
  GetGame().areas->UnlockArea("Area_Stand_W");
  RunSeconds(1);
  EXPECT_EQ(readSavedGame(), before) << "The player may be about to buy more.";
  finger.action = engine::TouchAction::Up;
  engine::GetService<engine::Input>().Queue(finger);
  RunSeconds(0.2);
  EXPECT_NE(readSavedGame(), before);
}

TEST_F(RewardsTest, ChangingWorldsFirstPaysDeferredMoney) {
  Boot();
  LeaveGameFor(3600);
  IdleGame& game = GetGame();
  const double owed = game.wallet->GetDeferredCurrency();
  ASSERT_GT(owed, 0);
  const double oldMoney = game.wallet->GetCurrency();
  game.worlds->SelectWorld(1);
  EXPECT_EQ(game.wallet->GetCurrency(), game.wallet->GetStartingCurrency(1));
  EXPECT_EQ(game.hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None)
      << "The popup that offers the paid money must close.";
  // The money belongs to the old world.
  game.worlds->SelectWorld(0);
  EXPECT_DOUBLE_EQ(game.wallet->GetCurrency(), oldMoney + owed);
  EXPECT_EQ(game.wallet->GetDeferredCurrency(), 0);
}

TEST_F(RewardsTest, BypassedVideosStillMultiplyTheOfflineReward) {
  // The server can let some players have the rewards without watching the videos.
  engine::GetService<Brumbold::Analytics::Sdk::GameAnalytics>().SimulateRemoteConfiguration(
      {{"rvs_bypassed", "true"}});
  Boot();
  LeaveGameFor(3600);
  const double owed = GetGame().wallet->GetDeferredCurrency();
  const auto& button = GetScreen().offlineReward.multiplierButton;
  EXPECT_TRUE(button->pressEnabled.GetValue());
  Press(button);
  EXPECT_DOUBLE_EQ(GetGame().wallet->GetDeferredCurrency(),
                   owed * GetGame().offlinePay->GetOfflineAdvertMultiplier());
}

}  // namespace RewardsTests
}  // namespace Game
