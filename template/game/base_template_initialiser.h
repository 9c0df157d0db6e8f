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

// Starts a game of the template. The splash comes first; then, on the first launch of a device, a
// bounded wait for the remote configuration, so that new players get their experiments; then all
// managers in a fixed order. The game manager ends the start-up and takes the splash away.
//
// Managers without an operation here are found with GetManager.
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
  // Saves the preferences. Waits until a scene that is being loaded is there.
  void Restart() override;

  // What the device was called when the game was installed, and what it is called now.
  std::string GetPlayerId() const;
  std::string GetDeviceId() const override;
  bool ApplicationInstalled(std::string_view applicationIdentifier,
                            std::string_view deepLinkIdentifier,
                            std::string_view schemePrefix) const override;
  // As the device's clock on the wall reads, in seconds since the same reading of 1970-01-01 00:00.
  double GetFirstLaunchTime() const;
  void SetFirstLaunchTime(double seconds);
  // The start of the present day.
  double GetLocalDayEpochSeconds() const;
  int GetDebugOffsetDays() const;
  void SetDebugOffsetDays(int days);
  // The branch that the debug menu shows folded together; a game may name one.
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
  // Comes before everything but the runtime configuration.
  virtual void Configure() {}

 private:
  static double GetLocalSeconds();
  void CheckFirstSession();
  engine::Routine WaitForRemoteConfiguration();
  engine::Routine RunRestart();
  void LoadLogoSplash();
  void AskInstallReferrer();
  void RequestTracking(std::function<void()> onComplete);
  void SendCrashReport(const std::exception_ptr& exception, const std::string& marker) const;

  // Sorts the players into segments.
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
