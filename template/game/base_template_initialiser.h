#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/text/uri.h"
#include "framework/startup/scene_initialiser.h"
#include "template/configuration/template_initialiser.h"

namespace Brumbold {
class TemplateSaveGameManager;
}

namespace Template {

class BaseTemplateGameManager;
class LogoSplash;
class MetaDataStorageTemplate;
class TemplateAdvertManager;
class TemplateDataManager;
class TemplateIapManager;
class TemplateUiManager;

// Starts a game: shows the splash screen, then creates all managers. The game manager finishes the
// start-up and removes the splash screen.
//
// Managers without a getter here are available through GetManager.
class BaseTemplateInitialiser : public Brumbold::Hierarchy::SceneInitialiser,
                                public ITemplateInitialiser {
 public:
  static void Describe(engine::TypeBuilder<BaseTemplateInitialiser>& type);

  static constexpr std::string_view launchedKey = "BaseTemplateInitialiser_Launched";
  static constexpr std::string_view firstSessionVersionKey =
      "BaseTemplateInitialiser_FirstSessionVersion";
  static constexpr std::string_view firstLaunchTimeKey = "BaseTemplateInitialiser_FirstLaunchTime";
  static constexpr std::string_view playerIdKey = "BaseTemplateInitialiser_PlayerID";
  static constexpr std::string_view debugOffsetDaysKey = "BaseTemplateInitialiser_DebugOffsetDays";

  engine::Ref<Brumbold::SaveGameManager> GetSaveGameManager() const override;
  engine::Ref<TemplateAnalyticsManager> GetAnalyticsManager() const override {
    return analyticsManager_;
  }
  engine::Ref<RuntimeConfiguration> GetRuntimeConfiguration() const override {
    return runtimeConfiguration_;
  }
  const engine::Ref<TemplateAdvertManager>& GetAdvertManager() const { return advertManager_; }
  const engine::Ref<TemplateDataManager>& GetDataManager() const { return dataManager_; }
  const engine::Ref<TemplateIapManager>& GetIapManager() const { return iapManager_; }
  const engine::Ref<TemplateUiManager>& GetUiManager() const { return uiManager_; }
  virtual engine::Ref<BaseTemplateGameManager> GetBaseGameManager() const = 0;

  bool IsFirstSession() const override { return firstSession_; }
  // Saves the preferences and restarts the game. If a scene is being loaded, waits for that first.
  void Restart() override;

  // The player ID is the device ID at the first call of this function. It stays the same if the
  // device ID changes.
  std::string GetPlayerId() const;
  std::string GetDeviceId() const override;
  bool ApplicationInstalled(std::string_view applicationIdentifier,
                            std::string_view deepLinkIdentifier,
                            std::string_view schemePrefix) const override;
  // The local time of the first launch, in seconds since 1970-01-01 00:00 local time.
  double GetFirstLaunchTime() const;
  void SetFirstLaunchTime(double seconds);
  // The start of today in local time, in seconds since 1970-01-01 00:00 local time.
  double GetLocalDayEpochSeconds() const;
  int GetDebugOffsetDays() const;
  void SetDebugOffsetDays(int days);
  // The path of a branch in the debug menu that should be collapsed at first. The debug menu
  // doesn't use this yet.
  virtual std::string GetDebugManagerCollapseRootPath() const { return {}; }

  virtual std::string GetVersionText() const;
  std::string GetSegment() const override;

  engine::Subscription RegisterDeepLinkAction(DeepLinkAction action) override;
  void RegisterDeepLink(std::string_view url) override;

  void UnloadLogoSplash();

  void OnInitialise() override;
  void OnActivate() override;
  engine::Routine OnStartRoutine() override;
  void OnInitialisationException(const std::exception_ptr& exception,
                                 const std::string& marker) override;
  void PrepareLoadAssets(std::function<void(bool)> completionAction) override;
  void OnAssetLoadingComplete(const SceneReference& scene) override;
  void OnLoadingComplete() override;

 protected:
  // Called before everything else, when only the runtime configuration has been loaded.
  virtual void Configure() {}

 private:
  static double GetLocalEpochSeconds();
  // Sets firstSession_, and remembers the launch for later sessions.
  void RecordLaunch();
  // Waits at most a few seconds. Called on the first launch, so that new players can take part in
  // experiments (A/B tests).
  engine::Routine WaitForRemoteConfiguration();
  engine::Routine RunRestart();
  void LoadLogoSplash();
  void RequestInstallReferrer();
  // If the game asks for permission to track the player on launch, asks now. Then, or if it doesn't
  // ask, calls onComplete.
  void RequestTracking(std::function<void()> onComplete);
  void ShowTrackingRequest(const std::function<void()>& onComplete);
  void SendCrashReport(const std::exception_ptr& exception, const std::string& marker) const;

  // The tables that sort players into segments.
  engine::Ref<MetaDataStorageTemplate> templateMetaData_;
  engine::Ref<RuntimeConfiguration> runtimeConfiguration_;
  engine::Ref<LogoSplash> logoSplash_;
  bool firstSession_ = false;
  engine::RoutineHandle restart_;

  std::vector<engine::Uri> deepLinkList_;
  engine::EventSource<const engine::Uri&, bool> onDeepLink_;
  engine::Subscription deviceDeepLinks_;
  engine::Subscription identifierReady_;

  engine::Ref<Brumbold::TemplateSaveGameManager> templateSaveGameManager_;
  engine::Ref<TemplateDataManager> dataManager_;
  engine::Ref<TemplateUiManager> uiManager_;
  engine::Ref<TemplateAnalyticsManager> analyticsManager_;
  engine::Ref<TemplateIapManager> iapManager_;
  engine::Ref<TemplateAdvertManager> advertManager_;
};

}  // namespace Template
