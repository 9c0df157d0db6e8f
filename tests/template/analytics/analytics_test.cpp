#include "engine/text/encoding.h"
#include "template/analytics/attribution_sdk.h"
#include "template/analytics/game_analytics_controller.h"
#include "template/analytics/game_analytics_sdk.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace AnalyticsTests {

using namespace Brumbold::Analytics;
using Brumbold::Utilities::Adverts::AdType;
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
};

TEST_F(AnalyticsTest, SendsNothingBeforeTheConsent) {
  tests::RecordingAnalyticsManager& analytics = StartSession();
  int activations = 0;
  const engine::Subscription subscription =
      analytics.RegisterActivatedAction([&activations] { ++activations; });
  analytics.LogAdvertRevenue(Earn(0.5));
  analytics.LogAdvert(AdvertType::Banner, "top");
  analytics.LogDesignEvent({"A", "", "B"});
  analytics.SetExperiment("Control 1");
  analytics.SetSegment("");
  EXPECT_EQ(analytics.Take(), Lines());
  EXPECT_EQ(analytics.GetAdvertRevenue(AdvertType::VideoReward).at("USD"), 0.5);

  analytics.Activate();
  analytics.Activate();
  Lines lines = analytics.Take();
  ASSERT_EQ(lines.size(), 9u);
  EXPECT_TRUE(lines[4].starts_with("First_Launch BatteryLevel=1 BatteryStatus=Full")) << lines[4];
  lines.erase(lines.begin() + 4);
  EXPECT_EQ(lines, (Lines{"setup 60", "player device", "activate", "experiment Control 1",
                          "Design 0=Session 1=1 Value=0", "Design 0=A 1=B",
                          "advert Banner 0 applovin top", "revenue USD"}));
  EXPECT_EQ(activations, 1);

  analytics.Deactivate();
  analytics.LogDesignEvent({"C"});
  analytics.SetSegment("whale");
  EXPECT_EQ(analytics.Take(), (Lines{"deactivate", "segment whale"}));
  analytics.Activate();
  EXPECT_EQ(analytics.Take(), Lines{"activate"});
}

TEST_F(AnalyticsTest, RefusalDropsEventsThatWaitedForConsent) {
  tests::RecordingAnalyticsManager& analytics = StartSession();
  analytics.LogDesignEvent({"A"});
  analytics.LogAdvert(AdvertType::Banner, "top");
  analytics.Deactivate();
  analytics.LogAdvertRevenue(Earn(0.5));
  analytics.Activate();
  EXPECT_EQ(analytics.Take(), (Lines{"setup 60", "player device", "activate"}));
  analytics.LogDesignEvent({"B"});
  EXPECT_EQ(analytics.Take(), Lines{"Design 0=B"});
}

TEST_F(AnalyticsTest, ASessionEndsAfterMoreThanAMinuteAway) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  EXPECT_TRUE(analytics.IsFirstSession());
  PassTime(0.5);
  Pause(60);
  EXPECT_EQ(analytics.Take(), Lines());
  Pause(60.5);
  EXPECT_EQ(analytics.Take(), (Lines{"Design 0=Session 1=2 Value=60.5"}));
  EXPECT_EQ(analytics.GetSessionCount(), 2);

  // The average session length is reported after ten sessions. It leaves out the tenth length but
  // still divides by ten, because advertising campaigns are tuned to these values.
  for (int session = 1; session <= 11; ++session) {
    PassTime(100);
    Pause(61);
    EXPECT_EQ(FilterByBeginning(analytics.Take(), "Monetisation"),
              session == 10 ? Lines{"Monetisation First=avgsession_60"} : Lines());
  }
}

TEST_F(AnalyticsTest, StartsWithDamagedStoredNumbers) {
  StartSession();
  initialiser_->saves->SetInt("Analytics_Session_Count", INT32_MAX);
  initialiser_->saves->SetString("Analytics_AdvertRevenue_VideoReward", "{");
  tests::RecordingAnalyticsManager& analytics = StartSession();
  EXPECT_EQ(analytics.GetSessionCount(), INT32_MAX);
  analytics.LogAdvertRevenue(Earn(0.25));
  EXPECT_EQ(analytics.GetAdvertRevenue(AdvertType::VideoReward).at("USD"), 0.25);
}

TEST_F(AnalyticsTest, MeasuresAdvertTimesFromTheFirstRequest) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  analytics.LogAdvertLoaded(AdType::Interstitial);
  analytics.LogAdvertRequested(AdType::Interstitial);
  PassTime(1);
  analytics.LogAdvertRequestFailed(AdType::Interstitial, "no fill");
  analytics.LogAdvertRequested(AdType::Interstitial);
  PassTime(1);
  analytics.LogAdvertLoaded(AdType::Interstitial);
  EXPECT_EQ(analytics.Take(),
            (Lines{"br_ad_interstitial_loaded warning=Advert was not requested",
                   "br_ad_interstitial_requested",
                   "br_ad_interstitial_request_failed message=no fill time_taken=1000 "
                   "warning=Advert request failed",
                   "Debug Value=FS request error: no fill", "br_ad_interstitial_requested",
                   "br_ad_interstitial_loaded time_taken=2000", "Design 0=FS_Loaded 1=2000"}));

  analytics.LogAdvertServed(AdType::Interstitial, AdvertServedReason::Spin,
                            AdvertServedStatus::Error, AdvertUnavailableReason::None, "oh", "here");
  analytics.LogAdvertServed(AdType::Interstitial, AdvertServedReason::Spin,
                            AdvertServedStatus::Default, AdvertUnavailableReason::Experiment, "",
                            "");
  EXPECT_EQ(analytics.Take(),
            (Lines{"advert Interstitial 1 applovin here",
                   "br_ad_interstitial_failed message=oh placement=here time_taken=2000",
                   "br_full_screen_ad_served", "Debug Value=FS display error: oh",
                   "advert Interstitial 0 applovin ",
                   "br_ad_interstitial_experiment warning=Advert was not requested",
                   "br_full_screen_ad_served"}));
}

TEST_F(AnalyticsTest, ReportsMilestonesOfShownAdverts) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  Show(analytics, AdType::Banner);
  EXPECT_EQ(analytics.Take(), (Lines{"advert Banner 0 applovin ", "ads_enabled parameter=1",
                                     "br_ad_banner_shown warning=Advert was not requested"}));

  analytics.LogAdvertRevenue(Earn(0.25));
  Show(analytics, AdType::VideoReward);
  EXPECT_EQ(FilterByBeginning(analytics.Take(), "Monetisation"),
            (Lines{"Monetisation First=RV", "Monetisation Currency=USD First=RV_x1 Value=0.25",
                   "Monetisation First=RV_24"}));

  PassTime(86400);
  for (int count = 1; count <= 21; ++count) {
    Show(analytics, AdType::Interstitial);
    Lines expected = {"Monetisation First=FS"};
    if (count == 20) {
      expected.push_back("Monetisation First=FS_x20");
    }
    EXPECT_EQ(FilterByBeginning(analytics.Take(), "Monetisation"), expected) << count;
  }
}

TEST_F(AnalyticsTest, FormatsAndShortensValuesForAnalyticsServices) {
  tests::RecordingAnalyticsManager& analytics = StartActive();
  analytics.LogExperiment("promo", "Variant1");
  analytics.LogExperiment("other", "Variant-01");
  analytics.LogStartMinigame(1.5f, "");
  EXPECT_EQ(analytics.Take(), (Lines{"promo_Variant1", "other_Variant-01",
                                     "Start_MiniGame Time_In_Menu=1.5 promo=Variant1"}));

  using Manager = TemplateAnalyticsManager;
  EXPECT_EQ(Manager::GetNumericId(5000), "5k");
  EXPECT_EQ(Manager::GetNumericId(-45), "-4da");
  EXPECT_EQ(Manager::GetDurationId(90), "1minutes");
  EXPECT_EQ(Manager::GetDurationId(60), "60seconds");
  const std::string ninetyNine(99, 'a');
  EXPECT_EQ(Manager::LimitValueLength(ninetyNine + "\U0001F3C0"), ninetyNine);
  EXPECT_EQ(Manager::LimitValueLength(ninetyNine + "\u00e9" + "b"), ninetyNine + "\u00e9");
}

TEST_F(AnalyticsTest, SendsFiveKindsOfEventsToGameAnalytics) {
  namespace Sdk = Brumbold::Analytics::Sdk;
  const std::vector<std::pair<EventData, std::optional<Sdk::Event>>> progressions = {
      {{{"Status", "Complete"}, {"First", "game"}, {"Third", "x"}, {"Score", std::int32_t{5}}},
       Sdk::ProgressionEvent{Sdk::ProgressionStatus::Complete, {"game"}, 5}},
      {{{"Status", "complete"}, {"First", "a"}, {"Second", "b"}, {"Third", "c"}, {"Score", 5.0}},
       Sdk::ProgressionEvent{Sdk::ProgressionStatus::Undefined, {"a", "b", "c"}, {}}},
      {{{"Second", "b"}}, {}}};
  const std::vector<std::pair<EventData, std::optional<Sdk::Event>>> resources = {
      {{{"FlowType", "Source"},
        {"ItemType", "t"},
        {"ItemID", "i"},
        {"Amount", 2.0f},
        {"Currency", "c"}},
       Sdk::ResourceEvent{Sdk::ResourceFlowType::Source, "c", 2, "t", "i"}},
      {{{"FlowType", "source"},
        {"ItemType", "t"},
        {"ItemID", "i"},
        {"Amount", 2.0f},
        {"Currency", "c"}},
       {}},
      {{{"FlowType", "Source"},
        {"ItemType", "t"},
        {"ItemID", "i"},
        {"Amount", 2.0},
        {"Currency", "c"}},
       {}}};
  const std::vector<std::pair<EventData, std::optional<Sdk::Event>>> designs = {
      {{{"0", "a"}, {"2", "c"}, {"Value", 1.5}}, Sdk::DesignEvent{"a", {}}},
      {{{"0", "a"}, {"1", 1.0}, {"2", "c"}, {"Value", 1.5f}}, Sdk::DesignEvent{"a:c", 1.5f}},
      {{{"1", "a"}}, {}}};
  const std::vector<std::pair<EventData, std::optional<Sdk::Event>>> monetisations = {
      {{{"First", "FS_x20"}, {"Currency", "USD"}, {"Value", 0.12f}},
       Sdk::DesignEvent{"Monetisation:FS_x20:USD", 0.12f}},
      {{}, Sdk::DesignEvent{"Monetisation", {}}}};
  const std::vector<std::pair<EventData, std::optional<Sdk::Event>>> debugs = {
      {{{"Value", true}}, Sdk::ErrorEvent{Sdk::ErrorSeverity::Debug, "True"}}, {{}, {}}};

  Sdk::GameAnalytics& service = engine::GetService<Sdk::GameAnalytics>();
  GameAnalyticsController controller;
  controller.Activate();
  const auto check = [&](const std::string& family, const auto& cases) {
    for (std::size_t index = 0; index < cases.size(); ++index) {
      controller.LogCustomEvent(family, cases[index].first);
      const std::optional<Sdk::Event>& expected = cases[index].second;
      EXPECT_TRUE(service.TakeEvents() ==
                  (expected ? std::vector{*expected} : std::vector<Sdk::Event>()))
          << family << ", case " << index;
    }
  };
  check("Progression", progressions);
  check("Resource", resources);
  check("Design", designs);
  check("Monetisation", monetisations);
  check("Debug", debugs);
  controller.LogCustomEvent("First_Launch", {{"First", "x"}, {"0", "x"}, {"Value", "x"}});
  EXPECT_TRUE(service.TakeEvents().empty());
}

TEST_F(AnalyticsTest, AttributionStartsOnceAndPassesLinksOn) {
  Sdk::Attribution& service = engine::GetService<Sdk::Attribution>();
  TemplateAnalyticsManager* analytics = &StartSession<TemplateAnalyticsManager>();
  analytics->LogMonetisationEvent("RV_x5");
  analytics->LogMonetisationEvent("RV_x5", "level3");
  EXPECT_EQ(service.TakeCalls(), Lines());
  analytics->Activate();
  EXPECT_EQ(service.TakeCalls(), (Lines{"start", "user device", "opt in", "resume tracking",
                                        "event RV_x5", "event RV_x5 Data=level3"}));

  service.SimulateDeferredDeepLink("");
  service.SimulateResolvedLink({"", "P"});
  service.SimulateResolvedLink({"scheme://slink?a=1", ""});
  service.SimulateResolvedLink({"scheme://slink?a=1", R"({"a":"b&c#d"})"});
  RunFrames(1);
  ASSERT_EQ(initialiser_->links.size(), 2u);
  EXPECT_EQ(initialiser_->links[0].ToString(), "scheme://slink?a=1");
  EXPECT_EQ(engine::UnescapeUrl(initialiser_->links[1].FindQueryValue("_p").value()),
            R"({"a":"b&c#d"})");

  // The next session begins without the player's consent.
  analytics = &StartSession<TemplateAnalyticsManager>();
  EXPECT_EQ(service.TakeCalls(), (Lines{"stop tracking"}));
  EXPECT_FALSE(
      engine::GetService<Brumbold::Analytics::Sdk::GameAnalytics>().IsEventSubmissionEnabled());
  analytics->Activate();
  EXPECT_EQ(service.TakeCalls(), (Lines{"user device", "opt in", "resume tracking"}));
  service.SimulateResolvedLink({"scheme://one", ""});
  RunFrames(1);
  EXPECT_EQ(initialiser_->links.size(), 1u);
}

}  // namespace AnalyticsTests
}  // namespace Template
