#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/preference_store.h"
#include "engine/type/type_builder.h"
#include "template/game/basic_template_game_manager.h"
#include "template/game/idle_template_initialiser.h"
#include "template/game/logo_splash.h"
#include "tests/application_fixture.h"

namespace tests {

// Tells the game under test what to do, and records what happens to it.
struct BootScript {
  bool setupFails = false;
  bool panelFails = false;
  bool hasReminders = false;

  // How often the game manager has set up the scene, which happens once per start and restart.
  int setups = 0;
  // Whether the consent panel is open, and the page on which it was opened last. Tests set
  // consentOpen to false to close the panel.
  bool consentOpen = false;
  Template::GdprMode consentMode = Template::GdprMode::None;
  // Expires when the game is not blocked any more.
  std::weak_ptr<void> busy;
};

// Replaces the game's panels, which would need a user interface.
class BootPanels final : public Template::IGamePanels {
 public:
  explicit BootPanels(BootScript& script) : script_(script) {}

  void Load(const AssetHandle&) override {}
  BusyBlocker SetBusy(Cover, const std::string&) override {
    const BusyBlocker blocker = std::make_shared<int>();
    script_.busy = blocker;
    return blocker;
  }
  bool IsBusy() const override { return !script_.busy.expired(); }
  void ShowMessage(const std::string&, const std::string&, const std::string&,
                   std::function<void()>) override {}
  void HideMessage() override {}
  void SetBannerBackgroundVisible(bool) override {}
  void SetBannerBackgroundColour(const std::optional<engine::Colour>&) override {}
  bool IsChangelogAvailable() const override { return false; }
  void ShowChangelog(std::function<void()>) override {}
  void SkipChangelog() override {}
  void OpenConsent(Template::GdprMode mode, std::function<void()> onOpened,
                   std::function<void()> onFailed) override {
    script_.consentMode = mode;
    script_.consentOpen = !script_.panelFails;
    if (script_.panelFails) {
      onFailed();
    } else {
      onOpened();
    }
  }
  bool IsConsentOpen() const override { return script_.consentOpen; }

 private:
  BootScript& script_;
};

class BootGameManager final : public Template::BasicTemplateGameManager {
 public:
  ENGINE_BASES(BootGameManager, Template::BasicTemplateGameManager);

  std::string GetGameManagerKey() const override { return "IdleGameManager"; }
  engine::Ref<Template::BrumboldIoManager> GetIoManager() const override { return {}; }
  float GetMaximumAdvertWaitTime() const override { return 1; }
  bool IsAdvertRequestAllowed(AdType) const override { return true; }
  bool IsSoundEnabled() const override { return true; }
  void SetSoundEnabled(bool) override {}
  bool IsShowingReminderNotifications() const override { return GetScript().hasReminders; }
  void SetupScene(const SceneReference& scene) override {
    BasicTemplateGameManager::SetupScene(scene);
    ++GetScript().setups;
    if (GetScript().setupFails) {
      throw engine::InvalidOperationError("no grass");
    }
  }

  static BootScript& GetScript() { return engine::GetService<BootScript>(); }

 protected:
  std::unique_ptr<Template::IGamePanels> CreatePanels() override {
    return std::make_unique<BootPanels>(GetScript());
  }
};

class BootInitialiser final : public Template::IdleTemplateInitialiser {
 public:
  static void Describe(engine::TypeBuilder<BootInitialiser>& type) {
    type.Base<IdleTemplateInitialiser>();
  }

 protected:
  engine::Ref<Template::BaseTemplateGameManager> AcquireGameManager() override {
    return AcquireManager<BootGameManager>();
  }
};

// Runs a whole game of the template, from its first scene on, with a simulated clock.
class BootFixture : public ApplicationFixture {
 protected:
  BootFixture() : script_(BootGameManager::GetScript()) {
    // Start at midnight of any day.
    auto clock = std::make_unique<engine::SimulatedClock>(
        engine::DateTime::FromUnixSeconds(20000.0 * 86400));
    clock_ = clock.get();
    engine::Services::Current().Replace<engine::Clock>(std::move(clock));
    WriteData("resources/Configuration/AppConfig.json",
              R"({ "type": "ApplicationConfiguration" })");
    WriteConfiguration(R"("supportEmail": "help@stadium.example", "deepLinkSchemePrefix": "Play",
        "deepLinkIdentifier": "Ball", "advertConfiguration": { "bannerIdAndroid": "b",
        "interstitialIdAndroid": "i", "rewardedIdAndroid": "r" })");
    WriteData("resources/configuration/experiments.json",
              R"({ "type": "IdleTemplateInitialiserData",
                   "experimentList": [ { "modeString": "Tutorial2" } ] })");
    WriteData("resources/LogoSplash/prefab_logosplash.json",
              R"({ "object": { "name": "Splash", "components": [ { "type": "LogoSplash",
                   "bootError": "#Splash/Error", "bootErrorButton": "#Splash/Error",
                   "bootErrorText": "#Splash/Error", "addressLocalisation": [
                       { "language": "en", "text": "Write to {0}" } ] } ],
                   "children": [ { "name": "Error", "components": [
                       { "type": "Button" }, { "type": "MeshText" } ] } ] } })");
    WriteData("scenes/Field.json", R"({ "objects": [ { "name": "Grass" } ] })");
    WriteData("scenes/First.json", R"({ "objects": [ { "name": "Initialiser", "components": [
        { "type": "BootInitialiser", "assetSceneName": "Field",
          "embeddedData": "configuration/experiments" } ] } ] })");
    WriteData("scenes/Restart.json", R"({ "objects": [ { "name": "Initialiser", "components": [
        { "type": "RestartInitialiser" } ] } ] })");
  }

  void WriteConfiguration(const std::string& members) {
    WriteData("resources/configuration/runtimeconfiguration.json",
              R"({ "type": "RuntimeConfiguration", )" + members + " }");
  }

  // Simulates a device on which the game has been started before.
  void SkipFirstLaunch() {
    engine::GetService<engine::PreferenceStore>().SetInt("BaseTemplateInitialiser_Launched", 1);
  }

  // Advances all clocks frame by frame, and finishes the work of other threads after each frame.
  void RunSeconds(double seconds, double frame = 0.1) {
    // Subtract half a frame, because rounding errors could otherwise add another frame.
    for (double time = 0; time < seconds - frame / 2; time += frame) {
      clock_->Advance(engine::TimeSpan::FromSeconds(frame));
      RunFrames(1, frame);
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    }
  }
  // Starts the game and waits until it is running.
  void Boot() {
    application_.Start("First");
    RunSeconds(8);
  }

  template <typename TComponent>
  static engine::Ref<TComponent> Find() {
    return engine::GetService<engine::Scenes>().FindComponent<TComponent>();
  }
  static BootInitialiser& GetInitialiser() { return *Find<BootInitialiser>(); }
  static BootGameManager& GetGame() { return *Find<BootGameManager>(); }
  bool IsPlaying() const { return script_.setups > 0 && !Find<Template::LogoSplash>(); }

  engine::SimulatedClock* clock_ = nullptr;
  BootScript& script_;
};

}  // namespace tests
