#include "template/game/base_template_initialiser.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/clock.h"
#include "engine/platform/deep_links.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/preference_store.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/local_notification_manager.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/persistence/save/preferences_helper.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "framework/ui/widgets/ui_render_texture_manager.h"
#include "framework/ui/widgets/ui_sound_manager.h"
#include "framework/utilities/device/application_helper.h"
#include "framework/utilities/device/application_info.h"
#include "framework/utilities/device/email_helper.h"
#include "framework/utilities/device/install_referrer.h"
#include "framework/utilities/device/keyboard_manager.h"
#include "framework/utilities/device/screen_capture_manager.h"
#include "framework/utilities/social/social_manager.h"
#include "framework/utilities/touch/touch_manager.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/game_analytics_sdk.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/runtime_configuration.h"
#include "template/configuration/template_data_manager.h"
#include "template/configuration/template_segments.h"
#include "template/experiments/template_experiment_manager.h"
#include "template/game/logo_splash.h"
#include "template/game/tracking_request.h"
#include "template/panels/template_ui_manager.h"
#include "template/store/template_iap_manager.h"
#include "template/store/template_store_manager.h"

namespace Template {

using Brumbold::Analytics::Sdk::GameAnalytics;
using engine::GetService;

namespace {

constexpr double secondsPerDay = 86400;
// New players wait at most this many seconds for the remote configuration.
constexpr float remoteConfigurationTimeout = 4;

// Stored as a service, because services are kept when the game restarts within the same process.
struct FirstStartInProcess {
  bool isFirst = true;
};

// Returns the tier (a group of regions) of the player's region, or an empty string.
std::string FindTier(const MetaDataStorageTemplate& segmentTables) {
  const std::string region = Brumbold::Locale::GetRegion();
  for (const auto& row : segmentTables.GetDataStorage<MetaDataStorageTemplateSegmentTier>()) {
    if (row->region == region) {
      return row->tier;
    }
  }
  return {};
}

// Returns 1 for the first 24 hours after the first launch, 2 for the next 24 hours, and so on.
int GetDayNumber(double secondsSinceFirstLaunch) {
  const double fullDays = std::max(secondsSinceFirstLaunch, 0.0) / secondsPerDay;
  // Limit the result, because the launch time in a saved game can be any number.
  return static_cast<int>(std::min<double>(fullDays, Brumbold::maxSavedCount)) + 1;
}

}  // namespace

void BaseTemplateInitialiser::Describe(engine::TypeBuilder<BaseTemplateInitialiser>& type) {
  using Option = Brumbold::DebugManager::OptionAttribute;
  type.Base<SceneInitialiser>();
  ENGINE_MEMBERS(BaseTemplateInitialiser, templateMetaData_);
  type.Property(
          "DebugOffsetDays",
          [](const BaseTemplateInitialiser& self) { return self.GetDebugOffsetDays(); },
          [](BaseTemplateInitialiser& self, int days) { self.SetDebugOffsetDays(days); })
      .SerialisedOnly()
      .Mark(Option{.name = "Template/Time/Offset Days"});
  // The debug menu only knows options with values, so this button is a Boolean option. Whatever
  // value the menu sets, the game restarts.
  type.Property(
          "DebugRestart", [](const BaseTemplateInitialiser&) { return false; },
          [](BaseTemplateInitialiser& self, bool) { self.Restart(); })
      .SerialisedOnly()
      .Mark(Option{.name = "Template/Restart Game"});
}

engine::Ref<Brumbold::SaveGameManager> BaseTemplateInitialiser::GetSaveGameManager() const {
  return templateSaveGameManager_;
}

engine::Routine BaseTemplateInitialiser::OnStartRoutine() {
  runtimeConfiguration_ = RuntimeConfiguration::GetInstance();
  if (!runtimeConfiguration_) {
    throw engine::InvalidOperationError("The game cannot start without the resource " +
                                        std::string(RuntimeConfiguration::resourcePath) + ".");
  }
  Configure();
  // The game can also start without a splash screen.
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [this] { LoadLogoSplash(); });
  RecordLaunch();
  bool& isFirstStart = GetService<FirstStartInProcess>().isFirst;
  if (isFirstStart) {
    isFirstStart = false;
    engine::Culture::SetCurrent(Brumbold::Locale::GetCultureInfo());
    GetService<GameAnalytics>().Initialise();
    // Don't send events before the player has given consent.
    GetService<GameAnalytics>().SetEventSubmission(false);
    if (firstSession_) {
      co_await WaitForRemoteConfiguration();
    }
  }
  co_await SceneInitialiser::OnStartRoutine();
}

void BaseTemplateInitialiser::RecordLaunch() {
  engine::PreferenceStore& store = GetService<engine::PreferenceStore>();
  firstSession_ = !store.HasKey(launchedKey);
  Brumbold::PreferencesHelper::SetBoolean(launchedKey, true);
  if (firstSession_) {
    store.SetString(firstSessionVersionKey, GetService<engine::ApplicationFacts>().version);
  }
}

engine::Routine BaseTemplateInitialiser::WaitForRemoteConfiguration() {
  bool arrived = false;
  const engine::Subscription updated =
      GetService<GameAnalytics>().RemoteConfigurationUpdated().Subscribe(
          [&arrived] { arrived = true; });
  float waitedSeconds = 0;
  while (!arrived && waitedSeconds < remoteConfigurationTimeout) {
    waitedSeconds += GetService<engine::FrameTime>().unscaledDeltaTime;
    co_await engine::NextFrame();
  }
}

void BaseTemplateInitialiser::OnInitialise() {
  SceneInitialiser::OnInitialise();
  templateSaveGameManager_ = AcquireManager<Brumbold::TemplateSaveGameManager>();
  // On the first launch, GetFirstLaunchTime returns the current time. Save it for later launches.
  SetFirstLaunchTime(GetFirstLaunchTime());

  // Handle the link that started the game, if there is one, and all links that arrive later.
  RegisterDeepLink(
      GetService<engine::DeviceFacts>().GetOr(&engine::DeviceFacts::GetLaunchIntentData, {}));
  deviceDeepLinks_ = GetService<engine::DeepLinks>().activated.Subscribe(
      [this](const std::string& url) { RegisterDeepLink(url); });

  // Create all managers, including those that this class doesn't use. Other code gets them through
  // GetManager.
  AcquireManager<Brumbold::Cache::CacheManager>();
  dataManager_ = AcquireManager<TemplateDataManager>();
  uiManager_ = AcquireManager<TemplateUiManager>();
  analyticsManager_ = AcquireManager<TemplateAnalyticsManager>();
  const auto gameExperiments = AcquireManager<GameExperimentManager>();
  AcquireManager<Brumbold::SocialManager>();
  AcquireManager<Brumbold::ScreenCaptureManager>();
  AcquireManager<Brumbold::LocalNotifications::LocalNotificationManager>();
  iapManager_ = AcquireManager<TemplateIapManager>();
  AcquireManager<GameStoreManager>();
  AcquireManager<Brumbold::KeyboardManager>();
  AcquireManager<Brumbold::Ui::UiRenderTextureManager>();
  AcquireManager<Brumbold::TouchManager>();
  advertManager_ = AcquireManager<TemplateAdvertManager>();
  AcquireManager<Brumbold::Ui::UiSoundManager>();

  RequestInstallReferrer();
  GetBaseExperimentManager()->Initialise([gameExperiments] { gameExperiments->Initialise(); });
  uiManager_->SetDataMananger(dataManager_);
}

void BaseTemplateInitialiser::OnActivate() {
  SceneInitialiser::OnActivate();
  if (logoSplash_) {
    logoSplash_->SetVersionText(GetVersionText());
  }
}

void BaseTemplateInitialiser::OnAssetLoadingComplete(const SceneReference& scene) {
  if (scene == nullptr) {
    throw engine::InvalidOperationError("The assets of the scene \"" + GetScene()->GetName() +
                                        "\" could not be loaded.");
  }
  SceneInitialiser::OnAssetLoadingComplete(scene);
}

void BaseTemplateInitialiser::OnLoadingComplete() {
  SceneInitialiser::OnLoadingComplete();
  // The game manager, which removes the splash, only starts when the asset scene is loaded. Without
  // an asset scene, the splash would stay forever.
  if (GetAssetScene() == nullptr) {
    throw engine::InvalidOperationError("The initialiser of the scene \"" + GetScene()->GetName() +
                                        "\" needs its assetSceneName.");
  }
}

void BaseTemplateInitialiser::Restart() {
  if (restart_ == nullptr || !restart_->IsRunning()) {
    restart_ = StartRoutine(RunRestart());
  }
}

engine::Routine BaseTemplateInitialiser::RunRestart() {
  const engine::Ref<Brumbold::SceneManager> sceneManager = GetSceneManager();
  co_await engine::Until([&sceneManager] { return !sceneManager->IsBusy(); });
  const engine::Ref<engine::Object> self(this);
  // Restart even if writing to disk fails, because the restarted game reads the preferences from
  // memory.
  engine::CatchAndLog(self, [] { GetService<engine::PreferenceStore>().Flush(); });
  engine::CatchAndLog(self, [this] {
    LoadLogoSplash();
    // Keep the splash until the game has restarted.
    GetService<engine::Scenes>().KeepAcrossScenes(logoSplash_->GetSceneObject());
  });
  engine::CatchAndLog(self, [&sceneManager] { sceneManager->LoadScene("Restart"); });
  // If the "Restart" scene loads, this routine is stopped together with the current scene. So the
  // lines below only run if loading fails.
  co_await engine::Until([&sceneManager] { return !sceneManager->IsBusy(); });
  UnloadLogoSplash();
}

void BaseTemplateInitialiser::LoadLogoSplash() {
  // After a restart, the splash already exists.
  logoSplash_ = GetService<engine::Scenes>().FindComponent<LogoSplash>();
  if (logoSplash_) {
    return;
  }
  const std::string& path = runtimeConfiguration_->logoSplashPrefab;
  const auto prefab = GetService<engine::ResourceLibrary>().Load<LogoSplash>(path);
  if (!prefab) {
    throw engine::KeyNotFoundError("There is no splash " + path + ".");
  }
  logoSplash_ = engine::InstantiateAs(prefab);
}

void BaseTemplateInitialiser::UnloadLogoSplash() {
  if (logoSplash_) {
    engine::Destroy(logoSplash_->GetSceneObject());
    logoSplash_ = nullptr;
    // Free the prefab too. It is still loaded, so Load only returns it.
    engine::ResourceLibrary& resources = GetService<engine::ResourceLibrary>();
    resources.Unload(resources.Load<LogoSplash>(runtimeConfiguration_->logoSplashPrefab));
  }
}

void BaseTemplateInitialiser::OnInitialisationException(const std::exception_ptr& exception,
                                                        const std::string& marker) {
  SceneInitialiser::OnInitialisationException(exception, marker);
  if (runtimeConfiguration_ && logoSplash_ && !runtimeConfiguration_->supportEmail.empty()) {
    logoSplash_->BootError([this, exception, marker] { SendCrashReport(exception, marker); });
  }
}

void BaseTemplateInitialiser::SendCrashReport(const std::exception_ptr& exception,
                                              const std::string& marker) const {
  // The splash exists, because only its button calls this function.
  logoSplash_->ShowSupportAddress(runtimeConfiguration_->supportEmail);
  // Use the plain version text, without the suffix that a derived class may add.
  const std::string versionText = BaseTemplateInitialiser::GetVersionText();
  const std::string subject =
      "Crash report for " + GetService<engine::ApplicationFacts>().productName + " on " +
      Brumbold::ApplicationHelper::GetReportedPlatform() + " (" + versionText + ")";
  Brumbold::Helper::EmailHelper::SendEmail(
      runtimeConfiguration_->supportEmail, subject,
      Brumbold::TemplateSaveGameManager::Export(exception, marker));
}

void BaseTemplateInitialiser::PrepareLoadAssets(std::function<void(bool)> completionAction) {
  RequestTracking([this, completionAction = std::move(completionAction)] {
    SceneInitialiser::PrepareLoadAssets(completionAction);
  });
}

void BaseTemplateInitialiser::RequestTracking(std::function<void()> onComplete) {
  if (!advertManager_->IsRequestingTrackingOnLaunch()) {
    onComplete();
    return;
  }
  // The advert manager calls the action whenever the game resumes, but the player is asked only
  // once.
  const auto wasRequested = std::make_shared<bool>(false);
  identifierReady_ =
      advertManager_->RegisterIdentifierReadyAction([this, wasRequested, onComplete] {
        if (!*wasRequested) {
          *wasRequested = true;
          ShowTrackingRequest(onComplete);
        }
      });
}

void BaseTemplateInitialiser::ShowTrackingRequest(const std::function<void()>& onComplete) {
  const auto prefab = GetService<engine::ResourceLibrary>().Load<TrackingRequest>(
      "Tracking/prefab_trackingrequest");
  // Don't ask if the device has an advertising identifier anyway, or already allows tracking.
  if (!prefab || advertManager_->IsIdentifierSupported() || advertManager_->IsTrackingEnabled()) {
    onComplete();
    return;
  }
  const engine::Ref<TrackingRequest> request = engine::InstantiateAs(prefab);
  request->Initialise(advertManager_);
  request->Activate(onComplete);
}

void BaseTemplateInitialiser::RequestInstallReferrer() {
  Brumbold::InstallReferrer::Activate([self = engine::Ref<BaseTemplateInitialiser>(this)](
                                          Brumbold::InstallReferrer::Result& result) {
    // The app store may answer after this scene has been destroyed.
    if (!self || !self->analyticsManager_) {
      return;
    }
    // Catch errors, because the game must continue even if the referrer is invalid.
    engine::CatchAndLog(self, [&] {
      const std::string& key = self->runtimeConfiguration_->facebookReferrerKey;
      if (result.facebook && !key.empty()) {
        result.facebook->Decode(key);
      }
      self->analyticsManager_->LogInstallReferrer(result);
    });
  });
}

engine::Subscription BaseTemplateInitialiser::RegisterDeepLinkAction(DeepLinkAction action) {
  // Copy the list, because the action may register further links.
  for (const engine::Uri& link : std::vector(deepLinkList_)) {
    action(link, firstSession_);
  }
  return onDeepLink_.Subscribe(std::move(action));
}

void BaseTemplateInitialiser::RegisterDeepLink(std::string_view url) {
  const std::optional<engine::Uri> link = engine::Uri::TryParse(url);
  if (!link || link->GetScheme() != runtimeConfiguration_->GetDeepLinkScheme()) {
    return;
  }
  // Keep the link for listeners that register later.
  deepLinkList_.push_back(*link);
  // Any application can send links, so errors must not disturb the game.
  engine::CatchAndLog(engine::Ref<engine::Object>(this),
                      [&] { onDeepLink_.Raise(*link, firstSession_); });
}

double BaseTemplateInitialiser::GetLocalEpochSeconds() {
  return GetService<engine::Clock>().GetLocalNow().ToUnixSeconds();
}

double BaseTemplateInitialiser::GetFirstLaunchTime() const {
  return ReadSavedDouble(*templateSaveGameManager_, firstLaunchTimeKey, GetLocalEpochSeconds());
}

void BaseTemplateInitialiser::SetFirstLaunchTime(double seconds) {
  templateSaveGameManager_->SetDouble(firstLaunchTimeKey, seconds);
}

double BaseTemplateInitialiser::GetLocalDayEpochSeconds() const {
  return (std::floor(GetLocalEpochSeconds() / secondsPerDay) + GetDebugOffsetDays()) *
         secondsPerDay;
}

int BaseTemplateInitialiser::GetDebugOffsetDays() const {
  return ReadSavedInt(*templateSaveGameManager_, debugOffsetDaysKey);
}

void BaseTemplateInitialiser::SetDebugOffsetDays(int days) {
  templateSaveGameManager_->SetInt(debugOffsetDaysKey, days);
}

std::string BaseTemplateInitialiser::GetPlayerId() const {
  // Use the saved ID if there is one, because the device's ID may have changed since.
  std::string id = ReadSavedString(*templateSaveGameManager_, playerIdKey);
  if (id.empty()) {
    id = GetDeviceId();
    // Don't store an empty ID, because the device may provide its ID later.
    if (!id.empty()) {
      templateSaveGameManager_->SetString(playerIdKey, id);
    }
  }
  return id;
}

std::string BaseTemplateInitialiser::GetDeviceId() const {
  return GetService<engine::DeviceFacts>().GetOr(&engine::DeviceFacts::GetSecureId, {});
}

bool BaseTemplateInitialiser::ApplicationInstalled(std::string_view applicationIdentifier,
                                                   std::string_view /*deepLinkIdentifier*/,
                                                   std::string_view /*schemePrefix*/) const {
  try {
    return GetService<engine::DeviceFacts>().IsPackageInstalled(applicationIdentifier);
  } catch (const engine::InvalidOperationError&) {
    // The device does not tell which applications are installed.
    return false;
  }
}

std::string BaseTemplateInitialiser::GetVersionText() const {
  return "v" + GetService<engine::ApplicationFacts>().version +
         Brumbold::ApplicationInfo::GetBuildNumberSuffix();
}

std::string BaseTemplateInitialiser::GetSegment() const {
  const std::string defaultSegment = "default";
  if (!templateMetaData_) {
    return defaultSegment;
  }
  const std::string tier = FindTier(*templateMetaData_);
  const int day = GetDayNumber(GetLocalEpochSeconds() - GetFirstLaunchTime());
  const auto secondsSinceVideo =
      engine::SaturatingCast<std::int64_t>(advertManager_->GetTimeSinceVideoRewardComplete());
  const std::map<int, int> videoCounts = advertManager_->GetDailyVideoRewardCount();
  for (const auto& row : templateMetaData_->GetDataStorage<MetaDataStorageTemplateSegment>()) {
    if (row->CheckRequirements(tier, day, iapManager_->HasPurchases(), videoCounts,
                               secondsSinceVideo)) {
      return row->id;
    }
  }
  return defaultSegment;
}

}  // namespace Template
