/*
 * Runs whole sessions of the template inside a test, with a simulated clock and with analytics
 * calls turned into lines of text. StartSession() creates a scene with a fresh
 * TemplateTestInitialiser, fills in its fields and callbacks, and then runs one frame, in which
 * OnInitialise() acquires the managers. Analytics calls end in a RecordingController, and a test
 * reads the resulting lines with Take(). The clock, the configuration and the embedded data belong
 * to the fixture, so they carry over from one session to the next.
 */
#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "engine/platform/clock.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/save_game_manager.h"
#include "template/analytics/event_data_reader.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/runtime_configuration.h"
#include "template/configuration/template_initialiser.h"
#include "template/experiments/idle_experiments.h"
#include "template/experiments/template_experiment_manager.h"
#include "tests/application_fixture.h"

namespace tests {

// Records each call as a line of text.
class RecordingController final : public Brumbold::Analytics::IAnalyticsController {
 public:
  // The controller only refers to the lines, so the vector must exist for as long as calls arrive.
  explicit RecordingController(std::vector<std::string>& lines) : lines_(lines) {}

  void SetupController(const engine::Ref<Brumbold::Analytics::AnalyticsManager>&,
                       int sessionTimeoutSeconds) override {
    lines_.push_back("setup " + std::to_string(sessionTimeoutSeconds));
  }
  void SetPlayerId(const std::string& id) override { lines_.push_back("player " + id); }
  void SetExperiment(const std::string& experiment) override {
    lines_.push_back("experiment " + experiment);
  }
  void SetSegment(const std::string& segment) override { lines_.push_back("segment " + segment); }
  void Activate() override { lines_.push_back("activate"); }
  void Deactivate() override { lines_.push_back("deactivate"); }
  void LogAdvertRevenue(const Brumbold::Analytics::RevenueData& revenueData) override {
    lines_.push_back("revenue " + revenueData.currency);
  }
  // The type is written by name but the mode as its number, so renumbering AdvertMode changes the
  // expected lines.
  void LogAdvert(Brumbold::Analytics::AdvertType type, Brumbold::Analytics::AdvertMode mode,
                 std::string_view provider, const std::string& placement) override {
    lines_.push_back("advert " + engine::GetEnumerationName(type) + " " +
                     std::to_string(static_cast<int>(mode)) + " " + std::string(provider) + " " +
                     placement);
  }
  // The values follow the name in the order in which eventData is iterated. An event "Won" with
  // Level = 3 and Session_Count = 7 becomes "Won Level=3", and one with only the session count
  // becomes "Won".
  void LogCustomEvent(const std::string& eventName,
                      const Brumbold::Analytics::EventData& eventData) override {
    std::string line = eventName;
    for (const auto& [key, value] : eventData) {
      // All events contain the session count, so it would only make the lines longer.
      if (key != "Session_Count") {
        line += " " + key + "=" + Brumbold::Analytics::ToText(value);
      }
    }
    lines_.push_back(line);
  }

 private:
  std::vector<std::string>& lines_;
};

class RecordingAnalyticsManager final : public Template::TemplateAnalyticsManager {
 public:
  ENGINE_BASES(RecordingAnalyticsManager, Template::TemplateAnalyticsManager);

  // Returns the lines that were recorded since the last call.
  std::vector<std::string> Take() { return std::exchange(*lines_, {}); }

 protected:
  // Take() empties the vector but doesn't replace it, so the reference given to the controller
  // here stays valid between calls.
  Controllers CreateControllers() const override {
    Controllers controllers;
    controllers.push_back(std::make_unique<RecordingController>(*lines_));
    return controllers;
  }

 private:
  // A pointer, because CreateControllers is const, but its controllers write to the lines.
  const std::shared_ptr<std::vector<std::string>> lines_ =
      std::make_shared<std::vector<std::string>>();
};

// An initialiser with only what the template's services need.
class TemplateTestInitialiser final : public Brumbold::Hierarchy::Initialiser,
                                      public Template::ITemplateInitialiser,
                                      public Template::IIdleInitialiser {
 public:
  ENGINE_BASES(TemplateTestInitialiser, Brumbold::Hierarchy::Initialiser);

  // The getters return null until the matching step here has run. Without acquireAnalytics, the
  // experiments and analytics stay null for the whole session.
  void OnInitialise() override {
    // The managers are acquired in the same order as in the game.
    if (acquireAnalytics) {
      experiments = AcquireManager<Template::IdleTemplateExperimentManager>();
    }
    Initialiser::OnInitialise();
    saves = AcquireManager<Brumbold::SaveGameManager>();
    if (acquireAnalytics) {
      // The member is set only when the callback returns, so GetAnalyticsManager() still gives
      // null while the analytics manager is being acquired. It is set before the experiments are
      // initialised in the next step.
      analytics = acquireAnalytics(*this);
      experiments->Initialise({});
    }
    // This comes last, so that the managers of a test find the saves, experiments and analytics in
    // place.
    if (acquireManagers) {
      acquireManagers(*this);
    }
  }

  bool IsFirstSession() const override { return isFirstSession; }
  void Restart() override {}
  engine::Ref<Brumbold::SaveGameManager> GetSaveGameManager() const override { return saves; }
  engine::Ref<Template::TemplateAnalyticsManager> GetAnalyticsManager() const override {
    return analytics;
  }
  engine::Ref<Template::BaseTemplateExperimentManager> GetBaseExperimentManager() const override {
    return experiments;
  }
  engine::Ref<Template::RuntimeConfiguration> GetRuntimeConfiguration() const override {
    return configuration;
  }
  std::string GetDeviceId() const override { return "device"; }
  // Only the identifier "installed" counts as an installed application. The other two arguments
  // have no effect.
  bool ApplicationInstalled(std::string_view applicationIdentifier, std::string_view,
                            std::string_view) const override {
    return applicationIdentifier == "installed";
  }
  // A late subscriber first gets the links that have already arrived, in their order, and then
  // each new one. After two links, the action runs twice before this method returns. It is moved
  // only after the loop, because the loop still calls it.
  engine::Subscription RegisterDeepLinkAction(DeepLinkAction action) override {
    for (const engine::Uri& link : links) {
      action(link, isFirstSession);
    }
    return linkEvent.Subscribe(std::move(action));
  }
  // The link is stored before the event is raised, so actions that are registered later receive it
  // too. The list belongs to this initialiser, and a new session starts without links.
  void RegisterDeepLink(std::string_view url) override {
    links.emplace_back(url);
    linkEvent.Raise(links.back(), isFirstSession);
  }
  engine::Ref<Template::IdleTemplateInitialiserData> GetEmbeddedData() const override {
    return data;
  }

  bool isFirstSession = true;
  engine::Ref<Template::RuntimeConfiguration> configuration;
  engine::Ref<Template::IdleTemplateInitialiserData> data;
  // If this is empty, the session has no analytics and no experiments.
  std::function<engine::Ref<Template::TemplateAnalyticsManager>(TemplateTestInitialiser&)>
      acquireAnalytics;
  std::function<void(TemplateTestInitialiser&)> acquireManagers;

  engine::Ref<Template::IdleTemplateExperimentManager> experiments;
  engine::Ref<Brumbold::SaveGameManager> saves;
  engine::Ref<Template::TemplateAnalyticsManager> analytics;
  std::vector<engine::Uri> links;
  engine::EventSource<const engine::Uri&, bool> linkEvent;
};

// Runs sessions of the template with a simulated clock.
class TemplateFixture : public ApplicationFixture {
 protected:
  TemplateFixture() {
    constexpr double daysSince1970 = 20000;
    constexpr double secondsPerDay = 86400;
    auto clock = std::make_unique<engine::SimulatedClock>(
        engine::DateTime::FromUnixSeconds(daysSince1970 * secondsPerDay));
    // The service container takes over the clock below, which empties the unique pointer, so the
    // plain pointer for PassTime() must be taken first. The start is 20000 * 86400 = 1728000000
    // seconds after 1970, exactly midnight in UTC, so passing 86399 seconds stays within the same
    // day.
    clock_ = clock.get();
    engine::Services::Current().Replace<engine::Clock>(std::move(clock));
    configuration_ = engine::CreateDataAsset<Template::RuntimeConfiguration>();
    data_ = engine::CreateDataAsset<Template::IdleTemplateInitialiserData>();
    // Lets tests reach a LoopbackServer on machines that use a proxy.
    constexpr int overwrite = 1;
    setenv("no_proxy", "127.0.0.1", overwrite);
  }

  // Shuts down all managers except the one with the saved values.
  void EndSession() {
    // The new initialiser has no callbacks, so it acquires the save manager but no analytics,
    // experiments or managers of the test. The frame is needed for its OnInitialise() to run.
    AddInitialiser();
    RunFrames(1);
  }

  // Starts a session with these managers, and ends the previous one if there is one.
  template <typename TAnalytics = RecordingAnalyticsManager, typename... TManagers>
  TAnalytics& StartSession() {
    // The empty session in between keeps managers of the previous session from being reused, so
    // only saved values carry over.
    if (initialiser_) {
      EndSession();
    }
    AddInitialiser();
    // All fields must be set before the frame below, because OnInitialise() reads them there.
    initialiser_->isFirstSession = isFirstSession_;
    initialiser_->configuration = configuration_;
    initialiser_->data = data_;
    initialiser_->acquireAnalytics = [](TemplateTestInitialiser& initialiser) {
      return initialiser.AcquireManager<TAnalytics>();
    };
    initialiser_->acquireManagers = [](TemplateTestInitialiser& initialiser) {
      // The fold acquires the managers from left to right, so their order in the template
      // arguments matters. It is also valid for an empty list, where it does nothing.
      static_cast<void>((initialiser.AcquireManager<TManagers>(), ...));
    };
    RunFrames(1);
    // The reference is for this session only, because the next StartSession() or EndSession()
    // shuts the manager down.
    return *initialiser_->GetManager<TAnalytics>();
  }

  void PassTime(double seconds) { clock_->Advance(engine::TimeSpan::FromSeconds(seconds)); }

  // Waits in real time, because other threads do the work.
  bool WaitUntil(const std::function<bool()>& condition) {
    // The condition is checked before each round, so nothing is run if it is already true.
    // Otherwise this gives up after 10000 rounds of at least 1 ms, about 10 seconds or more. The
    // condition is evaluated once more for the result, so it must not change anything or be true
    // only once.
    for (int round = 0; round < 10000 && !condition(); ++round) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      RunFrames(1, 0.001);
    }
    return condition();
  }

  void AddInitialiser() {
    engine::Scenes& scenes = engine::GetService<engine::Scenes>();
    // The new scene becomes active first, because CreateObject() isn't told which scene to use.
    scenes.SetActive(scenes.CreateScene("Game"));
    initialiser_ = scenes.CreateObject("Initialiser")->AddComponent<TemplateTestInitialiser>();
  }

  engine::SimulatedClock* clock_ = nullptr;
  // StartSession() doesn't change this. A test that plays a returning player sets it to false
  // before the next session.
  bool isFirstSession_ = true;
  engine::Ref<Template::RuntimeConfiguration> configuration_;
  engine::Ref<Template::IdleTemplateInitialiserData> data_;
  // Null until the first session, which is how StartSession() knows that there is nothing to end.
  engine::Ref<TemplateTestInitialiser> initialiser_;
};

}  // namespace tests
