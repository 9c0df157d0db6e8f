#include <set>

#include "engine/platform/deep_links.h"
#include "engine/platform/system_screens.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/mesh_text.h"
#include "framework/kernel/base_manager.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/save/save_game_manager.h"
#include "template/adverts/ad_mediation_sdk.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/game_analytics_sdk.h"
#include "template/analytics/template_analytics_manager.h"
#include "tests/template/game/boot_fixture.h"

namespace tests {
ENGINE_REGISTER_TYPE(BootInitialiser);
}

namespace Template {
namespace BootTests {

using Brumbold::Analytics::Sdk::GameAnalytics;
using engine::GetService;

class BootTest : public tests::BootFixture {
 protected:
  static engine::DeviceFacts::Values& Device() { return GetService<engine::DeviceFacts>().values; }
  // The initialiser creates the managers when it has stopped waiting for the remote configuration.
  static bool HasCreatedManagers() { return static_cast<bool>(Find<tests::BootGameManager>()); }
  // Restarts the game and waits until it is running again.
  void Restart() {
    GetGame().RestartTemplate();
    RunSeconds(3);
  }
};

TEST_F(BootTest, NewPlayersWaitAtMost4SecondsForRemoteConfiguration) {
  application_.Start("First");
  RunSeconds(3.8);
  EXPECT_TRUE(Find<LogoSplash>());
  EXPECT_FALSE(HasCreatedManagers());
  RunSeconds(0.4);
  EXPECT_TRUE(HasCreatedManagers());
  RunSeconds(2);
  EXPECT_TRUE(IsPlaying());
  EXPECT_TRUE(GetInitialiser().IsFirstSession());
}

TEST_F(BootTest, NewPlayersStartWhenRemoteConfigurationArrives) {
  application_.Start("First");
  RunSeconds(0.2);
  EXPECT_FALSE(HasCreatedManagers());
  GetService<GameAnalytics>().SimulateRemoteConfiguration({{"ad_interval", "90.5"}});
  RunSeconds(0.25);
  EXPECT_TRUE(HasCreatedManagers());
  EXPECT_FALSE(GetService<GameAnalytics>().IsEventSubmissionEnabled())
      << "The game has not checked the player's consent yet.";
}

TEST_F(BootTest, LaterLaunchesDoNotWaitForRemoteConfiguration) {
  SkipFirstLaunch();
  application_.Start("First");
  RunSeconds(0.1);
  EXPECT_TRUE(HasCreatedManagers());
  EXPECT_FALSE(GetInitialiser().IsFirstSession());
  RunSeconds(1);
  EXPECT_TRUE(IsPlaying());
}

class FailingBootTest;

// A problem outside the game, which must not keep the player from playing.
struct Failure {
  const char* name;
  std::function<void(FailingBootTest&)> cause;
};
void PrintTo(const Failure& failure, std::ostream* stream) {
  *stream << failure.name;
}

class FailingBootTest : public BootTest, public testing::WithParamInterface<Failure> {
 public:
  using BootTest::Device;
  using BootTest::script_;
  using BootTest::WriteConfiguration;
  using BootTest::WriteData;
};

TEST_P(FailingBootTest, StillReachesTheGame) {
  GetParam().cause(*this);
  Boot();
  EXPECT_TRUE(IsPlaying());
  EXPECT_EQ(script_.setups, 1);
  // Some of the failures are reported. Remove the reports, because they would fail the test.
  TakeExceptions();
}

// Simulates a game that was saved in an earlier session. `values` is a JSON object.
void StoreSavedGame(const std::string& values) {
  engine::PreferenceStore& store = GetService<engine::PreferenceStore>();
  store.SetInt("BaseTemplateInitialiser_Launched", 1);
  store.SetString("TemplateSaveGameManager_Contents", values);
}

INSTANTIATE_TEST_SUITE_P(
    Failures, FailingBootTest,
    testing::Values(
        Failure{"no failure", [](FailingBootTest&) {}},
        Failure{"no splash",
                [](FailingBootTest& test) {
                  test.WriteData("resources/LogoSplash/prefab_logosplash.json",
                                 R"({ "object": { "name": "Other" } })");
                }},
        Failure{"no advert units",
                [](FailingBootTest& test) { test.WriteConfiguration(R"("supportEmail": "")"); }},
        Failure{"the advert service never answers",
                [](FailingBootTest&) {
                  GetService<Brumbold::Utilities::Adverts::Sdk::AdMediation>()
                      .behaviour.responseDelaySeconds = 1000;
                }},
        Failure{"the device tells nothing",
                [](FailingBootTest&) {
                  using engine::DeviceFact;
                  GetService<engine::DeviceFacts>().failing = {
                      DeviceFact::Country,     DeviceFact::Language,
                      DeviceFact::OsVersion,   DeviceFact::VersionCode,
                      DeviceFact::SecureId,    DeviceFact::LaunchIntentData,
                      DeviceFact::PackageName, DeviceFact::InternetReachability};
                }},
        Failure{"no consent panel",
                [](FailingBootTest& test) {
                  test.Device().country = "DE";
                  test.script_.panelFails = true;
                }},
        Failure{"a damaged saved game", [](FailingBootTest&) { StoreSavedGame("{ \"coins\": "); }},
        Failure{"saved values with wrong types or out of range", [](FailingBootTest&) {
                  StoreSavedGame(R"({ "BaseTemplateInitialiser_FirstLaunchTime": 1e300,
                      "BaseTemplateInitialiser_PlayerID": 5, "TemplateInitialiser_Experiment": true,
                      "AdvertManager_TrackingWindowList": "[{", "IdleGameManager_GDPRAds": 1e18,
                      "AdvertManager_RewardedVideoComplete": -1e300, "IdleGameManager_GDPR": 3 })");
                }}));

TEST_F(BootTest, ReportsAMissingConfiguration) {
  std::filesystem::remove(GetService<engine::ApplicationFacts>().authoredDataFolder /
                          "resources/configuration/runtimeconfiguration.json");
  Boot();
  const std::vector<std::string> reports = TakeExceptions();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_NE(reports[0].find("configuration/runtimeconfiguration"), std::string::npos);
}

TEST_F(BootTest, AnAssetSceneWithAnUnknownComponentShowsAnError) {
  // "Field" is the asset scene of the main scene "First".
  WriteData("scenes/Field.json",
            R"({ "objects": [ { "name": "Grass", "components": [ { "type": "Gone" } ] } ] })");
  Boot();
  EXPECT_EQ(script_.setups, 0);
  EXPECT_TRUE(Find<engine::Button>()) << "The splash should show the button to report the error.";
  const std::vector<std::string> reports = TakeExceptions();
  ASSERT_GE(reports.size(), 2u);
  EXPECT_NE(reports.front().find("Gone"), std::string::npos) << reports.front();
  EXPECT_TRUE(reports.back().ends_with("The assets of the scene \"First\" could not be loaded."))
      << reports.back();
}

TEST_F(BootTest, AMainSceneWithoutAnAssetSceneShowsAnError) {
  WriteData("scenes/First.json", R"({ "objects": [ { "name": "Initialiser", "components": [
      { "type": "BootInitialiser", "embeddedData": "configuration/experiments" } ] } ] })");
  Boot();
  EXPECT_TRUE(Find<engine::Button>()) << "The splash should show the button to report the error.";
  const std::vector<std::string> reports = TakeExceptions();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_TRUE(reports[0].ends_with("\"First\" needs its assetSceneName.")) << reports[0];
}

TEST_F(BootTest, OffersACrashReportIfStartingFails) {
  // The report must not need this file, which may be missing, too.
  std::filesystem::remove(GetService<engine::ApplicationFacts>().authoredDataFolder /
                          "resources/Configuration/AppConfig.json");
  script_.setupFails = true;
  Boot();
  ASSERT_TRUE(Find<LogoSplash>());
  const auto button = Find<engine::Button>();
  ASSERT_TRUE(button && button->IsActiveAndEnabled());

  // The button opens an email to the support.
  engine::PointerEventData click;
  button->OnPointerClick(click);
  const auto addresses = GetService<engine::SystemScreens>().addresses.Take();
  ASSERT_EQ(addresses.size(), 1u);
  EXPECT_TRUE(addresses[0].starts_with("mailto:help@stadium.example")) << addresses[0];
  EXPECT_NE(addresses[0].find("Crash%20report%20for%20Stadium%20on%20"), std::string::npos);
  // The address is shown as well, because there may be no mail program.
  EXPECT_EQ(Find<engine::MeshText>()->GetText(), "Write to help@stadium.example");
  EXPECT_EQ(TakeExceptions().size(), 1u) << "Only the failure of SetupScene should be reported.";
}

TEST_F(BootTest, WaitsForConsentWhereTheLawRequiresItAndAsksOnlyOnce) {
  // The GDPR applies in France.
  Device().country = "FR";
  Boot();
  EXPECT_EQ(script_.consentMode, GdprMode::BasicWelcome);
  EXPECT_EQ(script_.setups, 0) << "The game started before the player had made a choice.";
  EXPECT_FALSE(GetService<GameAnalytics>().IsEventSubmissionEnabled());

  // The player refuses analytics and closes the consent panel.
  GetGame().SetCompletedGdpr(true);
  GetGame().SetAcceptedGdprAnalytics(false);
  GetGame().UpdateGdpr();
  script_.consentOpen = false;
  RunSeconds(2);
  EXPECT_TRUE(IsPlaying());

  // The next start keeps the choice and does not ask again.
  script_.consentMode = GdprMode::None;
  Restart();
  EXPECT_EQ(script_.setups, 2) << "The game should have started again.";
  EXPECT_EQ(script_.consentMode, GdprMode::None);
  EXPECT_FALSE(GetService<GameAnalytics>().IsEventSubmissionEnabled());
}

// A null value is damaged. For a privacy choice, that counts as a refusal. Other values get their
// defaults.
TEST_F(BootTest, StartsWithNullValuesInTheSavedGame) {
  StoreSavedGame(R"({ "IdleGameManager_GDPR": null, "IdleGameManager_GDPRAge": null,
      "IdleGameManager_GDPRAnalytics": null, "IdleGameManager_GDPRAds": null,
      "AdvertManager_TrackingWindowList": null, "AdvertManager_RewardedVideoComplete": null,
      "BaseTemplateGameManager_NotificationsEnabled": null })");
  Device().country = "FR";
  Boot();
  EXPECT_EQ(script_.consentMode, GdprMode::BasicWelcome);
  EXPECT_FALSE(GetGame().IsGdprAgeConfirmed());
  EXPECT_FALSE(GetGame().HasAcceptedGdprAnalytics());
  EXPECT_FALSE(GetGame().HasAcceptedGdprAds());
  EXPECT_FALSE(GetGame().AreNotificationsDisabled());
  const auto adverts = GetGame().GetAdvertManager();
  EXPECT_EQ(adverts->GetVideoRewardCompleteTime(), 0);
  EXPECT_TRUE(adverts->GetTrackingWindowList().empty());

  // The player closes the consent panel.
  script_.consentOpen = false;
  RunSeconds(2);
  EXPECT_TRUE(IsPlaying());
}

// The game assumes consent until the player has made a choice. If the saved choice cannot be read,
// the player may have refused.
TEST_F(BootTest, MissingConsentCountsAsConsentButDamagedConsentAsRefusal) {
  Boot();
  const engine::Ref<Brumbold::SaveGameManager> saves = GetInitialiser().GetSaveGameManager();
  const std::pair<const char*, std::function<bool()>> choices[] = {
      {"IdleGameManager_GDPRAnalytics", [] { return GetGame().HasAcceptedGdprAnalytics(); }},
      {"IdleGameManager_GDPRAge", [] { return GetGame().IsGdprAgeConfirmed(); }},
      {"IdleGameManager_GDPRAds", [] { return GetGame().HasAcceptedGdprAds(); }},
      {"IdleGameManager_CCPADoNotSell", [] { return !GetGame().IsCcpaDoNotSell(); }}};
  for (const auto& [key, hasConsented] : choices) {
    saves->DeleteKey(key);
    EXPECT_TRUE(hasConsented()) << key;
    // The choices are stored as Booleans or integers. Values of other types are damaged.
    saves->SetString(key, "yes");
    EXPECT_FALSE(hasConsented()) << key;
    saves->SetDouble(key, 1);
    EXPECT_FALSE(hasConsented()) << key;
  }
}

TEST_F(BootTest, DisabledNotificationsBelongToTheSavedGameAndNotToTheDevice) {
  Boot();
  GetGame().SetNotificationsEnabled(false);
  Restart();
  EXPECT_FALSE(GetGame().AreNotificationsEnabled());
  // Simulates a saved game from another device, where notifications were never switched off.
  GetInitialiser().GetSaveGameManager()->DeleteKey(NotifyingGameManager::notificationsEnabledKey);
  Restart();
  EXPECT_TRUE(GetGame().AreNotificationsEnabled());
}

TEST_F(BootTest, OutsideTheGdprRegionAnalyticsAndAdvertsStartWithoutAConsentPanel) {
  Device().country = "JP";
  Boot();
  EXPECT_EQ(script_.consentMode, GdprMode::None);
  EXPECT_TRUE(GetService<GameAnalytics>().IsEventSubmissionEnabled());
  EXPECT_TRUE(GetGame().GetAdvertManager()->IsReady());
  const BasicTemplateGameManager::Action noCallback;
  EXPECT_FALSE(GetGame().ShowGdprSettings(noCallback)) << "The GDPR does not apply in Japan.";
}

TEST_F(BootTest, RestartKeepsOnlyKernelSaveAndAdvertManagers) {
  Boot();
  const auto findManagers = [] {
    std::map<std::string, engine::Ref<Brumbold::BaseManager>> managers;
    for (const auto& manager :
         GetService<engine::Scenes>().FindComponents<Brumbold::BaseManager>()) {
      managers[manager->GetType().GetShortName()] = manager;
    }
    return managers;
  };
  const auto before = findManagers();
  Restart();
  ASSERT_EQ(script_.setups, 2);

  // A manager has been kept if both references refer to the same object.
  std::set<std::string> kept;
  for (const auto& [name, manager] : findManagers()) {
    if (before.contains(name) && before.at(name) == manager) {
      kept.insert(name);
    }
  }
  EXPECT_EQ(kept, (std::set<std::string>{"AssetManager", "DebugManager", "ExecutionManager",
                                         "NotificationManager", "SceneManager",
                                         "TemplateAdvertManager", "TemplateSaveGameManager"}));
}

TEST_F(BootTest, ARestartContinuesTheSavedGame) {
  Boot();
  EXPECT_TRUE(GetInitialiser().IsFirstSession());
  GetInitialiser().GetSaveGameManager()->SetInt("coins", 7);
  Restart();
  ASSERT_EQ(script_.setups, 2);
  EXPECT_TRUE(IsPlaying());
  EXPECT_FALSE(GetInitialiser().IsFirstSession());
  EXPECT_EQ(GetInitialiser().GetSaveGameManager()->GetInt("coins", 0), 7);
}

TEST_F(BootTest, EachMainSceneSetsUpTheGameAgainButKeepsTheExperiments) {
  WriteData("scenes/Sea.json", R"({ "objects": [ { "name": "Initialiser", "components": [
      { "type": "BootInitialiser", "assetSceneName": "Field", "embeddedData": {
          "type": "IdleTemplateInitialiserData", "individualPercentage": 7, "experimentList": [
            { "modeString": "Tutorial2" } ] } } ] } ] })");
  // Without reminders, the game would not initialise its notification manager.
  script_.hasReminders = true;
  Boot();
  // Switch to the other main scene and back.
  for (const char* const scene : {"Sea", "First"}) {
    script_.setups = 0;
    GetInitialiser().GetSceneManager()->LoadScene(scene);
    RunSeconds(3);
    EXPECT_EQ(script_.setups, 1);
    EXPECT_TRUE(IsPlaying());
    EXPECT_TRUE(GetGame().IsNotificationManagerInitialised());
    // The experiment still has the percentage of the first main scene (5), not that of the other
    // one (7).
    EXPECT_EQ(GetInitialiser().GetExperimentPercentage(GetInitialiser().GetExperimentList().back()),
              5);
  }
}

TEST_F(BootTest, TheSplashCoversARestart) {
  Boot();
  EXPECT_FALSE(Find<LogoSplash>());
  GetGame().RestartTemplate();
  // In each frame, the player sees either the splash or the game, but never an empty screen.
  for (int frame = 0; frame < 50; ++frame) {
    RunSeconds(0.1);
    EXPECT_TRUE(Find<LogoSplash>() || GetService<engine::Scenes>().FindActiveObject("Grass"))
        << "frame " << frame;
  }
  EXPECT_EQ(script_.setups, 2);
  EXPECT_TRUE(IsPlaying());
}

TEST_F(BootTest, RestartWorksWithAFullDisk) {
  Boot();
  FillDisk();
  engine::PreferenceStore& store = GetService<engine::PreferenceStore>();
  store.SetString("unsaved", "kept");
  Restart();
  EXPECT_EQ(script_.setups, 2);
  EXPECT_TRUE(IsPlaying());
  EXPECT_FALSE(TakeExceptions().empty()) << "The failure to write should be reported.";

  // The value is still in memory, so it can be written later. A new PreferenceStore reads the file.
  FreeDiskSpace();
  store.Flush();
  EXPECT_EQ(engine::PreferenceStore().GetString("unsaved"), "kept");
}

TEST_F(BootTest, AChangeOfTheMainSceneEndsTheBlockOfARestart) {
  WriteData("scenes/Sea.json", R"({ "objects": [ { "name": "Initialiser", "components": [
      { "type": "BootInitialiser", "assetSceneName": "Field",
        "embeddedData": "configuration/experiments" } ] } ] })");
  Boot();
  GetInitialiser().GetSceneManager()->LoadScene("Sea");
  GetGame().RestartTemplate();
  RunSeconds(3);
  EXPECT_TRUE(IsPlaying());
  EXPECT_TRUE(script_.busy.expired()) << "The game should not be blocked any more.";
}

TEST_F(BootTest, TheGameContinuesIfARestartFails) {
  // A restart needs this scene. Remove its file before the game starts, because the game lists the
  // scene files only once.
  std::filesystem::remove(GetService<engine::ApplicationFacts>().authoredDataFolder /
                          "scenes/Restart.json");
  Boot();
  GetGame().RestartTemplate();
  RunSeconds(1);
  EXPECT_TRUE(IsPlaying());
  EXPECT_TRUE(script_.busy.expired()) << "The game should not be blocked any more.";
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The missing scene should be reported.";
}

TEST_F(BootTest, ListenersGetEarlierAndLaterLinksUntilARestart) {
  // The scheme "playball" consists of deepLinkSchemePrefix and deepLinkIdentifier.
  Device().launchIntentData = "PLAYBALL://gift?a=1";
  Boot();
  const auto openLink = [](const std::string& url) {
    GetService<engine::DeepLinks>().activated.Raise(url);
  };
  openLink("other://gift");
  openLink("no link");
  openLink("playball://shop");
  std::vector<std::string> hosts;
  const engine::Subscription links = GetInitialiser().RegisterDeepLinkAction(
      [&hosts](const engine::Uri& link, bool /*isFirstSession*/) {
        hosts.push_back(link.GetHost());
      });
  openLink("playball://team");
  EXPECT_EQ(hosts, (std::vector<std::string>{"gift", "shop", "team"}));

  Restart();
  openLink("playball://late");
  EXPECT_EQ(hosts.size(), 3u) << "The listener should not get links after a restart.";
}

TEST_F(BootTest, DayOneLasts24HoursFromTheFirstLaunch) {
  // Players on their first day belong to the segment "new".
  WriteData("resources/segments.json", R"({ "type": "MetaDataStorageTemplateAsset",
      "mapEntryList": [ { "key": "MetaDataStorageTemplateSegment", "value": [
          { "id": "new", "tier": "", "day1": true } ] } ] })");
  WriteData("resources/storage.json", R"({ "object": { "name": "Storage", "components": [
      { "type": "MetaDataStorageTemplate", "asset": "segments" } ] } })");
  WriteData("scenes/First.json", R"({ "objects": [ { "name": "Initialiser", "components": [
      { "type": "BootInitialiser", "assetSceneName": "Field", "templateMetaData": "storage",
        "embeddedData": "configuration/experiments" } ] } ] })");
  Boot();
  EXPECT_EQ(GetInitialiser().GetSegment(), "new");
  // The first day began when the game started, some seconds ago.
  constexpr double secondsPerDay = 86400;
  clock_->Advance(engine::TimeSpan::FromSeconds(secondsPerDay - 100));
  EXPECT_EQ(GetInitialiser().GetSegment(), "new");
  clock_->Advance(engine::TimeSpan::FromSeconds(100));
  EXPECT_EQ(GetInitialiser().GetSegment(), "default");
}

TEST_F(BootTest, NewPlayersAreSharedOutByTheExperimentsPercentages) {
  Boot();
  // "Control 2" and "Tutorial2" get 5 % each, which is the default. "Control 1" gets the rest.
  tests::BootInitialiser& initialiser = GetInitialiser();
  std::vector<int> percentages;
  for (const auto& experiment : initialiser.GetExperimentList()) {
    percentages.push_back(initialiser.GetExperimentPercentage(experiment));
  }
  EXPECT_EQ(percentages, (std::vector<int>{90, 5, 5}));

  // The tolerances are more than five standard deviations, so that the draws practically never fail
  // this test.
  constexpr int players = 4000;
  std::map<std::string, int> playerCounts;
  for (int player = 0; player < players; ++player) {
    ++playerCounts[initialiser.SelectExperiment()->GetModeName()];
  }
  EXPECT_NEAR(playerCounts["Control 1"], players * 0.9, 120);
  EXPECT_NEAR(playerCounts["Tutorial2"], players * 0.05, 80);
}

TEST_F(BootTest, PlayersKeepTheirSavedExperiment) {
  Boot();
  tests::BootInitialiser& initialiser = GetInitialiser();
  const engine::Ref<Brumbold::SaveGameManager> saves = initialiser.GetSaveGameManager();
  saves->SetString("TemplateInitialiser_Experiment", "Tutorial2");
  EXPECT_EQ(initialiser.GetCurrentExperiment()->GetModeName(), "Tutorial2");

  // While the saved experiment does not exist, the player is in the first control group. The saved
  // name stays, because the experiment may come back.
  saves->SetString("TemplateInitialiser_Experiment", "Gone");
  EXPECT_EQ(initialiser.GetCurrentExperiment()->GetModeName(), "Control 1");
  EXPECT_EQ(saves->GetString("TemplateInitialiser_Experiment", ""), "Gone");
}

TEST_F(BootTest, TheDebugMenuShowsADefaultExperimentUntilOneIsSelected) {
  Boot();
  tests::BootInitialiser& initialiser = GetInitialiser();
  EXPECT_EQ(initialiser.GetDebugExperimentName(), "Control 1");
  // The game's data can contain another default for the debug menu.
  initialiser.GetEmbeddedData()->useDebugExperiment = true;
  initialiser.GetEmbeddedData()->debugExperimentMode = ExperimentMode::Tutorial2;
  EXPECT_EQ(initialiser.GetDebugExperimentName(), "Tutorial2");
  // The debug menu shows the saved selection even if this experiment does not exist any more.
  initialiser.GetSaveGameManager()->SetString("TemplateInitialiser_DebugExperiment", "Gone");
  EXPECT_EQ(initialiser.GetDebugExperimentName(), "Gone");
}

TEST_F(BootTest, OnlyEnglishPlayersGetExperiments) {
  Device().language = "fr";
  Boot();
  EXPECT_EQ(GetInitialiser().GetSaveGameManager()->GetString("TemplateInitialiser_Experiment", ""),
            "Control 1");
  // An English-speaking player would get another experiment in 10 % of the draws.
  for (int draw = 0; draw < 100; ++draw) {
    EXPECT_EQ(GetInitialiser().SelectExperiment()->GetModeName(), "Control 1");
  }
}

TEST_F(BootTest, TheVersionTextShowsTheForcedExperimentOfANewPlayer) {
  WriteData("resources/configuration/experiments.json",
            R"({ "type": "IdleTemplateInitialiserData", "forceExperimentOnNewPlayers": true,
                 "experimentList": [ { "modeString": "Tutorial2" } ] })");
  Boot();
  EXPECT_EQ(GetInitialiser().GetCurrentExperiment()->GetModeName(), "Tutorial2");
  EXPECT_TRUE(GetInitialiser().GetVersionText().ends_with(".0D2694"))
      << "The version should end with the start of the MD5 hash of \"Tutorial2\".";
}

}  // namespace BootTests
}  // namespace Template
