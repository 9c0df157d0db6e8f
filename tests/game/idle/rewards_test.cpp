#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "game/hud/main_menu_panel.h"
#include "template/analytics/game_analytics_sdk.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace RewardsTests {

// What the player has been promised is there, to the amount, when the game is killed and started
// again.
class RewardsTest : public tests::StadiumFixture {
 protected:
  static const UiDataPanelIdleMainMenuSpin& GetWheel() {
    return *dynamic_cast<MainMenuPanel*>(GetGame().GetMainScreen())->GetSpinData();
  }
  // The wheel can only stop at this kind, at its highest prize.
  static engine::Ref<MetaDataStorageIdleSpin> Rig(MetaDataStorageIdleSpin::Type type) {
    engine::Ref<MetaDataStorageIdleSpin> best;
    int sum = 0;
    for (const auto& segment : GetGame().GetSpinList()) {
      sum += std::exchange(segment->probability, 0);
      if (segment->type == type && (!best || segment->value > best->value)) {
        best = segment;
      }
    }
    best->probability = sum;
    return best;
  }
};

TEST_F(RewardsTest, APrizeIsPaidOnceWheneverTheGameIsKilled) {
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
    const int value = Rig(type)->value;
    Press(GetWheel().menuButton);
    GetGame().SetDailySpinCount(1);
    double money = GetGame().GetEstimatedEarnings(value);
    const double hadMoney = GetGame().GetCurrency();
    const double hadGems = GetGame().GetHardCurrency();
    GetWheel().button->OnPressed(nullptr);
    // The stadium grows while the wheel turns.
    const int power = GetGame().GetOpponentPower();
    GetGame().SetOpponentPower(power * 5);
    int times = 1;
    if (moment == Moment::Turning) {
      Pass(0.1);
    } else {
      Pass(6);
      GetWheel().rewardedButton->OnPressed(nullptr);
      Pass(0.5);
      WatchVideo();
      times = GetGame().GetGlobals()->spinRewardMultiplier;
      if (moment == Moment::Collected) {
        Press(GetWheel().collectButton);
      }
    }
    GetGame().SetOpponentPower(power);
    KillAndBoot();
    money *= type == Type::Reward ? times : 0;
    // Besides what came in meanwhile.
    EXPECT_NEAR(GetGame().GetCurrency(), hadMoney + money, GetGame().GetEstimatedEarnings(100) + 1);
    EXPECT_EQ(GetGame().GetHardCurrency(),
              hadGems + (type == Type::HardCurrency ? value * times : 0));
    EXPECT_EQ(GetGame().GetDailySpinCount(), type == Type::FreeSpin ? times : 0);
  }
}

TEST_F(RewardsTest, WhatWasWonOrBoughtOutlivesAKill) {
  Boot();
  GetGame().SetCurrency(1e9);
  for (int video = 0; video < 3; ++video) {
    // Until the next video has been loaded.
    Pass(5);
    GetGame().CampaignAdvert([](bool) {});
    Pass(0.5);
    WatchVideo();
  }
  GetGame().SetGiveExtraSkillPoint(true);
  GetGame().UnlockArea("Area_Stand_W");
  Pass(0.1);
  const int maximum = GetGame().GetMaximumOfflineTime();
  KillAndBoot(36000);
  EXPECT_TRUE(GetGame().GetGiveExtraSkillPoint());
  EXPECT_TRUE(GetGame().GetAreaUnlocked("Area_Stand_W"));
  EXPECT_LT(GetGame().GetCurrency(), 1e9);
  EXPECT_DOUBLE_EQ(GetGame().GetDeferredCurrency(), GetGame().GetOfflineReward(maximum + 3 * 3600));
}

TEST_F(RewardsTest, AHoldIsSavedAtItsEnd) {
  Boot();
  GetGame().SetCurrency(1e9);
  GetGame().SaveProgress();
  engine::TouchEvent finger;
  finger.contact.position = {500, 1000};
  engine::GetService<engine::Input>().Queue(finger);
  const auto getSaved = [] {
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    return engine::ReadFileText(
        engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "preferences.json");
  };
  Pass(0.1);
  const std::string before = getSaved();
  GetGame().UnlockArea("Area_Stand_W");
  Pass(1);
  EXPECT_EQ(getSaved(), before);
  finger.action = engine::TouchAction::Up;
  engine::GetService<engine::Input>().Queue(finger);
  Pass(0.2);
  EXPECT_NE(getSaved(), before);
}

TEST_F(RewardsTest, AMoveFirstPaysWhatIsOwed) {
  Boot();
  Leave(3600);
  IdleGameManager& game = GetGame();
  const double owed = game.GetDeferredCurrency();
  ASSERT_GT(owed, 0);
  const double before = game.GetCurrency();
  game.SelectWorld(1);
  EXPECT_EQ(game.GetCurrency(), game.GetStartingCurrency(1));
  EXPECT_EQ(game.GetMainScreen()->GetCurrentMenuState(), MenuState::None);
  game.SelectWorld(0);
  EXPECT_DOUBLE_EQ(game.GetCurrency(), before + owed);
  EXPECT_EQ(game.GetDeferredCurrency(), 0);
}

TEST_F(RewardsTest, WithoutVideosTheWelcomeDoublesForNothing) {
  engine::GetService<Game::TutorialChoice>().isWanted = false;
  application_.Start("First");
  Pass(0.2);
  engine::GetService<Brumbold::Analytics::Sdk::GameAnalytics>().AnswerRemoteConfiguration(
      {{"rvs_bypassed", "true"}});
  Pass(8);
  Leave(3600);
  const double owed = GetGame().GetDeferredCurrency();
  const auto& button = GetScreen().offlineReward.multiplierButton;
  EXPECT_TRUE(button->pressEnabled.GetValue());
  Press(button);
  EXPECT_DOUBLE_EQ(GetGame().GetDeferredCurrency(), owed * GetGame().GetOfflineAdvertMultiplier());
}

}  // namespace RewardsTests
}  // namespace Game
