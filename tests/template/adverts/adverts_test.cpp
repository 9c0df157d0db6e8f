#include "engine/assets/resource_library.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/device_facts.h"
#include "template/adverts/ad_mediation_sdk.h"
#include "template/adverts/applovin_max_advert_platform.h"
#include "template/adverts/stand_in_screen.h"
#include "template/adverts/template_advert_manager.h"
#include "tests/template/template_fixture.h"

namespace Brumbold::Utilities::Adverts {
namespace AdvertsTests {

using Sdk::AdEvent;
using Sdk::AdEventType;
using Sdk::AdFormat;
using Sdk::AdMediation;
using Template::StandInScreen;
using Template::TemplateAdvertManager;

class AdvertsTest : public tests::TemplateFixture {
 protected:
  AdvertsTest() : sdk_(&engine::GetService<AdMediation>()) {
    WriteUnits("all", R"("bannerIdAndroid": "banner", "interstitialIdAndroid": "interstitial",
                         "rewardedIdAndroid": "rewarded")");
    WriteUnits("none", "");
    WriteUnits("twice", R"("interstitialIdAndroid": "same,same")");
    UseUnits("all");
  }

  void WriteUnits(const std::string& name, const std::string& units) {
    WriteData("resources/" + name + ".json",
              R"({"type": "RuntimeConfiguration", "advertConfiguration": {)" + units + "}}");
  }
  void UseUnits(const char* name) {
    configuration_ =
        engine::GetService<engine::ResourceLibrary>().Load<Template::RuntimeConfiguration>(name);
  }

  // Finishes the work of other threads, and runs the frames in which the game receives the results.
  void RunUntilIdle() {
    for (int round = 0; round < 3; ++round) {
      RunFrames(1);
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
      RunFrames(1);
    }
  }

  TemplateAdvertManager& Start() {
    StartSession<tests::RecordingAnalyticsManager, TemplateAdvertManager>();
    return *initialiser_->GetManager<TemplateAdvertManager>();
  }
  TemplateAdvertManager& StartReady() {
    TemplateAdvertManager& adverts = Start();
    EXPECT_TRUE(adverts.Activate(nullptr, nullptr));
    adverts.UpdateConsent(false, false);
    RunUntilIdle();
    EXPECT_TRUE(adverts.IsReady());
    return adverts;
  }
  // Restarts the game, but keeps the advert manager.
  void Restart() {
    const auto keepAdverts = [](tests::TemplateTestInitialiser& initialiser) {
      initialiser.AcquireManager<TemplateAdvertManager>();
    };
    AddInitialiser();
    initialiser_->acquireManagers = keepAdverts;
    RunFrames(1);
    AddInitialiser();
    initialiser_->configuration = configuration_;
    initialiser_->data = data_;
    initialiser_->acquireAnalytics = [](tests::TemplateTestInitialiser& initialiser) {
      return initialiser.AcquireManager<tests::RecordingAnalyticsManager>();
    };
    initialiser_->acquireManagers = keepAdverts;
    RunFrames(1);
  }

  AdvertManager::DisplayActions Record() {
    return {.complete = [this] { log_ += "complete "; },
            .cancelled = [this] { log_ += "cancelled "; },
            .failed = [this](const std::string& message) { log_ += "failed:" + message + " "; },
            .rewardGiven =
                [this](const std::string& label, double amount) {
                  log_ += label + std::to_string(static_cast<int>(amount)) + " ";
                }};
  }
  void CloseAdvert() {
    const auto screen = engine::GetService<engine::Scenes>().FindComponent<StandInScreen>();
    ASSERT_TRUE(screen);
    screen->Close();
    RunUntilIdle();
  }
  void Watch(TemplateAdvertManager& adverts, AdType type) {
    EXPECT_TRUE(adverts.RequestAdvert(type));
    RunUntilIdle();
    EXPECT_TRUE(adverts.DisplayAdvert(type, Record(), "Menu"));
    RunUntilIdle();
    CloseAdvert();
  }

  AdMediation* sdk_;
  std::string log_;
};

TEST_F(AdvertsTest, RequestsNoAdvertsBeforeTheConsentAnswer) {
  TemplateAdvertManager& adverts = Start();
  EXPECT_THROW(adverts.UpdateConsent(true, true), engine::InvalidOperationError);
  EXPECT_THROW(static_cast<void>(adverts.IsGdprApplicable()), engine::InvalidOperationError);

  EXPECT_TRUE(adverts.Activate([this] { log_ += "first "; }, nullptr));
  EXPECT_TRUE(adverts.Activate([this] { log_ += "second "; }, nullptr));
  RunUntilIdle();
  EXPECT_TRUE(adverts.IsActivated());
  EXPECT_FALSE(adverts.RequestAdvert(AdType::Interstitial));
  EXPECT_EQ(log_, "");
  adverts.Activate([this] { log_ += "late "; }, nullptr);
  EXPECT_EQ(log_, "late ");

  // Where the law does not require the player's consent, it counts as given.
  adverts.UpdateConsent(false, false);
  EXPECT_EQ(log_, "late first second ");
  EXPECT_TRUE(sdk_->HasUserConsent());
  EXPECT_TRUE(adverts.CanRequestAdvert(AdType::Interstitial));
}

TEST_F(AdvertsTest, RespectsRefusalWhereTheLawRequiresConsent) {
  engine::GetService<engine::DeviceFacts>().values.country = "DE";
  StartReady();
  EXPECT_FALSE(sdk_->HasUserConsent());
}

TEST_F(AdvertsTest, DoesNotActivateWithoutValidAdvertUnits) {
  for (const char* units : {"none", "twice"}) {
    UseUnits(units);
    TemplateAdvertManager& adverts = Start();
    const auto called = [this] { log_ += "called"; };
    EXPECT_FALSE(adverts.Activate(called, called));
    EXPECT_FALSE(adverts.Activate(called, called));
    RunUntilIdle();
    EXPECT_FALSE(adverts.RequestAdvert(AdType::Interstitial));
    EXPECT_EQ(log_, "");
  }
  EXPECT_EQ(TakeExceptions().size(), 1u);  // For the unit that is listed twice.
}

TEST_F(AdvertsTest, RewardedVideoPaysOnceFromAnyThread) {
  for (const bool usesOtherThread : {false, true}) {
    sdk_->behaviour.usesOtherThread = usesOtherThread;
    TemplateAdvertManager& adverts = StartReady();
    log_.clear();
    std::string visible;
    const engine::Subscription subscription = adverts.AdvertVisiblityHasChanged().Subscribe(
        [&visible](bool isVisible) { visible += isVisible ? "+" : "-"; });
    Watch(adverts, AdType::VideoReward);
    EXPECT_EQ(log_, "Reward1 complete ");
    EXPECT_EQ(visible, "+-");
    EXPECT_FALSE(adverts.DisplayingAdvert(AdType::VideoReward));
    EXPECT_EQ(adverts.GetTimeSinceVideoRewardComplete(), 0);

    // The revenue is reported to analytics.
    auto& analytics = static_cast<tests::RecordingAnalyticsManager&>(*initialiser_->analytics);
    analytics.Activate();
    const std::vector<std::string> logged = analytics.Take();
    EXPECT_EQ(std::ranges::count(logged, "revenue USD"), 1);
  }
}

TEST_F(AdvertsTest, ReportsCancelledAndFailedAdverts) {
  TemplateAdvertManager& adverts = StartReady();
  sdk_->behaviour.givesReward = false;
  Watch(adverts, AdType::VideoReward);
  EXPECT_EQ(log_, "cancelled ");
  EXPECT_TRUE(adverts.GetTrackingWindowList().empty());

  log_.clear();
  sdk_->behaviour.loadErrors[AdFormat::Interstitial] = "none";
  EXPECT_TRUE(adverts.RequestAdvert(AdType::Interstitial, nullptr,
                                    [this](const std::string& message) { log_ += message; }));
  EXPECT_EQ(adverts.GetRequestCount(), 1);
  EXPECT_FALSE(adverts.RequestAdvert(AdType::Interstitial));
  RunUntilIdle();
  EXPECT_EQ(log_, "none");
  EXPECT_EQ(adverts.GetRequestCount(), 0);

  log_.clear();
  sdk_->behaviour.loadErrors.clear();
  sdk_->behaviour.displayErrors[AdFormat::Interstitial] = "dark";
  adverts.RequestAdvert(AdType::Interstitial);
  RunUntilIdle();
  EXPECT_TRUE(adverts.DisplayAdvert(AdType::Interstitial, Record(), ""));
  RunUntilIdle();
  EXPECT_EQ(log_, "failed:dark ");
  EXPECT_FALSE(adverts.DisplayingAdvert(AdType::Interstitial));
}

TEST_F(AdvertsTest, RestartDuringAdvertDoesNotBlockLaterOnes) {
  TemplateAdvertManager& adverts = StartReady();
  adverts.RequestAdvert(AdType::Interstitial);
  adverts.RequestAdvert(AdType::VideoReward);
  RunUntilIdle();
  ASSERT_TRUE(adverts.DisplayAdvert(AdType::Interstitial, Record(), ""));
  EXPECT_FALSE(adverts.DisplayAdvert(AdType::VideoReward, Record(), ""));
  RunUntilIdle();
  Restart();
  EXPECT_FALSE(adverts.DisplayAdvert(AdType::VideoReward, Record(), ""));
  CloseAdvert();
  EXPECT_EQ(log_, "");  // The callbacks belonged to the previous game.
  EXPECT_TRUE(adverts.DisplayAdvert(AdType::VideoReward, Record(), ""));
  RunUntilIdle();
  CloseAdvert();
  EXPECT_EQ(log_, "Reward1 complete ");
}

TEST_F(AdvertsTest, AHiddenBannerStaysHiddenWhenItLoads) {
  TemplateAdvertManager& adverts = StartReady();
  int toggled = 0;
  const engine::Subscription subscription =
      adverts.BannerAdvertHasToggled().Subscribe([&toggled](bool) { ++toggled; });
  adverts.RequestAdvert(AdType::Banner);
  adverts.HideBannerAdvert(true);
  adverts.HideBannerAdvert(true);
  EXPECT_EQ(toggled, 1);
  RunUntilIdle();
  EXPECT_TRUE(adverts.DisplayingAdvert(AdType::Banner));
  EXPECT_FALSE(sdk_->GetBanners().at("banner").visible);
  adverts.HideBannerAdvert(false);
  EXPECT_TRUE(sdk_->GetBanners().at("banner").visible);
}

TEST_F(AdvertsTest, RewardedVideosAreCountedByTheHour) {
  TemplateAdvertManager& adverts = StartReady();
  constexpr double hour = 3600;
  const auto list = [&adverts] {
    std::string text;
    for (const TrackingWindow& window : adverts.GetTrackingWindowList()) {
      text += std::to_string(adverts.GetEpochHour() - window.epochHour) + ":" +
              std::to_string(window.rewardedCount) + " ";
    }
    return text;
  };
  adverts.TrackDebugAdvert(AdType::VideoReward);
  adverts.TrackDebugAdvert(AdType::VideoReward);
  adverts.TrackDebugAdvert(AdType::Interstitial);
  EXPECT_EQ(initialiser_->saves->GetString(AdvertManager::trackingWindowListKey, ""),
            R"([{"EpochHour":480000,"RewardedCount":2}])");
  PassTime(25 * hour);
  adverts.TrackDebugAdvert(AdType::VideoReward);
  EXPECT_EQ(list(), "0:1 25:2 ");
  EXPECT_EQ(adverts.GetDailyVideoRewardCount(), (std::map<int, int>{{0, 1}, {1, 2}}));
  EXPECT_EQ(adverts.GetVideoRewardCount(480000 * hour, 480001 * hour), 2);

  // Entries are removed after a week, even if a change of the date has put them out of order.
  PassTime(142 * hour);
  adverts.TrackDebugAdvert(AdType::VideoReward);
  EXPECT_EQ(list(), "0:1 142:1 167:2 ");
  PassTime(-hour);
  adverts.TrackDebugAdvert(AdType::VideoReward);
  PassTime(2 * hour);
  adverts.TrackDebugAdvert(AdType::VideoReward);
  EXPECT_EQ(list(), "0:1 2:1 1:1 143:1 ");
}

TEST_F(AdvertsTest, VideoCountsBelongToTheSavedGame) {
  TemplateAdvertManager& adverts = StartReady();
  adverts.TrackDebugAdvert(AdType::VideoReward);
  EXPECT_EQ(adverts.GetTrackingWindowList().size(), 1u);
  initialiser_->saves->DeleteKey(AdvertManager::trackingWindowListKey);
  Restart();
  EXPECT_TRUE(adverts.GetTrackingWindowList().empty());
}

TEST_F(AdvertsTest, PaysRewardsDespiteADamagedVideoRecord) {
  Start();
  initialiser_->saves->SetString(AdvertManager::trackingWindowListKey, "[{\"Epoch");
  TemplateAdvertManager& adverts = StartReady();
  Watch(adverts, AdType::VideoReward);
  EXPECT_EQ(log_, "Reward1 complete ");
  EXPECT_EQ(adverts.GetTrackingWindowList().size(), 1u);
}

TEST_F(AdvertsTest, EachBannerPositionUsesItsOwnUnit) {
  const auto platform = std::make_shared<AppLovinMaxAdvertPlatform>("key");
  EXPECT_TRUE(platform->Initialise({.bannerId = "one,two"}, nullptr));
  EXPECT_THROW(platform->RequestAd(AdType::Banner, {}, {}), engine::InvalidOperationError);
  RunUntilIdle();
  platform->SetBannerPlacement("Shop");
  platform->RequestAd(AdType::Banner, {}, {});
  RunUntilIdle();
  platform->SetBannerPosition(BannerPosition::Top);
  EXPECT_EQ(sdk_->GetBanners().at("one").placement, "Shop");
  EXPECT_FALSE(sdk_->GetBanners().at("one").visible);
  EXPECT_TRUE(sdk_->GetBanners().at("two").visible);
  EXPECT_EQ(sdk_->GetBanners().at("two").placement, "");
  EXPECT_THROW(platform->SetBannerPosition(BannerPosition::Center), engine::InvalidOperationError);
  EXPECT_EQ(platform->GetBannerPosition(), BannerPosition::Top);
  platform->SetBannerPosition(BannerPosition::Bottom);
  EXPECT_TRUE(sdk_->GetBanners().at("one").visible);
  EXPECT_FALSE(sdk_->GetBanners().at("two").visible);
}

TEST_F(AdvertsTest, IgnoresEventsOfUnknownUnits) {
  const auto platform = std::make_shared<AppLovinMaxAdvertPlatform>("key");
  platform->Initialise({.interstitialId = "one,two"}, nullptr);
  RunUntilIdle();
  for (const bool usesOtherThread : {false, true}) {
    sdk_->behaviour.usesOtherThread = usesOtherThread;
    sdk_->behaviour.responseDelaySeconds = 100;
    if (!platform->IsAdOfTypeRequested(AdType::Interstitial)) {
      platform->RequestAd(AdType::Interstitial, {}, {});
    }
    sdk_->behaviour.responseDelaySeconds = 0;
    sdk_->Send({.format = AdFormat::Interstitial, .unitId = "three"});
    RunUntilIdle();
    EXPECT_TRUE(platform->IsAdOfTypeRequested(AdType::Interstitial));
    EXPECT_EQ(TakeExceptions().size(), 1u);
  }
  sdk_->Send({.format = AdFormat::Interstitial, .unitId = "two"});
  RunUntilIdle();
  EXPECT_TRUE(platform->HasAdOfType(AdType::Interstitial));
}

}  // namespace AdvertsTests
}  // namespace Brumbold::Utilities::Adverts
