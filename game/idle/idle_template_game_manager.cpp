/*
 * Runs the idle game as a whole: it loads the stadium, sets up its controllers, pays for time
 * away, saves, and passes menus and logs on to their owners. SetupScene wires what was loaded and
 * ends with the first Online call. From then on OnUpdate and OnPause notice absences and settle
 * them through Online again. Controllers found during the first load wait in idleControllerSet_
 * until SetupControllers reaches them, while later ones are set up at once. A world switch resets
 * the controllers, reloads the scene and restarts them.
 */
#include "game/idle/idle_template_game_manager.h"

#include <string_view>
#include <utility>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/platform/input.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/managed_behaviour.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/time/steady_time.h"
#include "game/club/skill_points.h"
#include "game/economy/areas.h"
#include "game/economy/deferred_change.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/offline_pay.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/attendance.h"
#include "game/idle/campaign.h"
#include "game/idle/idle_controller.h"
#include "game/idle/idle_game_manager.h"
#include "game/idle/match_hud.h"
#include "game/idle/rewarded_placements.h"
#include "game/idle/sessions.h"
#include "game/idle/settings.h"
#include "game/idle/social_prompts.h"
#include "game/idle/state_changes.h"
#include "game/nodes/main_menu_nodes.h"
#include "game/rules/tap_layer.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/idle_template_initialiser.h"
#include "template/store/template_iap_manager.h"

namespace Game {

namespace {

constexpr std::string_view walkSpeedItem = "walkspeed";

engine::Routine PlayUnlockEffectAfter(float seconds, engine::Ref<IBuilding> building) {
  co_await engine::RealSeconds(seconds);
  // The building may go away with its scene during the wait, so the reference is tested only now.
  if (building) {
    building->PlayUnlockEffect();
  }
}

}  // namespace

void IdleTemplateGameManager::Describe(engine::TypeBuilder<IdleTemplateGameManager>& type) {
  type.Base<BasicTemplateGameManager>();

  using Manager = IdleTemplateGameManager;
  // Adds a debug entry that can be read and set. The figure helper further down passes no setter,
  // so its entries can only be read.
  const auto option = [&type](const char* property, const char* name, auto get, auto set) {
    type.Property(property, get, set)
        .ExchangedOnly()
        .Mark(Brumbold::DebugManager::OptionAttribute{.name = name});
  };
  option(
      "DebugMoney", "Idle Template/Set Soft Currency",
      [](const Manager& manager) { return manager.wallet->GetCurrency(); },
      [](Manager& manager, double value) { manager.wallet->SetCurrency(value); });
  option(
      "DebugHardMoney", "Idle Template/Set Hard Currency",
      [](const Manager& manager) { return manager.wallet->GetHardCurrency(); },
      [](Manager& manager, double value) { manager.wallet->SetHardCurrency(value); });
  option(
      "DebugSkillPoints", "Idle Template/Set Skill Points",
      [](const Manager& manager) { return manager.skillPoints->GetSkillPoints(); },
      [](Manager& manager, int value) { manager.skillPoints->SetSkillPoints(value); });
  option(
      "MaxSoldiers", "Idle Template/Max Soldiers In Base",
      [](const Manager& manager) { return manager.GetMaxSoldiers(); },
      [](Manager& manager, int value) { manager.SetMaxSoldiers(value); });
  const auto figure = [&type](std::string property, std::string name, auto get) {
    type.Property(std::move(property), get)
        .ExchangedOnly()
        .Mark(Brumbold::DebugManager::OptionAttribute{.name = std::move(name)});
  };
  figure("CurrentSoldiers", "Idle Template/Current Soldiers In Base", [](const Manager&) {
    return engine::GetService<Visitors>().GetNumberOfActiveCharacters();
  });
  // Reading this pays nothing: it measures the span between the last leaving and the last return
  // once more.
  figure("DebugOffline", "Idle Template/Offline", [](const Manager& manager) {
    return OfflinePay::MeasureAbsence(manager.attendance_->GetLeftMoment(),
                                      manager.attendance_->GetReturnedMoment(), 0)
        .measured;
  });
  // Adds the same four figures for whichever clock the member pointer selects. With leaving at
  // 100, return at 160 and now at 200, Total is 200, Offline 60, Since Offline 100 and Since
  // Online 40.
  const auto times = [&figure](const std::string& property, const std::string& menu,
                               double OfflinePay::Moment::*clock) {
    const std::string path = "Idle Template/" + menu;
    figure(property + "Total", path + "/Total",
           [clock](const Manager&) { return Attendance::GetNow().*clock; });
    figure(property + "Offline", path + "/Offline", [clock](const Manager& manager) {
      return manager.attendance_->GetReturnedMoment().*clock -
             manager.attendance_->GetLeftMoment().*clock;
    });
    figure(property + "SinceOffline", path + "/Since Offline", [clock](const Manager& manager) {
      return Attendance::GetNow().*clock - manager.attendance_->GetLeftMoment().*clock;
    });
    figure(property + "SinceOnline", path + "/Since Online", [clock](const Manager& manager) {
      return Attendance::GetNow().*clock - manager.attendance_->GetReturnedMoment().*clock;
    });
  };
  times("DebugTime", "Wall Time", &OfflinePay::Moment::realTime);
  times("DebugUptime", "Uptime", &OfflinePay::Moment::uptime);
  // These open a popup, whatever is set.
  option(
      "DebugForceCampaignDialog", "Idle Template/Force Ad Campaign Dialog",
      [](const Manager&) { return false; }, [](Manager& manager, bool) { manager.ShowCampaign(); });
  option(
      "DebugForceDiscordDialog", "Idle Template/Force Discord Dialog",
      [](const Manager&) { return false; },
      [](Manager& manager, bool) {
        // These setters change the real state of socialPrompts, so the flags stay changed after
        // the forced dialog.
        manager.socialPrompts->SetSeenJoinDiscord(false);
        manager.socialPrompts->SetHasBeenOffline(true);
        manager.socialPrompts->ShowSocialDialog(manager.GetMainScreen());
      });
  option(
      "DebugForceReviewDialog", "Idle Template/Force Review Dialog",
      [](const Manager&) { return false; },
      [](Manager& manager, bool) {
        manager.socialPrompts->SetSeenJoinDiscord(true);
        manager.socialPrompts->SetReviewLastSeenDay(0);
        manager.socialPrompts->ShowSocialDialog(manager.GetMainScreen());
      });
}

// Members are built in the order of their declaration, and socialPrompts takes *sessions, so
// sessions must be declared ahead of it. Several parts also receive this manager before it is
// finished: their constructors may keep the reference, but calling back through it could reach
// members that do not exist yet.
IdleTemplateGameManager::IdleTemplateGameManager()
    : IdleEconomy(static_cast<EconomyHost&>(*this)),
      sessions(std::make_unique<Sessions>(*this, *tuning)),
      campaign(std::make_unique<Campaign>(*this)),
      socialPrompts(std::make_unique<SocialPrompts>(*this, *sessions)),
      matchHud(std::make_unique<MatchHud>(*this)),
      stateChanges(std::make_unique<StateChanges>()),
      placements(std::make_unique<RewardedPlacements>(*this)),
      settings(std::make_unique<Settings>(*this)),
      attendance_(std::make_unique<Attendance>(*this)) {
}

// Deleting through unique_ptr needs complete types, and the headers of the owned parts are
// included here.
IdleTemplateGameManager::~IdleTemplateGameManager() = default;

engine::Ref<IdleGameManager> IdleTemplateGameManager::GetThisGame() {
  return engine::Ref<IdleTemplateGameManager>(this).As<IdleGameManager>();
}

engine::Ref<Template::IdleTemplateInitialiser> IdleTemplateGameManager::GetIdleInitialiser() const {
  return GetInitialiser().As<Template::IdleTemplateInitialiser>();
}

std::optional<Template::ExperimentMode> IdleTemplateGameManager::GetExperimentMode() const {
  return GetIdleInitialiser()->GetCurrentExperiment()->GetMode();
}

std::string IdleTemplateGameManager::GetDebugInfoText() const {
  const std::string text = BasicTemplateGameManager::GetDebugInfoText();
  const auto experiment = GetIdleInitialiser()->GetCurrentExperiment();
  // With a mode named "B", a base text of "1.2" and a hash of "ab" this gives "B/1.2.ab". Without
  // a mode the base text stands alone.
  return experiment->GetMode()
             ? experiment->GetModeName() + "/" + text + "." + experiment->GetHash()
             : text;
}

void IdleTemplateGameManager::OnInitialise() {
  BasicTemplateGameManager::OnInitialise();
  SetupData();
  settings->Apply();
  // The first day is kept by being set again.
  sessions->SetFirstLaunchDay(sessions->GetFirstLaunchDay());
  InitialiseRateApp();
  // OnShutdown ends this subscription before the base class shuts down, so the lambda is not
  // called on a manager that is being taken apart.
  videoAvailability_ = VideoRewardAvailabilityHasChanged().Subscribe([this](bool available) {
    stateChanges->Mark();
    placements->OnVideoRewardAvailabilityChange(available);
  });
}

void IdleTemplateGameManager::OnRegister() {
  BasicTemplateGameManager::OnRegister();
  // OnUpdate uses ioManager_ without a test, so this has to happen before the first update.
  ioManager_ = GetInitialiser()->AcquireManager<Template::IdleTemplateIoManager>();
  using Video = Template::BrumboldIoManager::VideoReference;
  promotionAvailable_ =
      ioManager_->CrossPromotionIsAvailable().Subscribe([this](const Video& video) {
        // A promotion that arrives while there is no main screen is dropped, not kept for later.
        if (mainScreen_ != nullptr) {
          mainScreen_->ShowCrossPromotion(
              Brumbold::Cache::CacheUrl(video->url, "CrossPromotion",
                                        std::to_string(video->creativeId)),
              video->linkUrl, video->impressionAction, video->clickedAction);
        }
      });
  promotionFinished_ = ioManager_->CrossPromotionHasFinished().Subscribe([this](const Video&) {
    if (mainScreen_ != nullptr) {
      mainScreen_->HideCrossPromotion();
    }
  });
}

void IdleTemplateGameManager::OnLoadSceneAssets(const Handle& parentHandle) {
  BasicTemplateGameManager::OnLoadSceneAssets(parentHandle);
  // Without a load function no main screen is created. mainScreen_ then stays empty, and the code
  // that uses it has to cope with that.
  if (const MainScreenLoader& loader = engine::GetService<MainScreenLoader>(); loader.load) {
    loader.load(this, parentHandle,
                [this](const std::shared_ptr<IMainScreen>& screen) { mainScreen_ = screen; });
  }
  // An engaged set tells SetupSplitScene to collect controllers instead of setting them up. It
  // must therefore be engaged before the load below starts, and it stays so until SetupControllers
  // takes the set away.
  idleControllerSet_.emplace();
  LoadSplitScene(0, parentHandle, nullptr);
}

void IdleTemplateGameManager::LoadSplitScene(int world, const Handle& parentHandle,
                                             std::function<void()> onComplete) {
  // Worlds count from 0 and scene names from 01: world 0 gives "IdleGame_01" and world 9 gives
  // "IdleGame_10".
  const std::string number = std::to_string(world + 1);
  const std::string name = "IdleGame_" + std::string(number.size() < 2 ? "0" : "") + number;
  GetAssetManager()->LoadAssetScene(
      name,
      [this, world, name, onComplete = std::move(onComplete)](const SceneReference& scene) {
        engine::Scenes& scenes = engine::GetService<engine::Scenes>();
        if (world == 0) {
          scenes.SetActive(scenes.Find(name));
        }
        SetupSplitScene(name, scene);
        splitScene_ = scene;
        // Runs last, when the scene's controllers have been found and splitScene_ already refers
        // to the new scene.
        if (onComplete) {
          onComplete();
        }
      },
      parentHandle);
}

void IdleTemplateGameManager::SetupSplitScene(const std::string& /*name*/,
                                              const SceneReference& scene) {
  mainCam_ = engine::Camera::GetMain();
  // Fills a reference only while it is empty. The first root that has a match wins, and a later
  // load leaves alone whatever is still set.
  const auto find = [](auto& controller, const engine::Ref<engine::SceneObject>& root,
                       engine::Inactive inactive) {
    using Controller = std::remove_pointer_t<decltype(controller.Get())>;
    if (!controller) {
      controller = root->GetComponentInChildren<Controller>(inactive);
    }
  };
  for (const engine::Ref<engine::SceneObject>& root : scene->GetRootSceneObjectList()) {
    find(fieldManager_, root, engine::Inactive::Exclude);
    find(buildingsController_, root, engine::Inactive::Exclude);
    find(cameraController_, root, engine::Inactive::Exclude);
    find(adsController_, root, engine::Inactive::Exclude);
    // The debug camera is looked for among inactive objects as well, unlike the four controllers
    // above.
    find(debugCameraController_, root, engine::Inactive::Include);
    for (const engine::Ref<IdleController>& controller :
         root->GetComponentsInChildren<IdleController>(engine::Inactive::Include)) {
      // During the first load the set is engaged and setup waits for the rest of the scene. Once
      // SetupControllers has emptied it, controllers from later loads are set up here directly.
      if (idleControllerSet_) {
        idleControllerSet_->push_back(controller);
      } else {
        controller->Setup(GetThisGame());
      }
    }
    for (const auto& behaviour :
         root->GetComponentsInChildren<Brumbold::ManagedBehaviour<IdleGameManager>>(
             engine::Inactive::Include)) {
      RegisterManagedBehaviour(behaviour);
    }
  }
}

void IdleTemplateGameManager::SetupScene(const SceneReference& scene) {
  BasicTemplateGameManager::SetupScene(scene);

  MarkSetup("RootSceneObjectList");
  const std::vector<engine::Ref<engine::SceneObject>> roots = scene->GetRootSceneObjectList();
  // The lookup comes first because the steps below test these references to decide whether there
  // is anything to set up.
  FindRootControllers(roots);
  inputEnabled_ = true;
  SetupScreens();
  NoteFirstBoot();
  SetupControllers(roots);
  FollowChanges();

  MarkSetup("ApplyDeferredCurrencies");
  // Runs before Online, so the offline reward that Online may create is not among the pending
  // changes here.
  wallet->ApplyDeferredCurrencies();
  MarkSetup("Online");
  // Whoever is still being taught is not welcomed back.
  if (tutorialController_) {
    // Online asks this controller whether it is teaching before it announces an offline reward, so
    // the call has to come first.
    tutorialController_->SetActive(GetThisGame());
  }
  Online();
}

// Callers set the marker ahead of the work it names, so the latest marker tells which step was
// under way if the setup stops.
void IdleTemplateGameManager::MarkSetup(std::string step) {
  GetInitialiser()->SetInitialisationMarker(std::move(step));
}

void IdleTemplateGameManager::FindRootControllers(
    const std::vector<engine::Ref<engine::SceneObject>>& roots) {
  for (const engine::Ref<engine::SceneObject>& root : roots) {
    if (!gameMenuController_) {
      gameMenuController_ = root->GetComponent<IGameMenuController>();
    }
    if (!tutorialController_) {
      tutorialController_ = root->GetComponent<ITutorialController>();
    }
    // SetupSplitScene may have filled this already, and then the controller it found is kept.
    if (!adsController_) {
      adsController_ = root->GetComponent<IAdsController>();
    }
  }
}

void IdleTemplateGameManager::SetupScreens() {
  MarkSetup("SetupCurrencyEarnTransform");
  if (mainScreen_ != nullptr) {
    mainScreen_->SetupCurrencyEarnTransform();
  }
  MarkSetup("GameMenuController.Setup");
  if (gameMenuController_) {
    gameMenuController_->Setup(GetThisGame());
  }
}

void IdleTemplateGameManager::NoteFirstBoot() {
  if (sessions->IsFirstBoot()) {
    // The clock is read once, so the stored date and the logged one agree even around midnight.
    const engine::DateTime now = engine::GetService<engine::Clock>().GetLocalNow();
    sessions->SetFirstBootDate(now);
    LogDesignEvent({"First Play", now.Format("yyyy_MM_dd")});
  }
}

void IdleTemplateGameManager::SetupControllers(
    const std::vector<engine::Ref<engine::SceneObject>>& roots) {
  const engine::Ref<IdleGameManager> game = GetThisGame();
  MarkSetup("AdsController.Setup");
  if (adsController_) {
    adsController_->Setup(game);
  }
  // This step and "BaseCustomizationProfile" have no work of their own.
  MarkSetup("BuffUiController.Setup");
  MarkSetup("RootSceneObjectList:idleController.Setup");
  // Inactive controllers are included, so one that is switched on later has already been set up.
  for (const engine::Ref<engine::SceneObject>& root : roots) {
    for (const engine::Ref<IdleController>& controller :
         root->GetComponentsInChildren<IdleController>(engine::Inactive::Include)) {
      controller->Setup(game);
    }
  }
  MarkSetup("BaseCustomizationProfile");
  MarkSetup("idleControllerSet:idleController.Setup");
  // The exchange ends the collecting before the first Setup call, so a scene that finishes loading
  // from now on sets up its own controllers. value_or turns a missing set into an empty list, and
  // the loop keeps the resulting vector alive.
  for (const engine::Ref<IdleController>& controller :
       std::exchange(idleControllerSet_, std::nullopt)
           .value_or(std::vector<engine::Ref<IdleController>>())) {
    // Time has passed since the controller was collected, so it is tested before use.
    if (controller) {
      controller->Setup(game);
    }
  }
}

void IdleTemplateGameManager::FollowChanges() {
  MarkSetup("HardCurrencyItemHasChangedLevel");
  itemLevels_ =
      hardCurrencyItems->HardCurrencyItemHasChangedLevel().Subscribe([](const auto& item, int) {
        if (item->HasIdentifier(walkSpeedItem)) {
          engine::GetService<Visitors>().RefreshWalkSpeeds();
        }
      });
  worldEnds_ = worlds->WorldWillChange().Subscribe([this] {
    // This runs while the old world is still the current one, so pending amounts and building
    // states are settled before the new world takes over.
    wallet->ApplyDeferredCurrencies();
    SaveBuildings();
  });
  worldChanges_ = worlds->WorldHasChanged().Subscribe([this](int, int) {
    // Another world is the same stadium with a state of its own.
    if (buildingsController_) {
      // The order matters: the buildings first drop the old world's state and are then refreshed
      // for the new one.
      buildingsController_->ResetAllBuildings();
      buildingsController_->RefreshBuiltBuildings();
    }
  });
  MarkSetup("RegisterForUpdate");
  RegisterForUpdate(Brumbold::Execution::UpdateType::Update);
  MarkSetup("GameMenuController.TransitionDoneAction");
  if (gameMenuController_) {
    menuTransitions_ = gameMenuController_->TransitionDoneAction().Subscribe(
        [this](const engine::Ref<IGameMenu>& menu) {
          // An empty menu means the transition ended with nothing open. Moving from one menu to
          // another therefore brings no interstitial.
          if (!menu) {
            ShowInterstitial(Template::AdvertServedReason::CloseMenu);
          }
        });
  }
}

std::array<int, 3> IdleTemplateGameManager::GetReminderHours() const {
  const MetaDataStorageIdleGlobals& globals = *tuning->GetGlobals();
  return {globals.notification1THours, globals.notification2THours, globals.notification3THours};
}

void IdleTemplateGameManager::SetupNotifications() {
  BasicTemplateGameManager::SetupNotifications();
  // The name and description given here are keys, not texts: "spin" gets "spin_name" and
  // "spin_description". SetLanguage builds the same keys from the id, so the two places must
  // agree.
  for (const char* id : {"offline", "spin"}) {
    Template::NotificationChannel channel;
    channel.id = id;
    channel.name = std::string(id) + "_name";
    channel.description = std::string(id) + "_description";
    RegisterNotificationChannel(std::move(channel));
  }
}

Brumbold::Execution::UpdateState IdleTemplateGameManager::OnUpdate() {
  ioManager_->Check();
  // Asked on every update, so an absence is noticed even if no OnPause call announced it. It then
  // takes the same path through Online.
  switch (attendance_->Stay()) {
    case Attendance::Presence::There:
      break;
    case Attendance::Presence::Noted:
      // It counts from the same moment.
      campaign->UpdateCampaignOfflineTime();
      break;
    case Attendance::Presence::WasAway:
      Online();
      break;
  }
  SaveWhatIsDue();
  return Brumbold::Execution::UpdateState::Updating;
}

void IdleTemplateGameManager::SaveWhatIsDue() {
  // What just comes in; a game that is killed loses no more than this.
  constexpr double saveInterval = 60;
  // savedAt_ starts empty, so the first update saves at once. After a save at 100, a time of 160
  // is still too early and 161 saves again. A save made for a purchase does not touch savedAt_, so
  // the regular rhythm goes on.
  if (const double now = Brumbold::SteadyTime::Now(); !savedAt_ || now - *savedAt_ > saveInterval) {
    savedAt_ = now;
    SaveProgress();
  } else if (isPurchaseUnsaved_ && engine::GetService<engine::Input>().GetTouches().empty()) {
    // A purchase is saved early, but only when no finger is on the screen, so a run of purchases
    // under a held touch ends in one save after the release.
    SaveProgress();
  }
}

void IdleTemplateGameManager::SaveProgress() {
  // The order counts. The buildings must hand over their state before the background save starts,
  // or their latest changes would miss it.
  isPurchaseUnsaved_ = false;
  SaveBuildings();
  GetSaveGameManager().SaveInBackground();
}

void IdleTemplateGameManager::OnLateFrame() {
  BasicTemplateGameManager::OnLateFrame();
  // Not during a restart.
  if (cameOnline_ && GetInitialiser()) {
    // The test on cameOnline_ also keeps this quiet until the first Online call has finished.
    stateChanges->Look(GetSaveGameManager().GetChangeCount());
  }
}

// The buildings controller hands over its state only when asked, so the paths that save, pause,
// quit or leave a world come through here. Before a stadium is loaded there is nothing to do.
void IdleTemplateGameManager::SaveBuildings() {
  if (buildingsController_) {
    buildingsController_->SaveState();
  }
}

void IdleTemplateGameManager::OnApplicationQuit() {
  BasicTemplateGameManager::OnApplicationQuit();
  SaveBuildings();
}

void IdleTemplateGameManager::OnDeactivate() {
  BasicTemplateGameManager::OnDeactivate();
  // A restart ends the managers a moment before their scenes. Nothing there may ask for them then.
  if (splitScene_) {
    for (const engine::Ref<engine::SceneObject>& root : splitScene_->GetRootSceneObjectList()) {
      root->SetActive(false);
    }
  }
}

void IdleTemplateGameManager::OnShutdown() {
  // Done ahead of the base class shutdown, so the buildings hand over their state while the base
  // is still whole.
  SaveBuildings();
  videoAvailability_.End();
  BasicTemplateGameManager::OnShutdown();
}

void IdleTemplateGameManager::OnPause(bool paused) {
  BasicTemplateGameManager::OnPause(paused);
  // Online sets this flag as its last step. A pause during the setup therefore notes no new moment
  // of leaving, and the coming Online call still measures from the older one.
  if (!cameOnline_) {
    // The last absence is not paid yet: it goes on.
    return;
  }
  if (paused) {
    SaveBuildings();
    wallet->LogAccumulatedProduct();
    attendance_->Leave();
  } else {
    Online();
  }
  // Follows both branches, because each has just noted a new moment. On a return it must come
  // after Online, which limits the absence by the campaign time as it stood before.
  campaign->UpdateCampaignOfflineTime();
}

// Settles one absence. ComeBack measures it and limits the part that is paid; earnings use the
// paid part, while sessions and skill points use the measured one. With 10000 measured and a
// maximum of 7200, earnings cover 7200 and skill points catch up on 10000.
void IdleTemplateGameManager::Online() {
  // From here on this absence counts as paid: what is saved holds both or neither.
  const OfflinePay::Absence absence = attendance_->ComeBack(GetOfflineMaximum());
  sessions->CountSession(absence.measured, GetAnalyticsManager()->GetSessionTimeout());
  WhenNotificationManagerInitialised([this] { DismissDisplayedNotifications(); });

  // A paid time of 0 creates no reward and no log entry.
  if (absence.paid >= 1) {
    const OfflineReward reward = offlinePay->UpdateOfflineEarnings(absence.paid);
    // Read now, because the log below needs the amount after the reward has been released or
    // handed to listeners.
    const double amount = reward->GetAmount();
    // The reward is released without an announcement if the absence was short, a rewarded video is
    // on screen or the tutorial is teaching. With a minimum of 60, a paid time of 59 is released
    // and 60 is announced, unless one of the other two applies. The log entry is written either
    // way.
    if (absence.paid < tuning->GetGlobals()->minimumOfflineTime ||
        GetAdvertManager()->DisplayingAdvert(AdType::VideoReward) ||
        (tutorialController_ && tutorialController_->IsTeaching())) {
      reward->Release();
    } else {
      offlineHasEnded_.Raise(absence.paid, reward, absence.measured, absence.maximum);
      socialPrompts->SetHasBeenOffline(true);
    }
    wallet->LogCurrencySource("Offline", std::to_string(absence.paid), amount);
  }
  skillPoints->CatchUpSkillPoints(absence.measured);
  // Set last: from here on OnPause records absences and OnLateFrame looks for changes.
  cameOnline_ = true;
}

int IdleTemplateGameManager::GetOfflineMaximum() const {
  // The campaign adds to the ordinary limit: 7200 and 3600 together allow 10800.
  return offlinePay->GetMaximumOfflineTime() + campaign->GetCampaignOfflineTime();
}

// The Offline getters give the moment the player left and the Online getters the moment of return.
// None of the four is a duration.
double IdleTemplateGameManager::GetOfflineTime() const {
  return attendance_->GetLeftMoment().realTime;
}

double IdleTemplateGameManager::GetOfflineUptime() const {
  return attendance_->GetLeftMoment().uptime;
}

double IdleTemplateGameManager::GetOnlineTime() const {
  return attendance_->GetReturnedMoment().realTime;
}

double IdleTemplateGameManager::GetOnlineUptime() const {
  return attendance_->GetReturnedMoment().uptime;
}

double IdleTemplateGameManager::GetUptime() {
  return Attendance::GetNow().uptime;
}

bool IdleTemplateGameManager::IsSoundEnabled() const {
  return settings->IsSoundEnabled();
}

void IdleTemplateGameManager::SetSoundEnabled(bool enabled) {
  settings->SetSoundEnabled(enabled);
}

engine::Subscription IdleTemplateGameManager::RegisterOfflineHasEndedAction(
    std::function<void()> action) {
  return OfflineHasEnded().Subscribe(
      [action = std::move(action)](int, const OfflineReward&, int, int) { action(); });
}

// Puts the stadium back while its scene is still loaded. ReloadStadium unloads that scene a frame
// later.
void IdleTemplateGameManager::ShutdownSplitScene() {
  engine::GetService<Visitors>().Shutdown();
  if (buildingsController_) {
    buildingsController_->ResetAllBuildings();
  }
  for (const engine::Ref<IdleController>& controller :
       engine::GetService<engine::Scenes>().FindComponents<IdleController>()) {
    controller->Reset();
  }
  if (adsController_) {
    adsController_->Reset();
  }
}

// Uses the same search as ShutdownSplitScene, so a controller that was reset there and stayed
// loaded is restarted along with the new ones.
void IdleTemplateGameManager::RestartSplitScene() {
  for (const engine::Ref<IdleController>& controller :
       engine::GetService<engine::Scenes>().FindComponents<IdleController>()) {
    controller->Restart();
  }
}

void IdleTemplateGameManager::SwitchScene(int world) {
  // Holding this handle keeps the game marked as busy. It moves into the routine and is copied
  // into the load callback, which does not use it but keeps it alive until the callback itself is
  // gone.
  std::shared_ptr<void> busy =
      SetBusy(Template::IGamePanels::Cover::Solid, "loc_worlds_loading_message");
  ShutdownSplitScene();
  StartRoutine(ReloadStadium(world, std::move(busy)));
}

engine::Routine IdleTemplateGameManager::ReloadStadium(int world, std::shared_ptr<void> busy) {
  // The unloading waits a frame, so code in the old scene that asked for the switch has returned
  // by then.
  co_await engine::NextFrame();
  splitScene_->Unload(Brumbold::SceneManagement::DestroySceneObjects::No);
  // Cleared so that OnDeactivate does not reach for the unloaded scene while the next one is still
  // loading.
  splitScene_ = nullptr;
  LoadSplitScene(world, nullptr, [this, busy] { RestartSplitScene(); });
}

engine::Ref<engine::Camera> IdleTemplateGameManager::GetMainCam() const {
  // Falls back on the engine's main camera while none is stored.
  return mainCam_ ? mainCam_ : engine::Camera::GetMain();
}

void IdleTemplateGameManager::SetInputEnabled(bool enable) {
  // The wish is remembered even when there is no camera controller to pass it to.
  inputEnabled_ = enable;
  if (cameraController_) {
    cameraController_->SetInputEnabled(enable);
  }
}

void IdleTemplateGameManager::SetNewTypeOfInputAllowed(TypeOfInputAllowed type) {
  if (cameraController_) {
    cameraController_->SetCurrentlyAllowedInput(type);
  }
}

engine::Ref<IGameMenu> IdleTemplateGameManager::OpenMenu(const std::string& menuId, int /*id*/) {
  return gameMenuController_ ? gameMenuController_->OpenMenu(menuId) : engine::Ref<IGameMenu>();
}

engine::Ref<IGameMenu> IdleTemplateGameManager::OpenPanel(AreaId areaId) {
  // Set before OpenMenu, so the menu can already ask for the building while it opens. An unknown
  // area leaves it empty and opens "ActivityArea".
  currentBuilding_ = buildingsController_ ? buildingsController_->GetBuildingById(areaId)
                                          : engine::Ref<IBuilding>();
  // An empty lot has no upgrades yet: it leads to where its building is sold.
  return OpenMenu(currentBuilding_ && !currentBuilding_->IsBuilt() ? "Management" : "ActivityArea");
}

engine::Ref<IGameMenu> IdleTemplateGameManager::OpenPanel(const std::string& panelId) {
  // Cleared so that a panel opened by name is not tied to the building of an earlier one.
  currentBuilding_ = nullptr;
  return OpenMenu(panelId);
}

void IdleTemplateGameManager::OpenVideoRewardPopup(const engine::Ref<IAdPowerUpButton>& powerUp) {
  if (gameMenuController_) {
    gameMenuController_->OpenVideoRewardPopup("Video Reward", powerUp);
  }
}

void IdleTemplateGameManager::HideVideoRewardPopup() {
  if (gameMenuController_) {
    gameMenuController_->CloseMenu();
  }
}

void IdleTemplateGameManager::FocusOnBuilding(AreaId areaId, ShowOff showOff) {
  const engine::Ref<IBuilding> building =
      buildingsController_ ? buildingsController_->GetBuildingById(areaId) : nullptr;
  if (!building || !cameraController_) {
    return;
  }
  // The first collider on tapLayer marks the spot to show, and the return inside the loop ends the
  // search there. A building without such a collider gets neither the effects nor the pan.
  for (const engine::Ref<engine::Collider>& collider :
       building->GetBuildingObject()->GetComponentsInChildren<engine::Collider>(
           engine::Inactive::Include)) {
    if (collider->GetSceneObject()->GetLayer() == tapLayer) {
      constexpr float seconds = 1;
      const engine::Ref<engine::Transform> place = collider->GetSceneObject()->GetTransform();
      if (showOff == ShowOff::Yes) {
        // Both effects are delayed by the same second that the pan takes, so they begin as the
        // camera arrives.
        building->RiseAfter(seconds);
        StartRoutine(PlayUnlockEffectAfter(seconds, building));
      }
      // The overview shows it as it is; a pan would show the woods.
      if (cameraController_->IsZoomedClose() ||
          !cameraController_->PointOnScreen(place->GetPosition())) {
        cameraController_->PanToTarget(place, seconds, nullptr);
      }
      return;
    }
  }
}

engine::Ref<IBuilding> IdleTemplateGameManager::GetNextBuilding(const IBuilding& current) const {
  // Needs buildingsController_ to be set, which a caller holding one of its buildings can count
  // on.
  return buildingsController_->GetBuildingById(areas->GetNextArea(current.GetAreaId()));
}

engine::Ref<IBuilding> IdleTemplateGameManager::GetPreviousBuilding(
    const IBuilding& current) const {
  return buildingsController_->GetBuildingById(areas->GetPreviousArea(current.GetAreaId()));
}

void IdleTemplateGameManager::RefreshData() {
  if (buildingsController_) {
    buildingsController_->RefreshData();
  }
}

void IdleTemplateGameManager::ForcePowerUp(RewardedVideoType type, float value) {
  if (adsController_) {
    adsController_->ForcePowerUp(type, value);
  }
}

bool IdleTemplateGameManager::IsSpaceInBase() const {
  // The comparison is strict: with a limit of 20 there is room at 19 and none at 20.
  return engine::GetService<Visitors>().GetNumberOfActiveCharacters() <
         maxNumberOfCharactersInBase_;
}

void IdleTemplateGameManager::EarnEffectComplete(const engine::Ref<Template::EarnEffect>& effect) {
  // The effect goes back to its pool here, so the caller must not use it afterwards.
  Template::Pool::Recycle(effect);
  if (mainScreen_ != nullptr) {
    mainScreen_->BounceCurrency();
  }
}

engine::Ref<UiDataPanelIdleMainMenu> IdleTemplateGameManager::FindHudData() const {
  // The result is empty without a main screen, so callers have to test it.
  return mainScreen_ != nullptr ? mainScreen_->GetData() : engine::Ref<UiDataPanelIdleMainMenu>();
}

// The id comes first here, while the key is built with the sheet first. Swapped arguments would
// still compile, as both are strings.
std::string IdleTemplateGameManager::Localise(const std::string& localeId,
                                              const std::string& sheet) const {
  return GetDataManager()->ConvertLocalisationText(
      Brumbold::Localisation::LocalisationHelper::FormatLocalisationKey(sheet, localeId));
}

engine::Ref<Brumbold::DataManagement::MetaDataStorage>
IdleTemplateGameManager::GetMetaDataStorage() {
  return GetIdleInitialiser()->GetMetaDataStorage();
}

void IdleTemplateGameManager::LogResourceSource(const std::string& type, const std::string& id,
                                                double amount, const std::string& currency) {
  // The amount is narrowed to float for analytics only, so large values are rounded: 16777217 is
  // reported as 16777216.
  GetAnalyticsManager()->LogResourceEvent(Template::TemplateAnalyticsManager::Flow::Source, type,
                                          id, static_cast<float>(amount), currency);
}

void IdleTemplateGameManager::LogResourceSink(const std::string& type, const std::string& id,
                                              double amount, const std::string& currency) {
  GetAnalyticsManager()->LogResourceEvent(Template::TemplateAnalyticsManager::Flow::Sink, type, id,
                                          static_cast<float>(amount), currency);
}

void IdleTemplateGameManager::LogIdleUpgrade(const std::string& type, const std::string& areaName,
                                             const std::string& upgradeName, int level,
                                             double cost) {
  GetAnalyticsManager()->LogIdleUpgrade(type, areaName, upgradeName, level,
                                        static_cast<float>(cost));
}

void IdleTemplateGameManager::LogIdleSelectWorld(int world) {
  GetAnalyticsManager()->LogIdleSelectWorld(world);
}

void IdleTemplateGameManager::LogDesignEvent(const std::vector<std::string>& parameters) {
  GetAnalyticsManager()->LogDesignEvent(parameters);
}

void IdleTemplateGameManager::LogMonetisationEvent(const std::string& eventName) {
  GetAnalyticsManager()->LogMonetisationEvent(eventName);
}

void IdleTemplateGameManager::LogDebugEvent(const std::string& message) {
  GetAnalyticsManager()->LogDebugEvent(message);
}

void IdleTemplateGameManager::ShowUpgradeInterstitial() {
  ShowInterstitial(Template::AdvertServedReason::Upgrade);
}

void IdleTemplateGameManager::CheckForSocialDialog() {
  // The screen is passed as a plain pointer, which is null while no main screen is loaded.
  socialPrompts->AskAfterPurchase(mainScreen_.get());
}

bool IdleTemplateGameManager::HasManager() {
  return GetIapManager()->IsManagerPurchased();
}

bool IdleTemplateGameManager::HasPurchasedNonConsumable(const std::string& id) {
  return GetIapManager()->HasPurchasedNonConsumable(id);
}

bool IdleTemplateGameManager::CanShowVideoReward(const std::string& placement) const {
  // In no-ads mode the base class is not asked at all, so each placement counts as available.
  return IsNoAdsMode() || BasicTemplateGameManager::CanShowVideoReward(placement);
}

bool IdleTemplateGameManager::ShowVideoReward(Template::AdvertServedReason reason,
                                              Action onComplete, Action onCancelled,
                                              FailedAction onFailed, const std::string& placement) {
  if (IsNoAdsMode()) {
    // The reward still comes through onComplete, only without a video, so callers need no separate
    // path for this mode.
    StartRoutine(RunWithNextFrame(std::move(onComplete)));
    return true;
  }
  return BasicTemplateGameManager::ShowVideoReward(
      reason, std::move(onComplete), std::move(onCancelled), std::move(onFailed), placement);
}

void IdleTemplateGameManager::OnAdvertManagerAdvertAvailable(AdType type, bool available) {
  // Without adverts, rewards never become unavailable.
  BasicTemplateGameManager::OnAdvertManagerAdvertAvailable(
      type, available || (type == AdType::VideoReward && IsNoAdsMode()));
}

std::optional<double> IdleTemplateGameManager::FindBuildingProductValue(AreaId areaId) {
  const engine::Ref<IBuilding> building =
      buildingsController_ ? buildingsController_->GetBuildingById(areaId) : nullptr;
  // An empty result means there is no such building or no stadium yet, which keeps it apart from a
  // real product value of 0.
  return building ? std::optional(building->GetProductValue()) : std::nullopt;
}

void IdleTemplateGameManager::ShowCollectedMoney(const engine::Ref<engine::Object>& source,
                                                 const std::string& amount) {
  // Only visitors can show the amount, so a source of another kind is passed over.
  if (const engine::Ref<IVisitor> visitor = source.As<IVisitor>()) {
    visitor->ShowCollectedMoney(amount);
  }
}

}  // namespace Game
