#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/club/idle_economy.h"
#include "game/economy/economy_host.h"
#include "game/idle/main_screen.h"
#include "game/idle/scene_controllers.h"
#include "game/rules/upgrades.h"
#include "template/game/basic_template_game_manager.h"
#include "template/network/brumbold_io_manager.h"
#include "template/panels/template_selectors.h"
#include "template/widgets/earn_effect.h"

namespace engine {
class Camera;
}

namespace Template {
enum class ExperimentMode;
class IdleTemplateInitialiser;
}  // namespace Template

namespace Game {

class Attendance;
class Campaign;
class DeferredCurrencyChange;
class IdleController;
class MatchHud;
class RewardedPlacements;
class Sessions;
class Settings;
class SocialPrompts;
class StateChanges;

// The centre of the idle game. Everything that the player has is reached through it: it has the
// subjects of the economy and the club and some more, each an object of its own, and it knows the
// controllers of the stadium and leads calls from one to another.
//
// The stadium's scene is loaded while the game starts; its controllers sleep until SetupScene, and
// none of the calls to them come earlier.
class IdleTemplateGameManager : public Template::BasicTemplateGameManager,
                                public EconomyHost,
                                public IdleEconomy,
                                public Template::ICrossPromotionHost,
                                public Template::IEarnEffectTarget,
                                public Template::IGameFeatures {
 public:
  static void Describe(engine::TypeBuilder<IdleTemplateGameManager>& type);

  IdleTemplateGameManager();
  ~IdleTemplateGameManager() override;

  // Never empty.
  const std::unique_ptr<Sessions> sessions;
  const std::unique_ptr<Campaign> campaign;
  const std::unique_ptr<SocialPrompts> socialPrompts;
  const std::unique_ptr<MatchHud> matchHud;
  // When screens write anew what they show.
  const std::unique_ptr<StateChanges> stateChanges;
  const std::unique_ptr<RewardedPlacements> placements;
  const std::unique_ptr<Settings> settings;

  // The text of the key in the sheet; the whole key, which ends with the id, when there is none.
  // Not the template's, which knows notifications alone.
  std::string Localise(const std::string& localeId, const std::string& sheet) const;

  // Named by both the template and the economy.
  Brumbold::SaveGameManager& GetSaveGameManager() override {
    return BasicTemplateGameManager::GetSaveGameManager();
  }
  std::string GetGameManagerKey() const override { return "IdleGameManager"; }
  float GetMaximumAdvertWaitTime() const override { return 1; }
  engine::Ref<Template::BrumboldIoManager> GetIoManager() const override { return ioManager_; }
  std::string GetDebugInfoText() const override;
  engine::Ref<Template::IdleTemplateInitialiser> GetIdleInitialiser() const;
  std::optional<Template::ExperimentMode> GetExperimentMode() const;

  // The controllers. Those of the stadium are there once its scene is loaded.
  const engine::Ref<IFieldManager>& GetFieldManager() const { return fieldManager_; }
  const engine::Ref<IBuildingsController>& GetBuildingsController() const {
    return buildingsController_;
  }
  const engine::Ref<IDragCameraController>& GetCameraController() const {
    return cameraController_;
  }
  const engine::Ref<IDebugCameraController>& GetDebugUACameraController() const {
    return debugCameraController_;
  }
  const engine::Ref<IAdsController>& GetAdsController() const { return adsController_; }
  const engine::Ref<IGameMenuController>& GetGameMenuController() const {
    return gameMenuController_;
  }
  const engine::Ref<ITutorialController>& GetTutorialController() const {
    return tutorialController_;
  }
  // The stadium's, or the engine's while there is none.
  engine::Ref<engine::Camera> GetMainCam() const;
  // Nullptr while none is loaded.
  IMainScreen* GetMainScreen() const { return mainScreen_.get(); }
  // What it shows; empty without it.
  engine::Ref<UiDataPanelIdleMainMenu> FindHudData() const;
  virtual TeamColours FindHomeColours() const = 0;
  virtual TeamColours FindAwayColours() const = 0;

  // What the menus share.
  const engine::Ref<IBuilding>& GetCurrentBuilding() const { return currentBuilding_; }
  PlayerIndex GetCurrentPlayer() const { return currentPlayer_; }
  void SetCurrentPlayer(PlayerIndex player) { currentPlayer_ = player; }
  PlayerIndex GetPlayerToSwap() const { return playerToSwap_; }
  void SetPlayerToSwap(PlayerIndex player) { playerToSwap_ = player; }

  // Whether touches reach the world.
  bool IsInputEnabled() const { return inputEnabled_; }
  void SetInputEnabled(bool enable);
  void SetNewTypeOfInputAllowed(TypeOfInputAllowed type);
  bool CanTapHUD() const { return canTapHud_; }
  void SetCanTapHUD(bool canTap) { canTapHud_ = canTap; }
  void SetSettingsButtonEnabled(bool enabled);
  void SetShowUIButtons(bool show);
  bool GetShowUIButtons() const { return showUiButtons_; }
  void SetShowScoreboardButtons(bool show);
  bool GetShowScoreboardButtons() const { return showScoreboardButtons_; }
  // The screen counts as covered until the last of these handles has ended.
  [[nodiscard]] std::shared_ptr<void> SetScreenCovered();
  engine::Event<bool>& UiHasCoveredScreen() { return *uiHasCoveredScreen_; }
  float GetGameSpeed() const { return gameSpeed_; }

  // Menus go by their keys. The results are empty when nothing opened.
  engine::Ref<IGameMenu> OpenMenu(const std::string& menuId, int id = 0);
  virtual engine::Ref<IGameMenu> OpenPanel(AreaId areaId);
  virtual engine::Ref<IGameMenu> OpenPanel(const std::string& panelId);
  void OpenVideoRewardPopup(const engine::Ref<IAdPowerUpButton>& powerUp);
  void HideVideoRewardPopup();
  // Brings the building into view. Its unlock effect plays then, if it is to be shown off.
  enum class ShowOff { No, Yes };
  void FocusOnBuilding(AreaId areaId, ShowOff showOff);
  // Of the open areas, round the end. An error when this building's area is not open.
  engine::Ref<IBuilding> GetNextBuilding(const IBuilding& current) const;
  engine::Ref<IBuilding> GetPreviousBuilding(const IBuilding& current) const;
  virtual void RefreshData();
  // For games in which a building takes its time, and visitors finish a training.
  virtual void OpenRushConstructionPopUp(const engine::Ref<IBuilding>& /*building*/) {}
  virtual void OnGraduate(const engine::Ref<IVisitor>& /*character*/) {}

  // Power-ups of rewarded videos.
  virtual void SetRewardBuff(RewardedVideoType /*type*/, double /*value*/) {}
  virtual void ActivateRVPowerup(const AdsControllerOffer& /*offer*/, double /*amount*/) {}
  virtual void DectivateRVPowerup(const AdsControllerOffer& /*offer*/) {}
  virtual std::string GetRVPrefix(RewardedVideoType /*type*/) const { return {}; }
  virtual bool GetIsRewardedVideoOfferApplicable(RewardedVideoType /*type*/) const { return true; }
  void ForcePowerUp(RewardedVideoType type, float value);

  // Fans in the stadium.
  bool IsSpaceInBase() const;
  int GetMaxSoldiers() const { return maxNumberOfCharactersInBase_; }
  void SetMaxSoldiers(int count) { maxNumberOfCharactersInBase_ = count; }

  // The player is back. Pays for the absence, by a popup if it was long.
  virtual void Online();
  bool HasComeOnline() const { return cameOnline_; }
  int GetOfflineMaximum() const;
  // When the last absence began and ended: in seconds since 1970, and since the device booted,
  // which no change of the date touches.
  double GetOfflineTime() const;
  double GetOfflineUptime() const;
  double GetOnlineTime() const;
  double GetOnlineUptime() const;
  static double GetUptime();
  // What was paid for in seconds, the money, the time as measured and the longest that is paid.
  // Whoever handles it releases the money once.
  using OfflineReward = std::shared_ptr<DeferredCurrencyChange>;
  engine::Event<int, const OfflineReward&, int, int>& OfflineHasEnded() { return offlineHasEnded_; }
  engine::Subscription RegisterOfflineHasEndedAction(std::function<void()> action) override;

  bool ShowCampaign();

  bool CanShowVideoReward(const std::string& placement) const override;
  bool ShowVideoReward(Template::AdvertServedReason reason, Action onComplete, Action onCancelled,
                       FailedAction onFailed, const std::string& placement) override;
  bool IsAdvertRequestAllowed(AdType type) const override { return type != AdType::Banner; }

  // What the upgrade is called, in the player's language. False, with the key, without such a text.
  bool GetUpgradeSubtitle(IdleUpgrade upgrade, std::string& subtitle) const;

  bool IsSoundEnabled() const override;
  void SetSoundEnabled(bool enabled) override;

  // What this game has, for panels that serve several.
  virtual bool SupportsSound() const { return false; }
  bool SupportsManager() const override { return true; }
  bool SupportsCrossPromotion() const override { return true; }
  bool SupportsBanners() const override { return false; }
  bool SupportsUnlocks() const override { return false; }
  bool UseZonesMenu() const { return true; }
  bool SupportsGenericMenu1() const override { return true; }
  bool SupportsGenericMenu2() const override { return true; }
  bool SupportsGenericMenu3() const override { return true; }
  bool SupportsEarnEffect() const override { return true; }
  bool SupportsHardCurrency() const override { return true; }
  bool SupportsCampaign() const override { return false; }

  double GetAdvertShownTime() const override {
    return BasicTemplateGameManager::GetAdvertShownTime();
  }

  void EarnEffectComplete(const engine::Ref<Template::EarnEffect>& effect) override;

  void OnInitialise() override;
  void OnRegister() override;
  void OnDeactivate() override;
  void OnShutdown() override;
  void OnPause(bool paused) override;
  void OnApplicationQuit() override;
  void OnLoadSceneAssets(
      const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) override;
  void SetupScene(const SceneReference& scene) override;
  void SetupNotifications() override;
  Brumbold::Execution::UpdateState OnUpdate() override;
  void OnLateFrame() override;

  // Takes the stadium down, and sets it going again.
  virtual void ShutdownSplitScene();
  virtual void RestartSplitScene();
  // Loads the stadium anew, behind a cover.
  void SwitchScene(int world);

  // The economy's view of the world.
  using BasicTemplateGameManager::GetMetaDataStorage;
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> GetMetaDataStorage() override;
  void LogResourceSource(const std::string& type, const std::string& id, double amount,
                         const std::string& currency) override;
  void LogResourceSink(const std::string& type, const std::string& id, double amount,
                       const std::string& currency) override;
  void LogIdleUpgrade(const std::string& type, const std::string& areaName,
                      const std::string& upgradeName, int level, double cost) override;
  void LogIdleSelectWorld(int world) override;
  void LogDesignEvent(const std::vector<std::string>& parameters) override;
  void LogMonetisationEvent(const std::string& eventName) override;
  void LogDebugEvent(const std::string& message) override;
  void ShowUpgradeInterstitial() override;
  void CheckForSocialDialog() override;
  void SaveProgress() override;
  void SavePurchase() override { isPurchaseUnsaved_ = true; }
  bool IsNoAdsMode() const override { return BasicTemplateGameManager::IsNoAdsMode(); }
  bool HasManager() override;
  bool HasPurchasedNonConsumable(const std::string& id) override;
  std::optional<double> FindBuildingProductValue(AreaId areaId) override;
  void ShowCollectedMoney(const engine::Ref<engine::Object>& source,
                          const std::string& amount) override;

 protected:
  std::array<int, 3> GetReminderHours() const override;

  using Handle = std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>;

  // Finds the stadium's controllers.
  virtual void SetupSplitScene(const std::string& name, const SceneReference& scene);
  void LoadSplitScene(int world, const Handle& parentHandle, std::function<void()> onComplete);
  void SetGameSpeed(float speed) { gameSpeed_ = speed; }

  void OnAdvertManagerAdvertAvailable(AdType type, bool available) override;

 private:
  // As the game's class; the controllers take no other.
  engine::Ref<IdleGameManager> GetThisGame();
  // The steps of SetupScene, in this order. Should one fail, the last mark tells which.
  void MarkSetup(std::string step);
  void FindRootControllers(const std::vector<engine::Ref<engine::SceneObject>>& roots);
  void SetupScreens();
  void NoteFirstBoot();
  void SetupControllers(const std::vector<engine::Ref<engine::SceneObject>>& roots);
  void FollowChanges();

  void InitialiseRateApp();
  void SaveBuildings();
  void SaveWhatIsDue();
  engine::Routine ReloadStadium(int world, std::shared_ptr<void> busy);

  std::shared_ptr<IMainScreen> mainScreen_;
  engine::Ref<Template::IdleTemplateIoManager> ioManager_;
  SceneReference splitScene_;
  engine::Ref<IFieldManager> fieldManager_;
  engine::Ref<IBuildingsController> buildingsController_;
  engine::Ref<IDragCameraController> cameraController_;
  engine::Ref<IDebugCameraController> debugCameraController_;
  engine::Ref<IAdsController> adsController_;
  engine::Ref<IGameMenuController> gameMenuController_;
  engine::Ref<ITutorialController> tutorialController_;
  engine::Ref<engine::Camera> mainCam_;
  // Those that wait for SetupScene; nothing once it has run, when each is set up as it is found.
  std::optional<std::vector<engine::Ref<IdleController>>> idleControllerSet_;

  engine::Ref<IBuilding> currentBuilding_;
  PlayerIndex currentPlayer_{};
  PlayerIndex playerToSwap_{};
  bool inputEnabled_ = false;
  bool canTapHud_ = true;
  bool showUiButtons_ = true;
  bool showScoreboardButtons_ = true;
  float gameSpeed_ = 1;
  int maxNumberOfCharactersInBase_ = 500;
  bool cameOnline_ = false;

  const std::unique_ptr<Attendance> attendance_;
  // In seconds since the device booted.
  std::optional<double> savedAt_;
  bool isPurchaseUnsaved_ = false;

  engine::Subscription videoAvailability_;
  engine::Subscription promotionAvailable_;
  engine::Subscription promotionFinished_;
  engine::Subscription itemLevels_;
  engine::Subscription menuTransitions_;
  engine::Subscription worldEnds_;
  engine::Subscription worldChanges_;

  engine::EventSource<int, const OfflineReward&, int, int> offlineHasEnded_;
  // Handles may outlive the game manager.
  std::shared_ptr<engine::EventSource<bool>> uiHasCoveredScreen_ =
      std::make_shared<engine::EventSource<bool>>();
  std::weak_ptr<void> screenCover_;
};

}  // namespace Game
