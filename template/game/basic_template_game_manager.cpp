#include "template/game/basic_template_game_manager.h"

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/real_time.h"
#include "template/configuration/runtime_configuration.h"
#include "template/game/base_template_initialiser.h"
#include "template/game/basic_template_game_manager_asset.h"
#include "template/game/save_messages.h"
#include "template/game/simulated_adverts.h"
#include "template/panels/template_panels.h"
#include "template/panels/template_ui_manager.h"
#include "template/store/template_iap_manager.h"

namespace Template {

void BasicTemplateGameManager::Describe(engine::TypeBuilder<BasicTemplateGameManager>& type) {
  type.Base<BaseTemplateGameManager>();

  using Manager = BasicTemplateGameManager;
  // Adds a button to the debug menu. The menu only knows options with values, so this is a Boolean
  // option that calls `act` whenever it is set.
  const auto addDebugOption = [&type](const char* property, const char* name,
                                      void (*act)(IGamePanels&)) {
    type.Property(
            property, [](const Manager&) { return false; },
            [act](Manager& manager, bool) { act(manager.GetPanels()); })
        .SerialisedOnly()
        .Mark(Brumbold::DebugManager::OptionAttribute{.name = name});
  };
  addDebugOption("DebugShowTestMessage", "Template/Test Message/Show", [](IGamePanels& panels) {
    panels.ShowMessage("Test Message", "This is a debug test message", "OK");
  });
  addDebugOption("DebugShowChangelog", "Template/Test Message/Show Changelog",
                 [](IGamePanels& panels) { panels.ShowChangelog(nullptr); });
  addDebugOption("DebugHideTestMessage", "Template/Test Message/Hide",
                 [](IGamePanels& panels) { panels.HideMessage(); });
}

BasicTemplateGameManager::BasicTemplateGameManager() = default;
BasicTemplateGameManager::~BasicTemplateGameManager() = default;

std::unique_ptr<IGamePanels> BasicTemplateGameManager::CreatePanels() {
  return std::make_unique<TemplatePanels>(
      *this,
      TemplatePanels::Managers{.ui = GetUiManager(),
                               .adverts = GetAdvertManager(),
                               .saves = GetTemplateInitialiser()->GetSaveGameManager()},
      GetRuntimeConfiguration()->dataProtectionEmail);
}

engine::Ref<Brumbold::AssetManagement::AssetManager> BasicTemplateGameManager::GetAssetManager()
    const {
  return GetTemplateInitialiser()->GetAssetManager();
}
engine::Ref<Brumbold::DebugManager> BasicTemplateGameManager::GetDebugManager() const {
  return GetTemplateInitialiser()->GetDebugManager();
}

void BasicTemplateGameManager::LogAnalytics(std::string eventName,
                                            Brumbold::Analytics::EventData eventData) {
  GetAnalyticsManager()->LogGameEvent(std::move(eventName), std::move(eventData));
}

IGamePanels::BusyBlocker BasicTemplateGameManager::SetBusy(IGamePanels::Cover cover,
                                                           const std::string& message) {
  return panels_->SetBusy(cover, message);
}

void BasicTemplateGameManager::RestartTemplate() {
  // Block the game until this scene's panels are gone.
  restartBlocker_ = SetBusy(IGamePanels::Cover::Transparent);
  BaseTemplateGameManager::RestartTemplate();
  StartRoutine(UnblockIfRestartFails());
}

engine::Routine BasicTemplateGameManager::UnblockIfRestartFails() {
  const engine::Ref<Brumbold::SceneManager> scenes = GetTemplateInitialiser()->GetSceneManager();
  // If the restart succeeds, OnDeactivate stops this routine during the wait.
  co_await engine::Until([&scenes] { return !scenes->IsBusy(); });
  restartBlocker_.reset();
}

void BasicTemplateGameManager::OnInitialise() {
  BaseTemplateGameManager::OnInitialise();
  panels_ = CreatePanels();
  soundMute_ = std::make_unique<SoundMute>();
  const auto asset = LoadAsset<BasicTemplateGameManagerAsset>();
  if (engine::GetService<engine::ApplicationFacts>().insideEditor ||
      (asset && asset->showDebugAdverts)) {
    simulatedAdverts_ = std::make_unique<SimulatedAdverts>(*this);
  }
  // Check again whether the banner may be shown, but keep the game's own choice.
  noAdsPurchased_ =
      GetIapManager()->OnNoAdsPurchased().Subscribe([this] { SetBannerVisible(!bannerHidden_); });
  if (GetTemplateInitialiser()->IsFirstSession()) {
    panels_->SkipChangelog();
    // Save immediately. If the start-up were interrupted before that, the next launch would show
    // the changelog, because it does not count as the first session any more.
    GetSaveGameManager().Save();
  }
  advertVisible_ = GetAdvertManager()->AdvertVisiblityHasChanged().Subscribe(
      [this](bool visible) { OnAdvertVisible(visible); });
}

void BasicTemplateGameManager::OnActivate(bool firstActivation) {
  BaseTemplateGameManager::OnActivate(firstActivation);
  advertAvailable_ = GetAdvertManager()->AdvertHasBecomeAvailable().Subscribe(
      [this](AdType type, bool available) { OnAdvertManagerAdvertAvailable(type, available); });
}

void BasicTemplateGameManager::OnDeactivate() {
  advertAvailable_.End();
  // Stop all routines, such as an unfinished start-up, because their scene is being replaced.
  StopAllRoutines();
  // UnblockIfRestartFails has been stopped, too.
  restartBlocker_.reset();
  BaseTemplateGameManager::OnDeactivate();
}

void BasicTemplateGameManager::OnShutdown() {
  advertVisible_.End();
  identifierReady_.End();
  noAdsPurchased_.End();
  simulatedAdverts_.reset();
  // Restore the volume if an advert is still muting the game. Otherwise, the game would stay silent
  // after a restart.
  soundMute_.reset();
  panels_.reset();
  BaseTemplateGameManager::OnShutdown();
}

void BasicTemplateGameManager::OnLoadSceneAssets(
    const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) {
  BaseTemplateGameManager::OnLoadSceneAssets(parentHandle);
  panels_->Load(parentHandle);
}

void BasicTemplateGameManager::SetupScene(const SceneReference& /*scene*/) {
  SetupNotifications();
}

void BasicTemplateGameManager::OnAssetLoadingComplete(const SceneReference& scene) {
  BaseTemplateGameManager::OnAssetLoadingComplete(scene);
  // The game must start even if the adverts fail.
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [this] {
    const Action onFailed;
    GetAdvertManager()->Activate([this] { RequestAdverts(); }, onFailed);
  });
  StartRoutine(WaitForInitialise(scene));
}

engine::Routine BasicTemplateGameManager::WaitForInitialise(SceneReference scene) {
  // The time limit for the two loops below that wait for the advert service.
  const double abortTime = GetRealTimeSinceStartup() + GetMaximumAdvertWaitTime();
  const engine::Ref<TemplateAdvertManager> adverts = GetAdvertManager();
  if (adverts->IsAvailable()) {
    while (!adverts->IsActivated() && !adverts->HasFailed() &&
           GetRealTimeSinceStartup() < abortTime) {
      co_await engine::NextFrame();
    }
    engine::CatchAndLog(engine::Ref<engine::Object>(this), [this] { ApplyStoredConsent(); });
    // No time limit: wait for the player's choice.
    while (loadingGdpr_ || IsShowingGdpr()) {
      co_await engine::NextFrame();
    }
    while (adverts->GetRequestCount() > 0 && GetRealTimeSinceStartup() < abortTime) {
      co_await engine::NextFrame();
    }
  }
  co_await engine::NextFrame();

  const engine::Ref<BaseTemplateInitialiser> initialiser = GetTemplateInitialiser();
  try {
    while (!CanStartGame()) {
      co_await engine::NextFrame();
    }
    gameStartTime_ = static_cast<float>(GetRealTimeSinceStartup());
    SetupScene(scene);
    while (!IsGameReady()) {
      co_await engine::NextFrame();
    }
    InitialiseNotificationManager();
    ScheduleReminderNotifications();
    OnLoadComplete();
  } catch (...) {
    initialiser->InitialisationException(std::current_exception());
    throw;
  }
  initialiser->UnloadLogoSplash();
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [this] {
    if (GetInitialiser()->GetManager<Brumbold::TemplateSaveGameManager>()->IsGameLost()) {
      ShowDamagedGameMessage(*this);
    } else {
      panels_->ShowChangelog(nullptr);
    }
  });
}

}  // namespace Template
