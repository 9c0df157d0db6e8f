#include <filesystem>

#include "engine/scene/frame_time.h"
#include "game/economy/earning_rates.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/idle/boosts.h"
#include "game/idle/game_scene.h"
#include "game/stadium/boosts/ads_controller.h"
#include "template/adverts/stand_in_screen.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace BoostsTests {

// How long a video's boost for matches lasts.
constexpr float matchBoostSeconds = 240;
// The frame length for long waits. Few long frames take less time to run.
constexpr double longFrame = 1;

// The whole game, but with nothing in the stadium except the offers and their popup.
class BoostsTest : public tests::StadiumFixture {
 protected:
  BoostsTest() {
    std::filesystem::path& data = engine::GetService<engine::ApplicationFacts>().authoredDataFolder;
    const std::filesystem::path real = std::filesystem::absolute("data");
    data = folder_.GetPath() / "game";
    WriteData("scenes/IdleGame_01.json", R"({ "objects": [
        { "template": "world/stadium_camera" }, { "template": "world/boosts" } ] })");
    WriteData("scenes/GameScene.json", R"({ "objects": [
        { "name": "Menus", "transform": { "type": "RectTransform" },
          "components": [ { "type": "Canvas" }, { "type": "BrumboldCanvasScaler", "mode": "Auto1080p" },
            { "type": "CanvasRaycaster" },
            { "type": "GameMenuController", "root": "#Menus/Root", "backdrop": "#Menus/Backdrop",
              "menuPrefabs": [ { "key": "Video Reward", "menuPrefab": "menus/video_reward" } ] } ],
          "children": [
            { "name": "Backdrop", "components": [ { "type": "RawImage" }, { "type": "MenuBackdrop" } ] },
            { "name": "Root", "transform": { "type": "RectTransform", "anchorMin": [0, 0],
              "anchorMax": [1, 1], "sizeDelta": [0, 0] } } ] } ] })");
    std::filesystem::create_directory_symlink(real / "resources", data / "resources");
    for (const auto& scene : std::filesystem::directory_iterator(real / "scenes")) {
      const std::filesystem::path link = data / "scenes" / scene.path().filename();
      if (!std::filesystem::exists(link)) {
        std::filesystem::create_symlink(scene.path(), link);
      }
    }
  }

  void Start() {
    Boot();
    offers_ = GetGame().scene->GetAdsController().As<AdsController>();
    ASSERT_TRUE(offers_);
  }
  // Returns the button that offers this power-up. In the real game, it also shows how long the
  // power-up lasts.
  engine::Ref<AdPowerUpButton> GetOfferButton(RewardedVideoType type) const {
    return offers_->GetPowerUpByType(type, AdPowerUpButton::Mode::Offer);
  }
  // Waits until any offer is shown, and returns its button. Empty if no offer comes.
  engine::Ref<AdPowerUpButton> WaitForOffer() {
    for (int second = 0; second < 400; ++second) {
      RunSeconds(1);
      for (int type = 0; type < static_cast<int>(RewardedVideoType::Undefined); ++type) {
        const auto button = GetOfferButton(static_cast<RewardedVideoType>(type));
        if (button->IsVisible() && !button->IsEffectActive()) {
          return button;
        }
      }
    }
    return {};
  }
  using StadiumFixture::Touch;
  void Touch(const engine::Ref<AdPowerUpButton>& button) {
    Touch(glm::vec2(button->GetTransform()->GetPosition()));
  }
  // Accepts the offer in the popup. The game is paused during the video.
  void Watch() {
    Tap("Watch");
    EXPECT_EQ(engine::GetService<engine::FrameTime>().timeScale, 0);
    Tap("Close");
    EXPECT_EQ(engine::GetService<engine::FrameTime>().timeScale, 1);
  }
  static bool IsPopupOpen() {
    return GetGame().scene->GetGameMenuController()->IsVideoRewardPopupOpen();
  }

  engine::Ref<AdsController> offers_;
};

TEST_F(BoostsTest, TheInvestorWaitsForAnAnswerPaysAMinuteAndAHalfOfEarningsAndLeaves) {
  Start();
  const auto button = WaitForOffer();
  ASSERT_TRUE(button);
  ASSERT_EQ(button->GetPowerUpType(), RewardedVideoType::GoldReward);
  const engine::Ref<RVSceneObject> car = button->GetRVSceneObject();
  EXPECT_TRUE(car->IsBusy());
  // The investor waits for the player's answer.
  RunSeconds(100, longFrame);
  EXPECT_TRUE(button->IsVisible());

  const double before = GetGame().wallet->GetCurrency();
  // Earnings have grown since the investor arrived, and the reward grows with them.
  GetGame().ticketPrice->SetOpponentPower(GetGame().ticketPrice->GetOpponentPower() * 5);
  GetGame().scene->GetAdsController()->OnRVSceneObjectTapped(car);
  RunSeconds(1);
  EXPECT_TRUE(IsPopupOpen());
  constexpr int paidSeconds = 90;
  const double amount = GetGame().earningRates->GetEstimatedEarnings(paidSeconds);
  EXPECT_EQ(car->GetAmount(), amount);
  Watch();
  EXPECT_FALSE(IsPopupOpen());
  // The investor only pays whole coins.
  EXPECT_EQ(GetGame().wallet->GetCurrency(), before + std::trunc(amount));
  // For a moment, the button shows the amount. Don't offer another video, because it would earn
  // nothing.
  RunSeconds(0.5);
  Touch(button);
  EXPECT_FALSE(IsPopupOpen());

  // The investor leaves, and doesn't pay again.
  RunSeconds(6);
  EXPECT_FALSE(button->IsVisible());
  EXPECT_FALSE(car->IsBusy());
  EXPECT_EQ(GetGame().wallet->GetCurrency(), before + std::trunc(amount));
}

TEST_F(BoostsTest, TheNextTypeIsOfferedSomeTimeAfterThePlayerDeclinedAnOffer) {
  Start();
  const auto first = WaitForOffer();
  ASSERT_TRUE(first);
  RunSeconds(10);
  offers_->OnRVSceneObjectTapped(first->GetRVSceneObject());
  offers_->OnCancelAd();
  const double declineTime = offers_->GetTotalTime();
  const auto second = WaitForOffer();
  ASSERT_TRUE(second);
  // In the tuning data, the "chain trigger" of each type is the type that is offered next.
  const TuningTables& tuning = *GetGame().tuning;
  const RewardedVideoType nextType =
      tuning.GetRewardedVideoData(first->GetPowerUpType())->GetChainTrigger();
  EXPECT_EQ(second->GetPowerUpType(), nextType);
  // After the lockout, the offer comes at a random moment within eight seconds.
  constexpr double maxRandomDelay = 8;
  // WaitForOffer only looks once per second, and the button needs a moment to appear.
  constexpr double maxDetectionDelay = 2;
  const double wait = offers_->GetTotalTime() - declineTime;
  const double lockout = tuning.GetRewardedVideoData(nextType)->lockout;
  EXPECT_GE(wait, lockout);
  EXPECT_LE(wait, lockout + maxRandomDelay + maxDetectionDelay);
}

TEST_F(BoostsTest, AllTypesTakeTurns) {
  using Type = RewardedVideoType;
  Start();
  for (const Type type : {Type::GoldReward, Type::EarningsBoostMatch, Type::EarningsBoostVendors,
                          Type::SkillPointBoost, Type::EarningsBoostStack, Type::GoldReward}) {
    const auto button = WaitForOffer();
    ASSERT_TRUE(button);
    EXPECT_EQ(button->GetPowerUpType(), type);
    offers_->OnButtonPressed(button);
    // The popup can only be closed once it has slid in.
    RunSeconds(1);
    offers_->OnCancelAd();
    // Wait until the button and the investor's car have disappeared.
    RunSeconds(6);
  }
}

TEST_F(BoostsTest, OffersStillAppearAfterAMonth) {
  Start();
  constexpr double day = 24 * 3600;
  RunSeconds(30 * day, day);
  offers_->Reset();
  EXPECT_TRUE(WaitForOffer());
}

TEST_F(BoostsTest, ThePopupPausesTheBoostWhichSurvivesDecliningAndARestart) {
  Start();
  const auto button = GetOfferButton(RewardedVideoType::EarningsBoostMatch);
  GetGame().scene->GetAdsController()->ForcePowerUp(RewardedVideoType::EarningsBoostMatch, 60);
  RunSeconds(10);
  EXPECT_EQ(GetGame().boosts->GetMatchEarningsMultiplier(), 2);
  EXPECT_FALSE(button->IsAnimating());

  // No time is lost while the popup is open.
  Touch(button);
  ASSERT_TRUE(IsPopupOpen());
  EXPECT_FALSE(button->IsEnabled());
  const float left = button->GetRemainingDuration();
  EXPECT_NEAR(left, 60 - 10, 2);
  RunSeconds(100, longFrame);
  EXPECT_EQ(button->GetRemainingDuration(), left);

  // A video extends the boost, which then continues.
  Watch();
  EXPECT_NEAR(button->GetRemainingDuration(), left + matchBoostSeconds, 2);
  RunSeconds(5);
  EXPECT_NEAR(button->GetRemainingDuration(), left + matchBoostSeconds - 5, 3);

  // The boost also continues if something else closes the popup.
  Touch(button);
  GetGame().scene->GetGameMenuController()->ForceCloseMenu();
  const float before = button->GetRemainingDuration();
  RunSeconds(5);
  EXPECT_NEAR(button->GetRemainingDuration(), before - 5, 0.5);

  // Declining the offer does not end the boost.
  Touch(button);
  offers_->OnCancelAd();
  RunSeconds(1);
  EXPECT_EQ(GetGame().boosts->GetMatchEarningsMultiplier(), 2);
  EXPECT_TRUE(button->IsVisible());
  EXPECT_FALSE(IsPopupOpen());

  // The boost continues after a restart. A few seconds pass while the game starts.
  const float atKill = button->GetRemainingDuration();
  KillApplication(0);
  Start();
  EXPECT_EQ(GetGame().boosts->GetMatchEarningsMultiplier(), 2);
  EXPECT_NEAR(GetOfferButton(RewardedVideoType::EarningsBoostMatch)->GetRemainingDuration(), atKill,
              12);
}

TEST_F(BoostsTest, SeparateButtonsCanOfferABoostAndShowItsTimeAlsoAfterARestart) {
  constexpr RewardedVideoType type = RewardedVideoType::EarningsBoostMatch;
  // The first button only shows offers (mode 1), and the second one only the remaining time (mode
  // 2).
  WriteData("scenes/IdleGame_01.json", R"({ "objects": [ { "template": "world/stadium_camera" },
      { "template": "world/boosts", "override": {
        "Offers/AdsController.powerups": [
          { "type": "EarningsBoostMatch", "placementTag": "boost_match",
            "button": "#Boosts/Offers/Buttons/Stack/EarningsBoostMatch" },
          { "type": "EarningsBoostMatch", "placementTag": "boost_match",
            "button": "#Boosts/Offers/Buttons/Stack/SkillPointBoost" } ],
        "Offers/Buttons/Stack/EarningsBoostMatch/AdPowerUpButton.mode": 1,
        "Offers/Buttons/Stack/SkillPointBoost/AdPowerUpButton.mode": 2 } } ] })");
  Start();
  GetGame().tuning->GetRewardedVideoData(type)->allowStack = true;
  const auto getTimeButton = [this] {
    return offers_->GetPowerUpByType(type, AdPowerUpButton::Mode::Timer);
  };
  // The first video starts the boost, and the second one extends it.
  for (int video = 0; video < 2; ++video) {
    for (int second = 0; second < 300 && !GetOfferButton(type)->IsVisible(); ++second) {
      RunSeconds(1);
    }
    const float before = getTimeButton()->GetRemainingDuration();
    offers_->OnButtonPressed(GetOfferButton(type));
    RunSeconds(1);
    Watch();
    EXPECT_FALSE(GetOfferButton(type)->IsVisible());
    // A few seconds have passed since the measurement.
    EXPECT_NEAR(getTimeButton()->GetRemainingDuration(), before + matchBoostSeconds, 5);
  }

  // The boost continues after a restart. A few seconds pass while the game starts.
  const float atKill = getTimeButton()->GetRemainingDuration();
  KillApplication(0);
  Start();
  EXPECT_NEAR(getTimeButton()->GetRemainingDuration(), atKill, 12);
}

// All power-ups except the investor's payment, which has no duration.
constexpr RewardedVideoType boosts[] = {
    RewardedVideoType::EarningsBoostStack, RewardedVideoType::EarningsBoostVendors,
    RewardedVideoType::EarningsBoostMatch, RewardedVideoType::SkillPointBoost};

TEST_F(BoostsTest, TheNewestButtonIsOnTopAndOthersCloseTheGapOfAHiddenOne) {
  Start();
  constexpr float boostSeconds = 300;
  const auto first = GetOfferButton(RewardedVideoType::EarningsBoostMatch);
  const auto second = GetOfferButton(RewardedVideoType::SkillPointBoost);
  const auto getHeight = [](const engine::Ref<AdPowerUpButton>& button) {
    return button->GetTransform().As<engine::RectTransform>()->GetAnchoredPosition().y;
  };
  offers_->ForcePowerUp(RewardedVideoType::EarningsBoostMatch, boostSeconds);
  RunSeconds(2);
  EXPECT_EQ(getHeight(first), 0);

  offers_->ForcePowerUp(RewardedVideoType::SkillPointBoost, boostSeconds);
  EXPECT_EQ(getHeight(second), 0);
  EXPECT_EQ(getHeight(first), 0) << "The button must slide, not jump.";
  RunSeconds(2);
  EXPECT_EQ(getHeight(second), 0);
  // The gap between two buttons is set in the data file.
  constexpr float spacing = 16;
  EXPECT_NEAR(getHeight(first), -(second->GetHeight() + spacing), 0.1);

  second->SetTimeLeft(0);
  RunSeconds(2);
  EXPECT_NEAR(getHeight(first), 0, 0.1);
}

TEST_F(BoostsTest, TappingAnyBoostButtonOpensThePopupOnAllScreens) {
  Start();
  constexpr float boostSeconds = 300;
  for (const RewardedVideoType type : boosts) {
    GetGame().scene->GetAdsController()->ForcePowerUp(type, boostSeconds);
  }
  RunSeconds(2);
  engine::Screen& screen = engine::GetService<engine::Screen>();
  for (const auto& [width, height] :
       std::vector<std::pair<int, int>>{{1080, 1920}, {1080, 2400}, {1920, 1080}}) {
    screen.width = width;
    screen.height = height;
    RunSeconds(1);
    for (const RewardedVideoType type : boosts) {
      Touch(GetOfferButton(type));
      EXPECT_TRUE(IsPopupOpen()) << engine::GetEnumerationName(type) << ", screen width " << width;
      GetGame().scene->GetGameMenuController()->ForceCloseMenu();
      RunSeconds(1);
    }
  }
}

TEST_F(BoostsTest, ASecondBoostFollowsTheFirstAndAResetEndsIt) {
  Start();
  // Vendors earn three times as much during their boost.
  constexpr double boostedMultiplier = 3;
  const auto button = GetOfferButton(RewardedVideoType::EarningsBoostVendors);
  GetGame().scene->GetAdsController()->ForcePowerUp(RewardedVideoType::EarningsBoostVendors, 20);
  EXPECT_TRUE(button->GetRVSceneObject()->IsBusy());
  RunSeconds(10);
  EXPECT_EQ(GetGame().boosts->GetVendorEarningsMultiplier(), boostedMultiplier);

  // The second boost starts only when the balloon of the first one has left, after 20 seconds.
  GetGame().scene->GetAdsController()->ForcePowerUp(RewardedVideoType::EarningsBoostVendors, 30);
  RunSeconds(11);
  EXPECT_NEAR(button->GetRemainingDuration(), 30 - 1, 1.5);
  EXPECT_EQ(GetGame().boosts->GetVendorEarningsMultiplier(), boostedMultiplier);

  offers_->Reset();
  EXPECT_EQ(GetGame().boosts->GetVendorEarningsMultiplier(), 1);
  EXPECT_FALSE(button->GetRVSceneObject()->IsBusy());
}

TEST_F(BoostsTest, ButtonsShowRemainingTimeOrAmount) {
  Start();
  const auto button = GetOfferButton(RewardedVideoType::SkillPointBoost);
  const engine::Ref<engine::SceneObject> offerBorder =
      button->GetSceneObject()
          ->GetComponentInChildren<UiTimerBorder>(engine::Inactive::Include)
          ->GetSceneObject();
  constexpr float offerSeconds = 45;
  button->ShowOffer(offerSeconds);
  RunSeconds(1);
  // The border around the button shows the time of an offer.
  EXPECT_TRUE(offerBorder->IsActiveSelf());
  EXPECT_EQ(button->GetRemainingTime(), "00:00");
  const std::pair<float, const char*> rows[] = {
      {75.9f, "01:15"}, {3600, "60:00"}, {6000, "100:00"}};
  for (const auto& [seconds, text] : rows) {
    constexpr double amount = 2;
    button->ShowEffect(seconds, amount, "");
    EXPECT_EQ(button->GetRemainingTime(), text);
  }
  RunSeconds(1);
  EXPECT_FALSE(offerBorder->IsActiveSelf());

  // Without a duration, the button shows the amount for two seconds. This one doesn't fit into an
  // int.
  const auto label = button->GetSceneObject()->GetComponentInChildren<engine::TextGraphic>(
      engine::Inactive::Include);
  button->SetVisible(true);
  constexpr float noDuration = 0;
  button->ShowEffect(noDuration, 5.5e12, "$");
  EXPECT_EQ(label->GetText(), "$5.50T");
  RunSeconds(1);
  EXPECT_EQ(label->GetText(), "$5.50T");
  RunSeconds(2);
  EXPECT_FALSE(button->IsVisible());
}

TEST_F(BoostsTest, NoTimeIsLeftAfterAnEndlessOfferHasEnded) {
  Start();
  const auto button = GetOfferButton(RewardedVideoType::SkillPointBoost);
  button->ShowOffer(std::numeric_limits<float>::infinity());
  button->Deactivate();
  EXPECT_EQ(button->GetRemainingDuration(), 0);
}

}  // namespace BoostsTests
}  // namespace Game
