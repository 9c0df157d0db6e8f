#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "game/economy/offline_pay.h"
#include "game/idle/idle_game.h"
#include "game/rules/upgrades.h"
#include "template/experiments/idle_experiments.h"
#include "template/network/brumbold_io_manager.h"
#include "template/panels/template_selectors.h"
#include "template/widgets/earn_effect.h"

namespace Game {

class DeferredCurrencyChange;
class IBuilding;
class IVisitor;

// Runs the game: starts it, updates it in each frame, and reacts when the player leaves or comes
// back. Most other code only uses the base class IdleGame.
class IdleGameManager final : public IdleGame,
                              public Template::ICrossPromotionHost,
                              public Template::IEarnEffectTarget,
                              public Template::IGameFeatures {
 public:
  ENGINE_BASES(IdleGameManager, IdleGame);

  // To be called when the player comes back. Pays them for the absence, with a popup if it was
  // long.
  void Online();
  // Raised when the player comes back after a long absence. To pay the player, one listener must
  // call Release on the second argument. Arguments:
  // - for how many seconds the player is paid
  // - the money
  // - the length of the absence in seconds
  // - the longest time that an absence is paid for, in seconds
  using OfflineReward = std::shared_ptr<DeferredCurrencyChange>;
  engine::Event<int, const OfflineReward&, int, int>& OfflineHasEnded() { return offlineHasEnded_; }
  engine::Subscription RegisterOfflineHasEndedAction(std::function<void()> action) override;

  // These do nothing. They are for games in which buildings take time to build and visitors are
  // trained.
  void OpenRushConstructionPopUp(const engine::Ref<IBuilding>& /*building*/) {}
  void OnGraduate(const engine::Ref<IVisitor>& /*character*/) {}

  // Which features this game has. Panels hide the buttons of missing features. The settings always
  // show the sound switch, although SupportsSound returns false.
  bool SupportsSound() const { return false; }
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

  // Sets `subtitle` to the upgrade's name in the player's language. If there is no translation,
  // sets it to the key of the text and returns false.
  bool GetUpgradeSubtitle(IdleUpgrade upgrade, std::string& subtitle) const;

  std::string GetGameManagerKey() const override { return "IdleGameManager"; }
  std::string GetDebugInfoText() const override;
  // The variant of the game that the player's group gets in the current A/B test. Empty for a
  // control group, or if there is no test.
  std::optional<Template::ExperimentMode> GetExperimentMode() const;
  engine::Ref<Template::BrumboldIoManager> GetIoManager() const override { return ioManager_; }
  bool IsSoundEnabled() const override;
  void SetSoundEnabled(bool enabled) override;
  void EarnEffectComplete(const engine::Ref<Template::EarnEffect>& effect) override;

  float GetMaximumAdvertWaitTime() const override { return 1; }
  double GetAdvertShownTime() const override { return IdleGame::GetAdvertShownTime(); }
  bool IsAdvertRequestAllowed(AdType type) const override { return type != AdType::Banner; }
  bool CanShowVideoReward(const std::string& placement) const override;
  bool ShowVideoReward(Template::AdvertServedReason reason, Action onComplete, Action onCancelled,
                       FailedAction onFailed, const std::string& placement) override;

  void SetupNotifications() override;
  bool IsShowingReminderNotifications() const override { return true; }
  void ShowEnableNotificationsRequest(const std::string& title, const std::string& body,
                                      const std::string& button) override;

  void OnInitialise() override;
  void OnRegister() override;
  void OnLoadSceneAssets(
      const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) override;
  void SetupScene(const SceneReference& firstScene) override;
  Brumbold::Execution::UpdateState OnUpdate() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnPause(bool paused) override;
  void OnApplicationQuit() override;
  void OnDeactivate() override;
  void OnShutdown() override;

 protected:
  std::array<int, 3> GetReminderHours() const override;
  void OnAdvertManagerAdvertAvailable(AdType type, bool available) override;

 private:
  // SetupScene calls these functions. RecordSetupStep stores the name of the current step, so that
  // an error report shows which step has failed.
  void RecordSetupStep(std::string step);
  void ThrowIfSceneMissing() const;
  void SetupScreens();
  void RecordFirstBoot();
  void SubscribeToChanges();
  void ShowInterstitialsAfterMenus();
  // Pays the player for the last visit and for the time since then.
  void WelcomePlayer();

  void InitialiseRateApp();
  // Pays the player, with a popup if the absence was long.
  void PayForAbsence(const OfflinePay::Absence& absence);

  engine::Ref<Template::IdleTemplateIoManager> ioManager_;
  engine::EventSource<int, const OfflineReward&, int, int> offlineHasEnded_;
  engine::Subscription videoAvailability_;
  engine::Subscription promotionAvailable_;
  engine::Subscription promotionFinished_;
  engine::Subscription itemLevels_;
  engine::Subscription menuTransitions_;
  engine::Subscription worldWillChange_;
  engine::Subscription worldChanges_;
  engine::Subscription productProcessed_;
};

}  // namespace Game
