#include "game/idle/idle_game_manager.h"

#include <string_view>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/clock.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/club/skill_points.h"
#include "game/economy/deferred_change.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/income.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/absence_tracker.h"
#include "game/idle/campaign.h"
#include "game/idle/game_scene.h"
#include "game/idle/home_team.h"
#include "game/idle/hud.h"
#include "game/idle/menus.h"
#include "game/idle/played_matches.h"
#include "game/idle/rate_prompt.h"
#include "game/idle/rewarded_placements.h"
#include "game/idle/sessions.h"
#include "game/idle/settings.h"
#include "game/idle/skill_timer.h"
#include "game/idle/social_prompts.h"
#include "game/idle/state_changes.h"
#include "game/idle/world_input.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/idle_template_initialiser.h"

namespace Game {

namespace {

constexpr std::string_view walkSpeedItem = "walkspeed";

}  // namespace

ENGINE_REGISTER_TYPE(IdleGameManager);

std::string IdleGameManager::GetDebugInfoText() const {
  const std::string text = IdleGame::GetDebugInfoText();
  const auto experiment =
      GetInitialiser().As<Template::IdleTemplateInitialiser>()->GetCurrentExperiment();
  if (!experiment->GetMode()) {
    return text;
  }
  return experiment->GetModeName() + "/" + text + "." + experiment->GetHash();
}

std::optional<Template::ExperimentMode> IdleGameManager::GetExperimentMode() const {
  return GetInitialiser()
      .As<Template::IdleTemplateInitialiser>()
      ->GetCurrentExperiment()
      ->GetMode();
}

bool IdleGameManager::GetUpgradeSubtitle(IdleUpgrade upgrade, std::string& subtitle) const {
  const std::string key = Brumbold::Localisation::LocalisationHelper::FormatLocalisationKey(
      "idle", "level_prefix_" + engine::GetEnumerationName(upgrade));
  // ConvertLocalisationText returns the key itself if there is no translation.
  subtitle = GetDataManager()->ConvertLocalisationText(key);
  return subtitle != key;
}

void IdleGameManager::OnInitialise() {
  IdleGame::OnInitialise();
  SetupData();
  settings->Apply();
  // If no first day is saved yet, GetFirstLaunchDay returns today. Save it, so that it stays the
  // first day.
  sessions->SetFirstLaunchDay(sessions->GetFirstLaunchDay());
  InitialiseRateApp();
  videoAvailability_ = VideoRewardAvailabilityHasChanged().Subscribe([this](bool available) {
    stateChanges->RequestRefresh();
    placements->OnVideoRewardAvailabilityChange(available);
  });
}

void IdleGameManager::InitialiseRateApp() {
  const auto translate = [this](const char* key) {
    return std::string(engine::Trim(Localise(key, "idle")));
  };
  engine::GetService<RatePrompt>().Configure(
      "market://details?id=" + engine::GetService<engine::ApplicationFacts>().identifier,
      {.title = translate("rate_title"),
       .message = translate("rate_message"),
       .rate = translate("rate_ok"),
       .postpone = translate("rate_postpone"),
       .reject = translate("rate_reject")});
}

void IdleGameManager::OnRegister() {
  IdleGame::OnRegister();
  ioManager_ = GetInitialiser()->AcquireManager<Template::IdleTemplateIoManager>();
  using Video = Template::BrumboldIoManager::VideoReference;
  promotionAvailable_ =
      ioManager_->CrossPromotionIsAvailable().Subscribe([this](const Video& video) {
        if (IMainScreen* const screen = hud->GetMainScreen()) {
          screen->ShowCrossPromotion(Brumbold::Cache::CacheUrl(video->url, "CrossPromotion",
                                                               std::to_string(video->creativeId)),
                                     video->linkUrl, video->impressionAction, video->clickedAction);
        }
      });
  promotionFinished_ = ioManager_->CrossPromotionHasFinished().Subscribe([this](const Video&) {
    if (IMainScreen* const screen = hud->GetMainScreen()) {
      screen->HideCrossPromotion();
    }
  });
}

void IdleGameManager::OnLoadSceneAssets(
    const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) {
  IdleGame::OnLoadSceneAssets(parentHandle);
  const MainScreenLoader& loader = engine::GetService<MainScreenLoader>();
  if (loader.load) {
    loader.load(this, parentHandle,
                [this](const std::shared_ptr<IMainScreen>& screen) { hud->SetMainScreen(screen); });
  }
  scene->LoadStadium(parentHandle);
}

void IdleGameManager::SetupScene(const SceneReference& firstScene) {
  ThrowIfSceneMissing();
  IdleGame::SetupScene(firstScene);

  RecordSetupStep("RootSceneObjectList");
  const GameScene::Roots roots = firstScene->GetRootSceneObjectList();
  scene->FindControllersInFirstScene(roots);
  worldInput->SetInputEnabled(true);
  SetupScreens();
  RecordFirstBoot();
  scene->Setup(roots);
  SubscribeToChanges();
  RecordSetupStep("RegisterForUpdate");
  RegisterForUpdate(Brumbold::Execution::UpdateType::Update);
  ShowInterstitialsAfterMenus();
  WelcomePlayer();

  homeTeam->GenerateTeamName();
  // When the player comes back, they see the results of simulated matches. These are created when
  // the app is paused. Create them now if there are none, because the app may be killed without a
  // pause.
  if (!playedMatches->HasOfflineResults()) {
    playedMatches->SimulateOfflineMatches();
  }
  if (scene->GetTutorialController()) {
    scene->GetTutorialController()->SetActive(this);
    scene->GetTutorialController()->Setup();
  }
}

// Stops the start of the game if a scene couldn't be loaded. Otherwise, the player would see black
// ground or no buttons.
void IdleGameManager::ThrowIfSceneMissing() const {
  if (!scene->HasStadium()) {
    throw engine::InvalidOperationError("The stadium could not be loaded.");
  }
  if (engine::GetService<MainScreenLoader>().load && hud->GetMainScreen() == nullptr) {
    throw engine::InvalidOperationError("The main screen could not be loaded.");
  }
}

void IdleGameManager::RecordSetupStep(std::string step) {
  GetInitialiser()->SetInitialisationMarker(std::move(step));
}

void IdleGameManager::SetupScreens() {
  RecordSetupStep("SetupCurrencyEarnTransform");
  if (hud->GetMainScreen() != nullptr) {
    hud->GetMainScreen()->SetupCurrencyEarnTransform();
  }
  RecordSetupStep("GameMenuController.Setup");
  if (scene->GetGameMenuController()) {
    scene->GetGameMenuController()->Setup(this);
  }
}

void IdleGameManager::RecordFirstBoot() {
  if (sessions->IsFirstBoot()) {
    const engine::DateTime now = engine::GetService<engine::Clock>().GetLocalNow();
    sessions->SetFirstBootDate(now);
    LogDesignEvent({"First Play", now.Format("yyyy_MM_dd")});
  }
}

void IdleGameManager::WelcomePlayer() {
  RecordSetupStep("ApplyDeferredCurrencies");
  wallet->ApplyDeferredCurrencies();
  RecordSetupStep("Online");
  Online();
}

void IdleGameManager::SubscribeToChanges() {
  RecordSetupStep("HardCurrencyItemHasChangedLevel");
  itemLevels_ =
      hardCurrencyItems->HardCurrencyItemHasChangedLevel().Subscribe([](const auto& item, int) {
        if (item->HasIdentifier(walkSpeedItem)) {
          engine::GetService<Visitors>().RefreshWalkSpeeds();
        }
      });
  worldWillChange_ = worlds->WorldWillChange().Subscribe([this] {
    // Pay the money and save the buildings while the old world is still the current one.
    wallet->ApplyDeferredCurrencies();
    SaveBuildings();
  });
  worldChanges_ = worlds->WorldHasChanged().Subscribe([this](int, int) {
    // Show the buildings of the new world. The scene isn't reloaded, because all worlds use the
    // same one.
    if (const engine::Ref<IBuildingsController>& buildings = scene->GetBuildingsController()) {
      buildings->ResetAllBuildings();
      buildings->RefreshBuiltBuildings();
    }
  });
  productProcessed_ = income->ProductHasProcessed().Subscribe(
      [](int, double amount, const engine::Ref<engine::Object>& source) {
        if (const engine::Ref<IVisitor> visitor = source.As<IVisitor>()) {
          visitor->ShowCollectedMoney(Brumbold::Ui::UiTextFormat::ShortValue(amount));
          visitor->AddProductProcessedEarnings(amount);
        }
      });
}

void IdleGameManager::ShowInterstitialsAfterMenus() {
  RecordSetupStep("GameMenuController.TransitionDoneAction");
  if (scene->GetGameMenuController()) {
    menuTransitions_ = scene->GetGameMenuController()->TransitionDoneAction().Subscribe(
        [this](const engine::Ref<IGameMenu>& openMenu) {
          if (!openMenu) {
            ShowInterstitial(Template::AdvertServedReason::CloseMenu);
          }
        });
  }
}

Brumbold::Execution::UpdateState IdleGameManager::OnUpdate() {
  ioManager_->Check();
  switch (absenceTracker->Update()) {
    case AbsenceTracker::UpdateResult::NothingSaved:
      break;
    case AbsenceTracker::UpdateResult::Saved:
      // Save now how much longer the campaign lets the player earn money while they are away,
      // because they may leave at any moment.
      campaign->UpdateCampaignOfflineTime();
      break;
    case AbsenceTracker::UpdateResult::WasAway:
      Online();
      break;
  }
  SaveIfNeeded();
  return Brumbold::Execution::UpdateState::Updating;
}

void IdleGameManager::OnFrame() {
  IdleGame::OnFrame();
  if (absenceTracker->HasComeOnline()) {
    skillTimer->Run();
  }
  worldInput->DetectTap();
}

void IdleGameManager::OnLateFrame() {
  IdleGame::OnLateFrame();
  // GetSaveGameManager needs the initialiser, which doesn't exist during a restart.
  if (absenceTracker->HasComeOnline() && GetInitialiser()) {
    stateChanges->Update(GetSaveGameManager().GetChangeCount());
  }
}

void IdleGameManager::OnPause(bool paused) {
  IdleGame::OnPause(paused);
  // The saved time is the start of the player's absence. Don't overwrite it until Online() has paid
  // them for this absence.
  if (absenceTracker->HasComeOnline()) {
    if (paused) {
      skillTimer->Save();
      SaveBuildings();
      wallet->LogAccumulatedProduct();
      absenceTracker->SaveLastSeen();
    } else {
      Online();
    }
    campaign->UpdateCampaignOfflineTime();
  }
  // Simulate new matches, whose results the player will see after the next absence. Also do this
  // when they return, because the app may later be killed without a pause.
  playedMatches->SimulateOfflineMatches();
}

void IdleGameManager::Online() {
  // This is called when the game starts, and whenever the player comes back to it.
  // EndAbsence marks the absence as paid. Don't save the game between this call and the payment.
  // Otherwise, the player would lose the money if the game were killed.
  const OfflinePay::Absence absence = absenceTracker->EndAbsence();
  sessions->CountSession(absence.measured, GetAnalyticsManager()->GetSessionTimeout());
  DismissDisplayedNotifications();

  if (absence.paid >= 1) {
    PayForAbsence(absence);
  }
  skillPoints->CatchUpSkillPoints(absence.measured);
  skillTimer->Load();
}

void IdleGameManager::PayForAbsence(const OfflinePay::Absence& absence) {
  const OfflineReward reward = offlinePay->UpdateOfflineEarnings(absence.paid);
  const double amount = reward->GetAmount();
  const engine::Ref<ITutorialController>& tutorial = scene->GetTutorialController();
  const bool canShowPopup = absence.paid >= tuning->GetGlobals()->minimumOfflineTime &&
                            !GetAdvertManager()->DisplayingAdvert(AdType::VideoReward) &&
                            !(tutorial && tutorial->IsRunning());
  if (canShowPopup) {
    // The popup pays the player.
    offlineHasEnded_.Raise(absence.paid, reward, absence.measured, absence.maximum);
    socialPrompts->SetHasBeenOffline(true);
  } else {
    reward->Release();
  }
  wallet->LogCurrencySource("Offline", std::to_string(absence.paid), amount);
}

engine::Subscription IdleGameManager::RegisterOfflineHasEndedAction(std::function<void()> action) {
  return OfflineHasEnded().Subscribe(
      [action = std::move(action)](int, const OfflineReward&, int, int) { action(); });
}

void IdleGameManager::OnApplicationQuit() {
  IdleGame::OnApplicationQuit();
  SaveBuildings();
}

void IdleGameManager::OnDeactivate() {
  IdleGame::OnDeactivate();
  // Stop the updates until SetupScene registers for them again.
  if (IsRegisteredForUpdate(Brumbold::Execution::UpdateType::Update)) {
    UnregisterForUpdate(Brumbold::Execution::UpdateType::Update);
  }
  // Deactivate the stadium now. When the game restarts, the managers are shut down before the
  // scenes, and the stadium must not use them after that.
  scene->DeactivateStadium();
}

void IdleGameManager::OnShutdown() {
  SaveBuildings();
  videoAvailability_.End();
  IdleGame::OnShutdown();
}

void IdleGameManager::SetupNotifications() {
  IdleGame::SetupNotifications();
  for (const char* id : {"offline", "spin"}) {
    Template::NotificationChannel channel;
    channel.id = id;
    // These are localisation keys. RegisterNotificationChannel replaces them with the texts.
    channel.name = std::string(id) + "_name";
    channel.description = std::string(id) + "_description";
    RegisterNotificationChannel(std::move(channel));
  }
}

std::array<int, 3> IdleGameManager::GetReminderHours() const {
  const MetaDataStorageIdleGlobals& globals = *tuning->GetGlobals();
  return {globals.notification1THours, globals.notification2THours, globals.notification3THours};
}

void IdleGameManager::ShowEnableNotificationsRequest(const std::string& title,
                                                     const std::string& body,
                                                     const std::string& button) {
  if (const auto request = menus->OpenMenu("NotificationRequest").As<INotificationRequest>()) {
    request->SetText(title, body, button, "notifications");
  }
}

bool IdleGameManager::IsSoundEnabled() const {
  return settings->IsSoundEnabled();
}

void IdleGameManager::SetSoundEnabled(bool enabled) {
  settings->SetSoundEnabled(enabled);
}

void IdleGameManager::EarnEffectComplete(const engine::Ref<Template::EarnEffect>& effect) {
  Template::Pool::Recycle(effect);
  if (hud->GetMainScreen() != nullptr) {
    hud->GetMainScreen()->BounceCurrency();
  }
}

bool IdleGameManager::CanShowVideoReward(const std::string& placement) const {
  return IsNoAdsMode() || IdleGame::CanShowVideoReward(placement);
}

bool IdleGameManager::ShowVideoReward(Template::AdvertServedReason reason, Action onComplete,
                                      Action onCancelled, FailedAction onFailed,
                                      const std::string& placement) {
  // Players who have paid to see no adverts get the reward without a video.
  if (IsNoAdsMode()) {
    StartRoutine(RunInNextFrame(std::move(onComplete)));
    return true;
  }
  return IdleGame::ShowVideoReward(reason, std::move(onComplete), std::move(onCancelled),
                                   std::move(onFailed), placement);
}

void IdleGameManager::OnAdvertManagerAdvertAvailable(AdType type, bool available) {
  // Players who have paid to see no adverts get the rewards without a video, so the rewards are
  // always available to them.
  IdleGame::OnAdvertManagerAdvertAvailable(
      type, available || (type == AdType::VideoReward && IsNoAdsMode()));
}

}  // namespace Game
