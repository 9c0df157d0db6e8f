/*
 * Tests how adverts are requested, shown, rewarded and counted, using the AdMediation service in
 * place of a real advert network. Most tests start a game session with a TemplateAdvertManager,
 * activate it, answer the consent question, and then request, show and close adverts; the last few
 * drive an AppLovinMaxAdvertPlatform directly. Results arrive in later frames, possibly from other
 * threads, so a test calls RunUntilIdle between a step and the check of its outcome. Callbacks
 * append lines to log_, and comparing the whole log checks the order of events and that nothing
 * happened twice. Behaviour set through sdk_ forces errors, delays or events from another thread.
 */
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

using Sdk::AdEventType;
using Sdk::AdFormat;
using Sdk::AdMediation;
using Template::StandInScreen;
using Template::TemplateAdvertManager;
using Lines = std::vector<std::string>;

// For each hour in which the player has watched rewarded videos: how many hours ago it was, and the
// number of videos.
using VideoCounts = std::vector<std::pair<int, int>>;

constexpr const char* noPlacement = "";
constexpr double secondsInHour = 3600;
// The hour in which the simulated clock starts: 20000 days after 1970-01-01.
constexpr int startHour = 20000 * AdvertManager::hoursInDay;

class AdvertsTest : public tests::TemplateFixture {
 protected:
  AdvertsTest() : sdk_(&engine::GetService<AdMediation>()) {
    // The ids double as the names by which tests look things up later, such as
    // GetBanners().at("banner").
    WriteUnits("all", R"("bannerIdAndroid": "banner", "interstitialIdAndroid": "interstitial",
                         "rewardedIdAndroid": "rewarded")");
    WriteUnits("none", "");
    // Lists are separated by commas, so this is the same unit twice, which Activate refuses.
    WriteUnits("twice", R"("interstitialIdAndroid": "same,same")");
    UseUnits("all");
  }

  // The units are pasted between the braces of "advertConfiguration" as they are, so they must be
  // JSON members without a trailing comma. An empty text gives an empty object.
  void WriteUnits(const std::string& name, const std::string& units) {
    WriteData("resources/" + name + ".json",
              R"({"type": "RuntimeConfiguration", "advertConfiguration": {)" + units + "}}");
  }
  // Call this before Start or RestartAndKeepAdvertManager, as the choice is meant for the next
  // session. The name has neither the folder nor the ending that WriteUnits adds.
  void UseUnits(const char* name) {
    configuration_ =
        engine::GetService<engine::ResourceLibrary>().Load<Template::RuntimeConfiguration>(name);
  }

  // Finishes the work of other threads, and runs the frames in which the game receives the results.
  void RunUntilIdle() {
    // Results received in one frame can start new work, such as a callback that leads to another
    // event, so one round is not enough. A chain of work longer than these rounds would still be
    // unfinished afterwards.
    for (int round = 0; round < 3; ++round) {
      RunFrames(1);
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
      RunFrames(1);
    }
  }

  // Leaves the adverts inactive: until Activate is called, consent calls throw. Use StartReady if
  // the test is not about the start itself.
  TemplateAdvertManager& Start() {
    StartSession<tests::RecordingAnalyticsManager, TemplateAdvertManager>();
    return *initialiser_->GetManager<TemplateAdvertManager>();
  }
  // Must come after Activate. A refusal is still an answer, so it ends the wait for consent and
  // adverts can be requested afterwards.
  static void RefuseConsent(TemplateAdvertManager& adverts) {
    constexpr bool ageConfirmed = false;
    constexpr bool consentGiven = false;
    adverts.UpdateConsent(ageConfirmed, consentGiven);
  }
  // Starts a session in which adverts can be requested.
  TemplateAdvertManager& StartReady() {
    TemplateAdvertManager& adverts = Start();
    // The order matters: UpdateConsent throws before activation, and the platform accepts requests
    // only after frames have run since its start.
    EXPECT_TRUE(adverts.Activate(nullptr, nullptr));
    RefuseConsent(adverts);
    RunUntilIdle();
    EXPECT_TRUE(adverts.IsReady());
    return adverts;
  }
  // Unlike Start, this hands the same manager object to the next game, so references that a test
  // already holds stay valid.
  void RestartAndKeepAdvertManager() {
    const auto keepAdverts = [](tests::TemplateTestInitialiser& initialiser) {
      initialiser.AcquireManager<TemplateAdvertManager>();
    };
    // Between two games, a scene runs that only keeps the advert manager and the saved values.
    AddInitialiser();
    // The settings are filled in before the frame below, in which the initialiser uses them.
    initialiser_->acquireManagers = keepAdverts;
    RunFrames(1);
    // Start the next game.
    AddInitialiser();
    initialiser_->configuration = configuration_;
    initialiser_->data = data_;
    initialiser_->acquireAnalytics = [](tests::TemplateTestInitialiser& initialiser) {
      return initialiser.AcquireManager<tests::RecordingAnalyticsManager>();
    };
    initialiser_->acquireManagers = keepAdverts;
    RunFrames(1);
  }

  // Returns callbacks that write what happens to log_.
  AdvertManager::DisplayActions RecordCallbacks() {
    return {
        .complete = [this] { log_.push_back("complete"); },
        .cancelled = [this] { log_.push_back("cancelled"); },
        .failed = [this](const std::string& message) { log_.push_back("failed: " + message); },
        .rewardGiven =
            [this](const std::string& label, double amount) {
              // The cast drops the decimals, since std::to_string would turn an amount of 1 into
              // "1.000000".
              log_.push_back("received " + std::to_string(static_cast<int>(amount)) + " " + label);
            }};
  }
  // Needs an advert that is already on the screen. If there is none, ASSERT_TRUE only leaves this
  // function, and the calling test goes on.
  void CloseAdvert() {
    const auto screen = engine::GetService<engine::Scenes>().FindComponent<StandInScreen>();
    ASSERT_TRUE(screen);
    screen->Close();
    RunUntilIdle();
  }
  // Loads an advert, shows it, and closes it.
  void Watch(TemplateAdvertManager& adverts, AdType type) {
    EXPECT_TRUE(adverts.RequestAdvert(type));
    // Lets the loading finish before the advert is shown. The second wait lets the screen open
    // before CloseAdvert looks for it.
    RunUntilIdle();
    EXPECT_TRUE(adverts.DisplayAdvert(type, RecordCallbacks(), "Menu"));
    RunUntilIdle();
    CloseAdvert();
  }

  // Turns the absolute hours into ages and keeps the manager's order. For example, an entry of
  // hour 480000 with two videos, read in hour 480025, becomes {25, 2}.
  static VideoCounts GetVideoCounts(TemplateAdvertManager& adverts) {
    VideoCounts counts;
    for (const TrackingWindow& window : adverts.GetTrackingWindowList()) {
      counts.emplace_back(adverts.GetEpochHour() - window.epochHour, window.rewardedCount);
    }
    return counts;
  }

  // Starts the advert platform without the game's advert manager.
  std::shared_ptr<AppLovinMaxAdvertPlatform> StartPlatform(
      const IAdvertPlatform::Settings& settings) {
    // Waits until the service has started, because RequestAd throws before that.
    const auto platform = std::make_shared<AppLovinMaxAdvertPlatform>("key");
    EXPECT_TRUE(platform->Initialise(settings, nullptr));
    RunUntilIdle();
    return platform;
  }

  // Not owned. It is fetched once and used across all sessions of a test, so behaviour set for one
  // session also applies to the next.
  AdMediation* sdk_;
  // The fixture never clears it, so a test that compares it in several rounds must do so itself.
  Lines log_;
};

TEST_F(AdvertsTest, RejectsConsentCallsBeforeActivation) {
  TemplateAdvertManager& adverts = Start();
  EXPECT_THROW(RefuseConsent(adverts), engine::InvalidOperationError);
  EXPECT_THROW(static_cast<void>(adverts.IsGdprApplicable()), engine::InvalidOperationError);
}

TEST_F(AdvertsTest, RequestsNoAdvertsBeforeTheConsentAnswer) {
  TemplateAdvertManager& adverts = Start();
  // Both calls come before the activation has finished, so both callbacks are queued.
  EXPECT_TRUE(adverts.Activate([this] { log_.push_back("first"); }, nullptr));
  EXPECT_TRUE(adverts.Activate([this] { log_.push_back("second"); }, nullptr));
  RunUntilIdle();
  EXPECT_TRUE(adverts.IsActivated());
  EXPECT_FALSE(adverts.RequestAdvert(AdType::Interstitial));
  EXPECT_EQ(log_, Lines()) << "These callbacks wait for the player's answer.";
  adverts.Activate([this] { log_.push_back("after activation"); }, nullptr);
  EXPECT_EQ(log_, Lines{"after activation"}) << "This callback does not wait for the answer.";

  RefuseConsent(adverts);
  // No frame runs between the answer and this check: the queued callbacks are called within
  // UpdateConsent, in the order in which they were passed.
  EXPECT_EQ(log_, (Lines{"after activation", "first", "second"}));
  EXPECT_TRUE(adverts.CanRequestAdvert(AdType::Interstitial));
}

TEST_F(AdvertsTest, ARefusalOnlyCountsWhereTheLawRequiresConsent) {
  // StartReady refuses consent. The device is in the US first, where adverts need no consent.
  StartReady();
  EXPECT_TRUE(sdk_->HasUserConsent());
  // The same refusal is repeated in a country that requires consent, so only the country can
  // explain the different result.
  engine::GetService<engine::DeviceFacts>().values.country = "DE";
  StartReady();
  EXPECT_FALSE(sdk_->HasUserConsent());
}

TEST_F(AdvertsTest, ThePlatformLearnsThePlayersIdAndSegment) {
  StartReady();
  EXPECT_EQ(sdk_->GetUserId(), "device");
  EXPECT_EQ(sdk_->GetSegmentName(), "default");
}

TEST_F(AdvertsTest, DoesNotActivateWithoutValidAdvertUnits) {
  // The configuration "none" contains no ad units, and "twice" lists the same one twice.
  for (const char* units : {"none", "twice"}) {
    UseUnits(units);
    TemplateAdvertManager& adverts = Start();
    // Passed for both arguments, so an empty log shows that neither callback was called.
    const auto called = [this] { log_.push_back("called"); };
    EXPECT_FALSE(adverts.Activate(called, called)) << units;
    EXPECT_FALSE(adverts.Activate(called, called)) << "second attempt with " << units;
    RunUntilIdle();
    EXPECT_FALSE(adverts.RequestAdvert(AdType::Interstitial)) << units;
    EXPECT_EQ(log_, Lines()) << units;
  }
  // Two configurations with two attempts each make four failed activations, but one exception in
  // total. Repeating the attempt does not report the duplicate again.
  EXPECT_EQ(TakeExceptions().size(), 1u) << "Only the duplicate ad unit is an error.";
}

TEST_F(AdvertsTest, RewardedVideoPaysOnceFromAnyThread) {
  for (const bool usesOtherThread : {false, true}) {
    // Set before the session starts, so that the events of loading and showing come from the
    // chosen thread as well.
    sdk_->behaviour.usesOtherThread = usesOtherThread;
    TemplateAdvertManager& adverts = StartReady();
    // Removes the lines of the previous round.
    log_.clear();
    const engine::Subscription subscription = adverts.AdvertVisiblityHasChanged().Subscribe(
        [this](bool isVisible) { log_.push_back(isVisible ? "shown" : "hidden"); });
    Watch(adverts, AdType::VideoReward);
    // The reward arrives while the advert is still visible, and "complete" comes only after it is
    // hidden. A second payment would add another "received" line.
    EXPECT_EQ(log_, (Lines{"shown", "received 1 Reward", "hidden", "complete"}));
    EXPECT_FALSE(adverts.DisplayingAdvert(AdType::VideoReward));
    EXPECT_EQ(adverts.GetTimeSinceVideoRewardComplete(), 0) << "The simulated clock stands still.";
  }
}

TEST_F(AdvertsTest, ReportsRevenueToAnalyticsFromAnyThread) {
  for (const bool usesOtherThread : {false, true}) {
    sdk_->behaviour.usesOtherThread = usesOtherThread;
    Watch(StartReady(), AdType::VideoReward);
    // The cast is unchecked. It is valid because Start creates the session with this type of
    // analytics manager.
    auto& analytics = static_cast<tests::RecordingAnalyticsManager&>(*initialiser_->analytics);
    // Analytics keeps the report until it is activated.
    analytics.Activate();
    const Lines logged = analytics.Take();
    // The log can contain other lines too, so only those about revenue are counted. Exactly one
    // means that the report was neither lost nor repeated on its way between threads.
    EXPECT_EQ(std::ranges::count(logged, "revenue USD"), 1);
  }
}

TEST_F(AdvertsTest, AVideoWithoutRewardCountsAsCancelled) {
  TemplateAdvertManager& adverts = StartReady();
  sdk_->behaviour.givesReward = false;
  Watch(adverts, AdType::VideoReward);
  EXPECT_EQ(log_, Lines{"cancelled"});
  // A video that pays nothing leaves no entry in the hourly record.
  EXPECT_TRUE(adverts.GetTrackingWindowList().empty());
}

TEST_F(AdvertsTest, ReportsWhyAnAdvertCannotBeLoaded) {
  TemplateAdvertManager& adverts = StartReady();
  sdk_->behaviour.loadErrors[AdFormat::Interstitial] = "no advert";
  EXPECT_TRUE(
      adverts.RequestAdvert(AdType::Interstitial, nullptr,
                            [this](const std::string& message) { log_.push_back(message); }));
  // A request is open from this call until the service answers. An error is an answer too, so the
  // count falls back to 0 below and the format can be requested again.
  EXPECT_EQ(adverts.GetRequestCount(), 1);
  EXPECT_FALSE(adverts.RequestAdvert(AdType::Interstitial)) << "It is already being requested.";
  RunUntilIdle();
  EXPECT_EQ(log_, Lines{"no advert"});
  EXPECT_EQ(adverts.GetRequestCount(), 0);
}

TEST_F(AdvertsTest, ReportsWhyAnAdvertCannotBeShown) {
  TemplateAdvertManager& adverts = StartReady();
  sdk_->behaviour.displayErrors[AdFormat::Interstitial] = "no screen";
  adverts.RequestAdvert(AdType::Interstitial);
  RunUntilIdle();
  // This succeeds although the advert will fail, because the error only arrives in a later frame,
  // through the callback.
  EXPECT_TRUE(adverts.DisplayAdvert(AdType::Interstitial, RecordCallbacks(), noPlacement));
  RunUntilIdle();
  EXPECT_EQ(log_, Lines{"failed: no screen"});
  // A failed advert must not stay marked as displayed, since an open advert blocks the others.
  EXPECT_FALSE(adverts.DisplayingAdvert(AdType::Interstitial));
}

TEST_F(AdvertsTest, RestartDuringAdvertDoesNotBlockLaterOnes) {
  TemplateAdvertManager& adverts = StartReady();
  adverts.RequestAdvert(AdType::Interstitial);
  // The video is loaded in advance, so that the refusals below can only be due to the open
  // interstitial.
  adverts.RequestAdvert(AdType::VideoReward);
  RunUntilIdle();
  ASSERT_TRUE(adverts.DisplayAdvert(AdType::Interstitial, RecordCallbacks(), noPlacement));
  EXPECT_FALSE(adverts.DisplayAdvert(AdType::VideoReward, RecordCallbacks(), noPlacement));
  RunUntilIdle();

  // The interstitial still covers the screen after the restart.
  RestartAndKeepAdvertManager();
  EXPECT_FALSE(adverts.DisplayAdvert(AdType::VideoReward, RecordCallbacks(), noPlacement));
  CloseAdvert();
  EXPECT_EQ(log_, Lines()) << "The interstitial's callbacks belong to the previous game.";

  // The video was loaded before the restart and is not requested again: the kept manager still has
  // it.
  EXPECT_TRUE(adverts.DisplayAdvert(AdType::VideoReward, RecordCallbacks(), noPlacement));
  RunUntilIdle();
  CloseAdvert();
  EXPECT_EQ(log_, (Lines{"received 1 Reward", "complete"}));
}

TEST_F(AdvertsTest, AHiddenBannerStaysHiddenWhenItLoads) {
  TemplateAdvertManager& adverts = StartReady();
  // Declared before the subscription, whose callback refers to it, so that it is destroyed after
  // it.
  int toggled = 0;
  const engine::Subscription subscription =
      adverts.BannerAdvertHasToggled().Subscribe([&toggled](bool) { ++toggled; });
  adverts.RequestAdvert(AdType::Banner);
  // The banner is still loading, as no frame has run since the request. The wish to hide it has to
  // be remembered until it arrives.
  adverts.HideBannerAdvert(true);
  adverts.HideBannerAdvert(true);
  EXPECT_EQ(toggled, 1) << "The second call changes nothing.";
  // The banner finishes loading.
  RunUntilIdle();
  EXPECT_TRUE(adverts.DisplayingAdvert(AdType::Banner))
      << "A loaded banner counts as displayed, even if it is hidden.";
  EXPECT_FALSE(sdk_->GetBanners().at("banner").visible);
  // Show it again.
  adverts.HideBannerAdvert(false);
  EXPECT_TRUE(sdk_->GetBanners().at("banner").visible);
}

TEST_F(AdvertsTest, RewardedVideosAreCountedByTheHour) {
  TemplateAdvertManager& adverts = StartReady();
  adverts.TrackDebugAdvert(AdType::VideoReward);
  adverts.TrackDebugAdvert(AdType::VideoReward);
  adverts.TrackDebugAdvert(AdType::Interstitial);  // Does not count.
  // The saved entry contains this hour.
  static_assert(startHour == 480000);
  // The text is compared exactly, because this is the format in which the counts are stored in
  // saved games. Both videos fall into the same hour, so they share one entry.
  EXPECT_EQ(initialiser_->saves->GetString(AdvertManager::trackingWindowListKey, ""),
            R"([{"EpochHour":480000,"RewardedCount":2}])");

  // The clock starts at midnight (480000 is a multiple of 24), so it is now 01:00 on the next day.
  // This gives a new hour and a new day.
  PassTime(25 * secondsInHour);
  adverts.TrackDebugAdvert(AdType::VideoReward);
  // Now, there was one video in the current hour (0 hours ago), and two 25 hours ago.
  EXPECT_EQ(GetVideoCounts(adverts), (VideoCounts{{0, 1}, {25, 2}}));
  // 25 hours ago was yesterday (1 day ago).
  const std::map<int, int> countsByDay = {{0, 1}, {1, 2}};
  EXPECT_EQ(adverts.GetDailyVideoRewardCount(), countsByDay);
  // The range is given in seconds since 1970 and covers just the first hour, from 480000 * 3600 =
  // 1728000000.
  constexpr double startTime = startHour * secondsInHour;
  EXPECT_EQ(adverts.GetVideoRewardCount(startTime, startTime + secondsInHour), 2)
      << "Only the first two videos are from this time.";
}

TEST_F(AdvertsTest, VideoCountsAreRemovedAfterAWeekEvenIfTheDateWasSetBack) {
  TemplateAdvertManager& adverts = StartReady();
  int currentHour = 0;
  // Hours are counted from the start of the test. The step can be negative: going from hour 167 to
  // 166 passes -3600 seconds.
  const auto countVideoInHour = [&](int hour) {
    PassTime((hour - currentHour) * secondsInHour);
    currentHour = hour;
    adverts.TrackDebugAdvert(AdType::VideoReward);
  };
  const auto getHoursWithVideos = [&] {
    std::vector<int> hours;
    for (const auto& [hoursAgo, count] : GetVideoCounts(adverts)) {
      EXPECT_EQ(count, 1);
      hours.push_back(currentHour - hoursAgo);
    }
    return hours;
  };
  countVideoInHour(0);
  countVideoInHour(25);
  countVideoInHour(167);
  // The newest entry comes first. Hour 0 is 167 hours old here, one hour short of being removed.
  EXPECT_EQ(getHoursWithVideos(), (std::vector{167, 25, 0}));

  // Setting the date back by an hour puts the entries out of order.
  countVideoInHour(166);
  countVideoInHour(168);
  // New entries go to the front whatever their hour, so 166 stands before 167 and the list is not
  // sorted. Removal therefore has to go by each entry's age: hour 25 is 143 hours old and stays.
  EXPECT_EQ(getHoursWithVideos(), (std::vector{168, 166, 167, 25}))
      << "Only the entry of hour 0 is a week (168 hours) old.";
}

TEST_F(AdvertsTest, VideoCountsBelongToTheSavedGame) {
  TemplateAdvertManager& adverts = StartReady();
  adverts.TrackDebugAdvert(AdType::VideoReward);
  EXPECT_EQ(adverts.GetTrackingWindowList().size(), 1u);
  // Restart with a saved game that contains no videos. The manager stays the same object.
  initialiser_->saves->DeleteKey(AdvertManager::trackingWindowListKey);
  // The manager still has the video in memory, so the list is only empty if it takes over the
  // saved values of the new game.
  RestartAndKeepAdvertManager();
  EXPECT_TRUE(adverts.GetTrackingWindowList().empty());
}

TEST_F(AdvertsTest, PaysRewardsDespiteADamagedVideoRecord) {
  // Start a first session, which creates the saved game, and damage the record in it.
  Start();
  // Ends in the middle of a key, so it cannot be parsed.
  const std::string incompleteJson = R"([{"Epoch)";
  initialiser_->saves->SetString(AdvertManager::trackingWindowListKey, incompleteJson);
  TemplateAdvertManager& adverts = StartReady();
  Watch(adverts, AdType::VideoReward);
  EXPECT_EQ(log_, (Lines{"received 1 Reward", "complete"}));
  // The damaged record is replaced by a new one, which holds just this video.
  EXPECT_EQ(adverts.GetTrackingWindowList().size(), 1u);
}

TEST_F(AdvertsTest, RequestsNothingBeforeTheServiceHasStarted) {
  const auto platform = std::make_shared<AppLovinMaxAdvertPlatform>("key");
  // Initialise returns true before the service has started. Until the frames below have run, a
  // request throws instead of calling its failure callback.
  EXPECT_TRUE(platform->Initialise({.bannerId = "one"}, nullptr));
  EXPECT_THROW(platform->RequestAd(AdType::Banner, {}, {}), engine::InvalidOperationError);
  RunUntilIdle();
  EXPECT_NO_THROW(platform->RequestAd(AdType::Banner, {}, {}));
}

TEST_F(AdvertsTest, EachBannerPositionUsesItsOwnUnit) {
  const auto platform = StartPlatform({.bannerId = "one,two"});
  const auto isVisible = [this](const std::string& unit) {
    return sdk_->GetBanners().at(unit).visible;
  };
  platform->RequestAd(AdType::Banner, {}, {});
  RunUntilIdle();
  // Units belong to positions in the order of the list: Bottom uses "one", Top uses "two", and
  // Center would need a third. The change is visible at once, without running a frame.
  platform->SetBannerPosition(BannerPosition::Top);
  EXPECT_FALSE(isVisible("one"));
  EXPECT_TRUE(isVisible("two"));

  EXPECT_THROW(platform->SetBannerPosition(BannerPosition::Center), engine::InvalidOperationError)
      << "There are only two units for three positions.";
  // The rejected change leaves the previous position in place.
  EXPECT_EQ(platform->GetBannerPosition(), BannerPosition::Top);

  // Return to the first position.
  platform->SetBannerPosition(BannerPosition::Bottom);
  EXPECT_TRUE(isVisible("one"));
  EXPECT_FALSE(isVisible("two"));
}

TEST_F(AdvertsTest, OnlyTheFirstBannerGetsAPlacementThatWasSetBeforeIt) {
  const auto platform = StartPlatform({.bannerId = "one,two"});
  // There is no banner yet, so the platform has to keep the placement until RequestAd creates one.
  platform->SetBannerPlacement("Shop");
  platform->RequestAd(AdType::Banner, {}, {});
  RunUntilIdle();
  // The new position gets a second banner.
  platform->SetBannerPosition(BannerPosition::Top);
  EXPECT_EQ(sdk_->GetBanners().at("one").placement, "Shop");
  EXPECT_EQ(sdk_->GetBanners().at("two").placement, "");
}

TEST_F(AdvertsTest, IgnoresEventsOfUnknownUnits) {
  const auto platform = StartPlatform({.interstitialId = "one,two"});
  // Delay the service's answer, so that the request is still open when the events below arrive.
  sdk_->behaviour.responseDelaySeconds = 100;
  platform->RequestAd(AdType::Interstitial, {}, {});
  // The open request keeps its delay of 100 seconds.
  sdk_->behaviour.responseDelaySeconds = 0;

  const auto sendLoaded = [this](const std::string& unit) {
    sdk_->Send({.type = AdEventType::Loaded, .format = AdFormat::Interstitial, .unitId = unit});
    RunUntilIdle();
  };
  for (const bool usesOtherThread : {false, true}) {
    sdk_->behaviour.usesOtherThread = usesOtherThread;
    sendLoaded("three");
    EXPECT_TRUE(platform->IsAdOfTypeRequested(AdType::Interstitial))
        << "Still waits for an advert.";
    // TakeExceptions also empties the list, so each round finds only its own exception.
    EXPECT_EQ(TakeExceptions().size(), 1u) << "The unknown unit is reported.";
  }
  // An event of any known unit completes the request.
  sendLoaded("two");
  // The last round left usesOtherThread switched on, so this event comes from another thread, too.
  EXPECT_TRUE(platform->HasAdOfType(AdType::Interstitial));
}

}  // namespace AdvertsTests
}  // namespace Brumbold::Utilities::Adverts
