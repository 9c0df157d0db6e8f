#include "engine/text/encoding.h"
#include "template/analytics/attribution_sdk.h"
#include "template/analytics/game_analytics_controller.h"
#include "template/analytics/game_analytics_sdk.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace AnalyticsTests {

using namespace Brumbold::Analytics;
namespace GameAnalyticsSdk = Brumbold::Analytics::Sdk;
using Brumbold::Utilities::Adverts::AdType;
using GameAnalyticsEvents = std::vector<GameAnalyticsSdk::Event>;

// The calls that an analytics service receives, as written by RecordingController. The number in a
// line that starts with "advert" is the AdvertMode: 0 means shown, 1 means that showing it failed.
using Lines = std::vector<std::string>;

class AnalyticsTest : public tests::TemplateFixture {
 protected:
  // Starts a session with the player's consent, and drops the events of its start.
  tests::RecordingAnalyticsManager& StartActive() {
    tests::RecordingAnalyticsManager& analytics = StartSession();
    analytics.Activate();
    analytics.Take();
    return analytics;
  }

  // Puts the game into the background for some time.
  void Pause(double seconds) {
    application_.SetPaused(true);
    PassTime(seconds);
    application_.SetPaused(false);
  }

  static RevenueData Earn(double revenue) {
    return {AdvertType::VideoReward, "AppLovin", "USD", revenue};
  }
  static void Show(TemplateAnalyticsManager& analytics, AdType type) {
    analytics.LogAdvertServed(type, AdvertServedReason::Spin, AdvertServedStatus::Default,
                              AdvertUnavailableReason::None, "", "");
  }
  static Lines FilterByBeginning(const Lines& lines, std::string_view beginning) {
    Lines chosen;
    for (const std::string& line : lines) {
      if (line.starts_with(beginning)) {
        chosen.push_back(line);
      }
    }
    return chosen;
  }
  // Logs an event, and returns what the game-analytics service receives.
  static GameAnalyticsEvents SendToGameAnalytics(const std::string& name, const EventData& data) {
    GameAnalyticsController controller;
    controller.Activate();
    controller.LogCustomEvent(name, data);
    return engine::GetService<GameAnalyticsSdk::GameAnalytics>().TakeEvents();
  }
};

TEST_F(AnalyticsTest, KeepsEventsUntilThePlayerGivesConsent) {
  tests::RecordingAnalyticsManager& analytics = StartSession();
  analytics.LogAdvertRevenue(Earn(0.5));
  analytics.LogAdvert(AdvertType::Banner, "top");
  analytics.LogDesignEvent({"A", "", "B"});
  analytics.SetExperiment("Control 1");
  analytics.SetSegment("");
  EXPECT_EQ(analytics.Take(), Lines());

  analytics.Activate();
  Lines lines = analytics.Take();
  ASSERT_EQ(lines.size(), 9u);
  // The first launch is logged with many facts about the device. Check only the first two.
  std::string& firstLaunch = lines[4];
  EXPECT_TRUE(firstLaunch.starts_with("First_Launch BatteryLevel=1 BatteryStatus=Full"))
      << firstLaunch;
  firstLaunch = "First_Launch";
  // The start of the session has logged the first two lines (60 is its timeout in seconds). Adverts
  // and revenue are sent after all events.
  EXPECT_EQ(lines, (Lines{"setup 60", "player device", "activate", "experiment Control 1",
                          "First_Launch", "Design 0=Session 1=1 Value=0", "Design 0=A 1=B",
                          "advert Banner 0 applovin top", "revenue USD"}));
  analytics.Activate();
  EXPECT_EQ(analytics.Take(), Lines()) << "The second activation should have no effect.";
}

TEST_F(AnalyticsTest, RunsActivationActionsOnce) {
  tests::RecordingAnalyticsManager& analytics = StartSession();
  int calls = 0;
  const engine::Subscription subscription =
      analytics.RegisterActivatedAction([&calls] { ++calls; });
  EXPECT_EQ(calls, 0);
  analytics.Activate();
  analytics.Activate();
  EXPECT_EQ(calls, 1);
}

TEST_F(AnalyticsTest, CountsAdvertRevenueEvenWithoutConsent) {
  tests::RecordingAnalyticsManager& analytics = StartSession();
  analytics.LogAdvertRevenue(Earn(0.5));
  EXPECT_EQ(analytics.GetAdvertRevenue(AdvertType::VideoReward).at("USD"), 0.5);
}

TEST_F(AnalyticsTest, DropsEventsWhileTheConsentIsWithdrawn) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  analytics.Deactivate();
  analytics.LogDesignEvent({"C"});
  // The segment is not an event. The service must know it when it is activated again.
  analytics.SetSegment("whale");
  EXPECT_EQ(analytics.Take(), (Lines{"deactivate", "segment whale"}));
  analytics.Activate();
  EXPECT_EQ(analytics.Take(), Lines{"activate"}) << "The event should not be sent later.";
}

TEST_F(AnalyticsTest, RefusalDropsEventsThatWaitedForConsent) {
  tests::RecordingAnalyticsManager& analytics = StartSession();
  analytics.LogDesignEvent({"A"});
  analytics.LogAdvert(AdvertType::Banner, "top");
  // The player refuses, and gives their consent later.
  analytics.Deactivate();
  analytics.LogAdvertRevenue(Earn(0.5));
  analytics.Activate();
  // Only the lines of the start remain (60 is the session's timeout in seconds).
  EXPECT_EQ(analytics.Take(), (Lines{"setup 60", "player device", "activate"}));
  analytics.LogDesignEvent({"B"});
  EXPECT_EQ(analytics.Take(), Lines{"Design 0=B"});
}

TEST_F(AnalyticsTest, ASessionEndsAfterMoreThanAMinuteAway) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  EXPECT_TRUE(analytics.IsFirstSession());
  // Only the minute in the background counts, not the time before it.
  PassTime(7);
  Pause(60);
  EXPECT_EQ(analytics.Take(), Lines());
  Pause(60.5);
  // The second session begins, and reports the seconds in the background.
  EXPECT_EQ(analytics.Take(), (Lines{"Design 0=Session 1=2 Value=60.5"}));
  EXPECT_EQ(analytics.GetSessionCount(), 2);
}

TEST_F(AnalyticsTest, ReportsTheAverageSessionLengthAfterTenSessions) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  // The average leaves out the tenth length but still divides by ten, because advertising campaigns
  // are tuned to these values: 9 * 100 / 10 = 90 seconds. This is in the group "more than 60".
  const Lines average = {"Monetisation First=avgsession_60"};
  for (int session = 1; session <= 11; ++session) {
    PassTime(100);
    Pause(61);
    EXPECT_EQ(FilterByBeginning(analytics.Take(), "Monetisation"),
              session == 10 ? average : Lines())
        << "session " << session;
  }
}

TEST_F(AnalyticsTest, StartsWithDamagedStoredNumbers) {
  // Start a first session, which creates the saved game, and damage the numbers in it.
  StartSession();
  initialiser_->saves->SetInt("Analytics_Session_Count", INT32_MAX);
  const std::string incompleteJson = "{";
  initialiser_->saves->SetString("Analytics_AdvertRevenue_VideoReward", incompleteJson);
  tests::RecordingAnalyticsManager& analytics = StartSession();
  EXPECT_EQ(analytics.GetSessionCount(), INT32_MAX) << "The count must not overflow.";
  analytics.LogAdvertRevenue(Earn(0.25));
  EXPECT_EQ(analytics.GetAdvertRevenue(AdvertType::VideoReward).at("USD"), 0.25);
}

TEST_F(AnalyticsTest, MeasuresAdvertTimesFromTheFirstRequest) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  analytics.LogAdvertLoaded(AdType::Interstitial);
  EXPECT_EQ(analytics.Take(), Lines{"br_ad_interstitial_loaded warning=Advert was not requested"});

  // The first request fails after a second, which is logged in milliseconds.
  analytics.LogAdvertRequested(AdType::Interstitial);
  PassTime(1);
  analytics.LogAdvertRequestFailed(AdType::Interstitial, "no fill");
  EXPECT_EQ(analytics.Take(),
            (Lines{"br_ad_interstitial_requested",
                   "br_ad_interstitial_request_failed message=no fill time_taken=1000 "
                   "warning=Advert request failed",
                   "Debug Value=FS request error: no fill"}));

  // The second request succeeds after another second, 2000 ms after the first request.
  analytics.LogAdvertRequested(AdType::Interstitial);
  PassTime(1);
  analytics.LogAdvertLoaded(AdType::Interstitial);
  EXPECT_EQ(analytics.Take(),
            (Lines{"br_ad_interstitial_requested", "br_ad_interstitial_loaded time_taken=2000",
                   "Design 0=FS_Loaded 1=2000"}));
}

TEST_F(AnalyticsTest, ReportsAnAdvertThatCouldNotBeShown) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  analytics.LogAdvertRequested(AdType::Interstitial);
  analytics.Take();
  PassTime(2);
  const std::string error = "broken";
  const std::string placement = "menu";
  analytics.LogAdvertServed(AdType::Interstitial, AdvertServedReason::Spin,
                            AdvertServedStatus::Error, AdvertUnavailableReason::None, error,
                            placement);
  // The 1 in the first line means "failed". "br_full_screen_ad_served" is logged for every attempt,
  // however it ended.
  EXPECT_EQ(analytics.Take(),
            (Lines{"advert Interstitial 1 applovin menu",
                   "br_ad_interstitial_failed message=broken placement=menu time_taken=2000",
                   "br_full_screen_ad_served", "Debug Value=FS display error: broken"}));
}

TEST_F(AnalyticsTest, ReportsAnAdvertThatAnExperimentPrevented) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  const std::string noError;
  const std::string noPlacement;
  analytics.LogAdvertServed(AdType::Interstitial, AdvertServedReason::Spin,
                            AdvertServedStatus::Default, AdvertUnavailableReason::Experiment,
                            noError, noPlacement);
  // The first line says "shown" (0), because only errors count as failures there.
  EXPECT_EQ(analytics.Take(),
            (Lines{"advert Interstitial 0 applovin ",
                   "br_ad_interstitial_experiment warning=Advert was not requested",
                   "br_full_screen_ad_served"}));
}

TEST_F(AnalyticsTest, BannersHaveNoMilestones) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  Show(analytics, AdType::Banner);
  // A milestone would be a "Monetisation" event.
  EXPECT_EQ(analytics.Take(), (Lines{"advert Banner 0 applovin ", "ads_enabled parameter=1",
                                     "br_ad_banner_shown warning=Advert was not requested"}));
}

TEST_F(AnalyticsTest, TheFirstRewardedVideoIsAMilestone) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  analytics.LogAdvertRevenue(Earn(0.25));
  Show(analytics, AdType::VideoReward);
  // "RV" means rewarded video. The milestone "RV_x1" includes the revenue. The ending "_24" means
  // that the player watched the video within 24 hours of the first launch.
  EXPECT_EQ(FilterByBeginning(analytics.Take(), "Monetisation"),
            (Lines{"Monetisation First=RV", "Monetisation Currency=USD First=RV_x1 Value=0.25",
                   "Monetisation First=RV_24"}));
}

TEST_F(AnalyticsTest, OnlyThe20thFullScreenAdvertIsAMilestone) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  // On the first day, each advert would log another event, "FS_24".
  constexpr double secondsInDay = 86400;
  PassTime(secondsInDay);
  for (int count = 1; count <= 21; ++count) {
    Show(analytics, AdType::Interstitial);
    Lines expected = {"Monetisation First=FS"};
    if (count == 20) {
      expected.push_back("Monetisation First=FS_x20");
    }
    EXPECT_EQ(FilterByBeginning(analytics.Take(), "Monetisation"), expected) << count;
  }
}

TEST_F(AnalyticsTest, MinigameEventsIncludeOnlyAlphanumericExperimentValues) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  analytics.LogExperiment("promo", "Variant1");
  analytics.LogExperiment("other", "Variant-01");
  analytics.LogStartMinigame(1.5f, "");
  EXPECT_EQ(analytics.Take(), (Lines{"promo_Variant1", "other_Variant-01",
                                     "Start_MiniGame Time_In_Menu=1.5 promo=Variant1"}));
}

TEST_F(AnalyticsTest, ShortensNumbersAndDurations) {
  using Manager = TemplateAnalyticsManager;
  // The SI prefixes "k" and "da" mean thousands and tens.
  EXPECT_EQ(Manager::GetNumericId(5000), "5k");
  EXPECT_EQ(Manager::GetNumericId(-45), "-4da");
  // Durations are in seconds.
  EXPECT_EQ(Manager::GetDurationId(90), "1minutes");
  EXPECT_EQ(Manager::GetDurationId(60), "60seconds") << "Minutes begin after 60 seconds.";
}

TEST_F(AnalyticsTest, CutsTextsOffAfter100Utf16CodeUnits) {
  using Manager = TemplateAnalyticsManager;
  const std::string ninetyNine(99, 'a');
  const std::string eWithAccent = "\u00e9";
  EXPECT_EQ(Manager::LimitValueLength(ninetyNine + eWithAccent + "b"), ninetyNine + eWithAccent);
  const std::string basketball = "\U0001F3C0";
  EXPECT_EQ(Manager::LimitValueLength(ninetyNine + basketball), ninetyNine)
      << "The emoji has two code units, so it does not fit.";
}

TEST_F(AnalyticsTest, GameAnalyticsReceivesProgressionsWithAtLeastOneName) {
  using GameAnalyticsSdk::ProgressionEvent;
  using GameAnalyticsSdk::ProgressionStatus;
  const ProgressionEvent oneName = {ProgressionStatus::Complete, {"game"}, 5};
  EXPECT_EQ(
      SendToGameAnalytics(
          "Progression",
          {{"Status", "Complete"}, {"First", "game"}, {"Third", "x"}, {"Score", std::int32_t{5}}}),
      GameAnalyticsEvents{oneName})
      << "The third name is ignored, because there is no second one.";

  const ProgressionEvent threeNames = {ProgressionStatus::Undefined, {"a", "b", "c"}, std::nullopt};
  EXPECT_EQ(SendToGameAnalytics("Progression", {{"Status", "complete"},
                                                {"First", "a"},
                                                {"Second", "b"},
                                                {"Third", "c"},
                                                {"Score", 5.0}}),
            GameAnalyticsEvents{threeNames})
      << "The status must start with a capital letter, and the score must be an integer.";

  EXPECT_EQ(SendToGameAnalytics("Progression", {{"Second", "b"}}), GameAnalyticsEvents())
      << "Without a first name, no event is sent.";
}

TEST_F(AnalyticsTest, GameAnalyticsReceivesOnlyValidResourceEvents) {
  const EventData valid = {{"FlowType", "Source"},
                           {"ItemType", "t"},
                           {"ItemID", "i"},
                           {"Amount", 2.0f},
                           {"Currency", "c"}};
  const GameAnalyticsSdk::ResourceEvent expected = {GameAnalyticsSdk::ResourceFlowType::Source, "c",
                                                    2, "t", "i"};
  EXPECT_EQ(SendToGameAnalytics("Resource", valid), GameAnalyticsEvents{expected});

  // The first letter must be a capital, and numbers are no names.
  for (const char* unknownName : {"source", "1"}) {
    EventData unknownFlowType = valid;
    unknownFlowType["FlowType"] = unknownName;
    EXPECT_EQ(SendToGameAnalytics("Resource", unknownFlowType), GameAnalyticsEvents())
        << unknownName;
  }

  EventData doubleAmount = valid;
  doubleAmount["Amount"] = 2.0;
  EXPECT_EQ(SendToGameAnalytics("Resource", doubleAmount), GameAnalyticsEvents())
      << "The amount must be a float.";
}

TEST_F(AnalyticsTest, GameAnalyticsReceivesDesignEventsAsPaths) {
  using GameAnalyticsSdk::DesignEvent;
  EXPECT_EQ(SendToGameAnalytics("Design", {{"0", "a"}, {"1", 1.0}, {"2", "c"}, {"Value", 1.5f}}),
            (GameAnalyticsEvents{DesignEvent{"a:c", 1.5f}}))
      << "Numbers are left out of the path.";
  EXPECT_EQ(SendToGameAnalytics("Design", {{"0", "a"}, {"2", "c"}, {"Value", 1.5}}),
            (GameAnalyticsEvents{DesignEvent{"a", std::nullopt}}))
      << "The path ends before the missing key 1, and the value must be a float.";
  EXPECT_EQ(SendToGameAnalytics("Design", {{"1", "a"}}), GameAnalyticsEvents())
      << "Without the key 0, there is no path.";
}

TEST_F(AnalyticsTest, GameAnalyticsReceivesMonetisationEventsAsDesignEvents) {
  using GameAnalyticsSdk::DesignEvent;
  EXPECT_EQ(SendToGameAnalytics("Monetisation",
                                {{"First", "FS_x20"}, {"Currency", "USD"}, {"Value", 0.12f}}),
            (GameAnalyticsEvents{DesignEvent{"Monetisation:FS_x20:USD", 0.12f}}));
  EXPECT_EQ(SendToGameAnalytics("Monetisation", {}),
            (GameAnalyticsEvents{DesignEvent{"Monetisation", std::nullopt}}));
}

TEST_F(AnalyticsTest, GameAnalyticsReceivesDebugMessagesButNoUnknownEvents) {
  const GameAnalyticsSdk::ErrorEvent message = {GameAnalyticsSdk::ErrorSeverity::Debug, "True"};
  EXPECT_EQ(SendToGameAnalytics("Debug", {{"Value", true}}), GameAnalyticsEvents{message});
  EXPECT_EQ(SendToGameAnalytics("Debug", {}), GameAnalyticsEvents());
  EXPECT_EQ(SendToGameAnalytics("First_Launch", {{"First", "x"}, {"0", "x"}, {"Value", "x"}}),
            GameAnalyticsEvents());
}

TEST_F(AnalyticsTest, AttributionStartsOnceAndTracksOnlyWithConsent) {
  Sdk::Attribution& service = engine::GetService<Sdk::Attribution>();
  // Events wait until the player gives their consent, which calls Activate.
  TemplateAnalyticsManager* analytics = &StartSession<TemplateAnalyticsManager>();
  analytics->LogMonetisationEvent("RV_x5");
  analytics->LogMonetisationEvent("RV_x5", "level3");
  EXPECT_EQ(service.TakeCalls(), Lines());
  analytics->Activate();
  EXPECT_EQ(service.TakeCalls(), (Lines{"start", "user device", "opt in", "resume tracking",
                                        "event RV_x5", "event RV_x5 Data=level3"}));

  // The next session begins without the player's consent, which they give again later.
  analytics = &StartSession<TemplateAnalyticsManager>();
  EXPECT_EQ(service.TakeCalls(), Lines{"stop tracking"});
  EXPECT_FALSE(engine::GetService<GameAnalyticsSdk::GameAnalytics>().IsEventSubmissionEnabled())
      << "The other analytics service should stop, too.";
  analytics->Activate();
  EXPECT_EQ(service.TakeCalls(), (Lines{"user device", "opt in", "resume tracking"}));
}

TEST_F(AnalyticsTest, ServicesReceiveThePlayersGroupsAndRevenue) {
  TemplateAnalyticsManager& analytics = StartSession<TemplateAnalyticsManager>();
  analytics.SetExperiment("Control 1");
  analytics.SetSegment("whale");
  analytics.LogAdvertRevenue(Earn(0.5));
  analytics.Activate();
  const auto& gameAnalytics = engine::GetService<GameAnalyticsSdk::GameAnalytics>();
  EXPECT_EQ(gameAnalytics.GetCustomUserId(), "device");
  EXPECT_EQ(gameAnalytics.GetCustomDimension01(), "Control 1");
  EXPECT_EQ(gameAnalytics.GetCustomDimension02(), "whale");
  const Sdk::AdRevenue expected = {.platform = "AppLovin", .currency = "USD", .revenue = 0.5};
  EXPECT_EQ(engine::GetService<Sdk::Attribution>().TakeRevenues(), std::vector{expected});
}

TEST_F(AnalyticsTest, AttributionPassesValidLinksToTheGame) {
  Sdk::Attribution& service = engine::GetService<Sdk::Attribution>();
  StartSession<TemplateAnalyticsManager>().Activate();
  // The first two links are empty, so they are ignored.
  service.SimulateDeferredDeepLink("");
  service.SimulateResolvedLink({.deepLink = "", .passthrough = "P"});
  const std::string link = "scheme://slink?a=1";
  const std::string passthrough = R"({"a":"b&c#d"})";
  service.SimulateResolvedLink({.deepLink = link, .passthrough = ""});
  service.SimulateResolvedLink({.deepLink = link, .passthrough = passthrough});
  RunFrames(1);
  ASSERT_EQ(initialiser_->links.size(), 2u);
  EXPECT_EQ(initialiser_->links[0].ToString(), link);
  // The passthrough text becomes the link's parameter "_p".
  EXPECT_EQ(engine::UnescapeUrl(initialiser_->links[1].FindQueryValue("_p").value()), passthrough);
}

TEST_F(AnalyticsTest, AttributionPassesALinkOnlyToTheCurrentSession) {
  StartSession<TemplateAnalyticsManager>().Activate();
  StartSession<TemplateAnalyticsManager>().Activate();
  engine::GetService<Sdk::Attribution>().SimulateResolvedLink(
      {.deepLink = "scheme://one", .passthrough = ""});
  RunFrames(1);
  EXPECT_EQ(initialiser_->links.size(), 1u)
      << "The first session's manager should not pass the link on again.";
}

}  // namespace AnalyticsTests
}  // namespace Template
