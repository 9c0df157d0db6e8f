#include "engine/audio/audio_output.h"
#include "template/adverts/ad_mediation_sdk.h"
#include "template/adverts/stand_in_screen.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/game_analytics_sdk.h"
#include "template/store/template_iap_manager.h"
#include "tests/template/game/boot_fixture.h"

namespace Template {
namespace AdvertPolicyTests {

using Brumbold::Utilities::Adverts::AdType;
using Brumbold::Utilities::Adverts::Sdk::AdFormat;
using Brumbold::Utilities::Adverts::Sdk::AdMediation;
using engine::GetService;
using Lines = std::vector<std::string>;

// For long waits, which take less time with fewer frames.
constexpr double longFrameSeconds = 0.5;

class AdvertPolicyTest : public tests::BootFixture {
 protected:
  // Adverts need no consent in this country.
  AdvertPolicyTest() { GetService<engine::DeviceFacts>().values.country = "JP"; }

  // ShowVideo and ShowInterstitial return whether the game shows the advert. The callbacks write to
  // log_ how it ends.
  bool ShowVideo() {
    const bool shown = GetGame().ShowVideoReward(
        AdvertServedReason::Reward, [this] { log_.push_back("complete"); },
        [this] { log_.push_back("cancelled"); },
        [this](const std::string& /*message*/) { log_.push_back("failed"); }, "menu");
    RunSeconds(0.5);
    return shown;
  }
  bool ShowInterstitial() {
    const bool shown = GetGame().ShowInterstitial(
        AdvertServedReason::NextTurn, [this] { log_.push_back("complete"); }, nullptr);
    RunSeconds(0.5);
    return shown;
  }
  void CloseAdvert() {
    const auto screen = Find<StandInScreen>();
    ASSERT_TRUE(screen);
    screen->Close();
    RunSeconds(0.5);
  }
  // Whether the game is blocked until an advert ends.
  bool IsBlocked() const { return !script_.busy.expired(); }
  static float GetVolume() { return GetService<engine::AudioOutput>().volume; }

  Lines log_;
};

TEST_F(AdvertPolicyTest, AVideoMutesAndBlocksTheGameUntilItIsClosed) {
  Boot();
  ASSERT_TRUE(ShowVideo());
  EXPECT_TRUE(IsBlocked());
  EXPECT_EQ(GetVolume(), 0);
  EXPECT_EQ(log_, Lines());
  EXPECT_FALSE(ShowVideo()) << "The first video is still open.";

  CloseAdvert();
  EXPECT_EQ(log_, Lines{"complete"});
  EXPECT_FALSE(IsBlocked());
  EXPECT_EQ(GetVolume(), 1);
  EXPECT_GT(GetGame().GetAdvertShownTime(), 0) << "The time at which the video ended is not set.";
}

TEST_F(AdvertPolicyTest, AVideoWithoutARewardCountsAsCancelled) {
  Boot();
  ASSERT_TRUE(ShowVideo());
  CloseAdvert();
  EXPECT_EQ(log_, Lines{"complete"});

  // Wait until the next video has been loaded.
  RunSeconds(2);
  GetService<AdMediation>().behaviour.givesReward = false;
  ASSERT_TRUE(ShowVideo());
  CloseAdvert();
  EXPECT_EQ(log_, (Lines{"complete", "cancelled"}));
}

TEST_F(AdvertPolicyTest, FailedVideosRestoreGameAndSound) {
  Boot();
  GetService<AdMediation>().behaviour.displayErrors[AdFormat::Rewarded] = "broken";
  // The video counts as shown, because the error only arrives after the game has opened it.
  ASSERT_TRUE(ShowVideo());
  EXPECT_EQ(log_, Lines{"failed"});
  EXPECT_FALSE(IsBlocked());
  EXPECT_EQ(GetVolume(), 1);
}

TEST_F(AdvertPolicyTest, RestartDuringAnAdvertRestoresTheSound) {
  Boot();
  ASSERT_TRUE(ShowVideo());
  EXPECT_EQ(GetVolume(), 0);
  // The script counts how often the game was set up.
  EXPECT_EQ(script_.setups, 1);
  GetGame().RestartTemplate();
  RunSeconds(3);
  EXPECT_EQ(script_.setups, 2) << "The game has not restarted.";
  EXPECT_EQ(GetVolume(), 1);
  EXPECT_EQ(GetGame().GetSoundMute().GetVolume(), 1)
      << "The new game has taken the muted volume for the player's setting.";
}

TEST_F(AdvertPolicyTest, KeepsAMinimumTimeBetweenInterstitials) {
  Boot();
  // The first interstitial can appear after 120 seconds (the default of "ad_blktme_1").
  EXPECT_FALSE(ShowInterstitial());
  RunSeconds(125, longFrameSeconds);
  ASSERT_TRUE(ShowInterstitial());
  // Unlike a rewarded video, an interstitial is complete even if the player closes it early.
  CloseAdvert();
  EXPECT_EQ(log_, Lines{"complete"});
  // The next one can appear after another 120 seconds (the default of "ad_interval").
  RunSeconds(100, longFrameSeconds);
  EXPECT_FALSE(ShowInterstitial());
  RunSeconds(25, longFrameSeconds);
  EXPECT_TRUE(ShowInterstitial());
}

TEST_F(AdvertPolicyTest, RemoteSettingsDisableBannersAndBypassVideos) {
  // While the game starts, the remote settings arrive: rewarded videos are bypassed, and players in
  // segments such as "default" get no banners.
  application_.Start("First");
  RunSeconds(0.2);
  GetService<Brumbold::Analytics::Sdk::GameAnalytics>().SimulateRemoteConfiguration(
      {{"rvs_bypassed", "true"}, {"no_bann_seg", "def*"}});
  RunSeconds(4);
  tests::BootGameManager& game = GetGame();
  EXPECT_FALSE(game.AreBannersEnabled());
  EXPECT_TRUE(game.AreInterstitialsEnabled());
  // A bypassed video pays without an advert.
  ASSERT_TRUE(game.CanShowVideoReward("menu"));
  ASSERT_TRUE(ShowVideo());
  EXPECT_EQ(log_, Lines{"complete"});
  EXPECT_FALSE(Find<StandInScreen>());
}

TEST_F(AdvertPolicyTest, BuyingTheRemovalOfAdvertsKeepsOnlyRewardedVideos) {
  Boot();
  tests::BootGameManager& game = GetGame();
  EXPECT_FALSE(game.IsAdvertBlocked(AdType::Interstitial));
  EXPECT_FALSE(game.IsAdvertBlocked(AdType::Banner));

  constexpr double price = 3;
  game.GetIapManager()->Initialise({.noAdsIap = "no_ads"});
  game.GetIapManager()->SetOwnedItems({{"no_ads", price}});
  EXPECT_TRUE(game.IsAdvertBlocked(AdType::Interstitial));
  EXPECT_TRUE(game.IsAdvertBlocked(AdType::Banner));
  EXPECT_TRUE(game.AreRewardedVideosEnabled());
}

TEST_F(AdvertPolicyTest, ATimerRunsUntilItIsCleared) {
  Boot();
  tests::BootGameManager& game = GetGame();
  game.StartTimer("chest");
  EXPECT_THROW(game.StartTimer("chest"), engine::InvalidOperationError) << "It runs already.";
  clock_->Advance(engine::TimeSpan::FromSeconds(40));
  // The second argument is the time in seconds that the timer should run.
  EXPECT_NEAR(game.GetRemainingTime("chest", 100), 60, 0.01);
  EXPECT_EQ(game.GetRemainingTime("chest", 30), 0) << "The remaining time is never negative.";
  game.ClearTimer("chest");
  EXPECT_FALSE(game.HasTimer("chest"));
}

TEST_F(AdvertPolicyTest, TimersIgnoreDateChangesUntilAReboot) {
  Boot();
  tests::BootGameManager& game = GetGame();
  game.StartTimer("chest");
  clock_->Advance(engine::TimeSpan::FromSeconds(40));
  clock_->SetUtcNow(clock_->GetUtcNow() + engine::TimeSpan::FromSeconds(50));
  // The timer should run for 100 seconds, and 40 have passed.
  EXPECT_NEAR(game.GetRemainingTime("chest", 100), 60, 0.01)
      << "The new date should have no effect.";

  // Imitate a reboot: if the timer starts 1000 seconds later, the device's uptime is shorter than
  // at its start. So the game uses the date, by which 40 + 50 seconds have passed.
  constexpr double delay = 1000;
  game.AddSecondsToTimer("chest", delay);
  EXPECT_NEAR(game.GetRemainingTime("chest", 100), delay + 100 - (40 + 50), 0.01);
}

TEST_F(AdvertPolicyTest, TheEditorSimulatesVideos) {
  GetService<engine::ApplicationFacts>().insideEditor = true;
  Boot();
  // Simulated adverts are blocked for the first 25 seconds, and in the first five seconds of each
  // half minute. Wait until neither is the case: Boot took 8 seconds, so it is now second 43.
  RunSeconds(35, longFrameSeconds);
  ASSERT_TRUE(ShowVideo());
  EXPECT_FALSE(Find<StandInScreen>()) << "A simulated video should not open a screen.";
  EXPECT_EQ(GetVolume(), 0);
  // The video ends without the player after 1.5 seconds.
  RunSeconds(1.5);
  EXPECT_EQ(log_, Lines{"complete"});
  EXPECT_EQ(GetVolume(), 1);
}

TEST_F(AdvertPolicyTest, ASettingSimulatesAdvertsOutsideTheEditor) {
  WriteData("resources/ManagerAssets/bootgamemanager.json",
            R"({ "type": "BasicTemplateGameManagerAsset", "showDebugAdverts": true })");
  Boot();
  EXPECT_TRUE(GetGame().IsShowingSimulatedAdverts());
}

}  // namespace AdvertPolicyTests
}  // namespace Template
