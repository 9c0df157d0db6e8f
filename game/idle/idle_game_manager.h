#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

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

// Runs the game: what happens as it starts, with each frame, when the player leaves and when he is
// back. Everybody else knows it as an IdleGame.
class IdleGameManager final : public IdleGame,
                              public Template::ICrossPromotionHost,
                              public Template::IEarnEffectTarget,
                              public Template::IGameFeatures {
 public:
  ENGINE_BASES(IdleGameManager, IdleGame);

  // The player is back. Pays for the absence, by a popup if it was long.
  void Online();
  // What was paid for in seconds, the money, the time as measured and the longest that is paid.
  // Whoever handles it releases the money once.
  using OfflineReward = std::shared_ptr<DeferredCurrencyChange>;
  engine::Event<int, const OfflineReward&, int, int>& OfflineHasEnded() { return offlineHasEnded_; }
  engine::Subscription RegisterOfflineHasEndedAction(std::function<void()> action) override;
  // What the last run still owed the player, such as the share of a match that its end has cut
  // short. It is paid by now, and told while the start welcomes him back; 0 from then on.
  double GetLastVisitEarnings() const { return lastVisitEarnings_; }

  // For games in which a building takes its time, and visitors finish a training.
  void OpenRushConstructionPopUp(const engine::Ref<IBuilding>& /*building*/) {}
  void OnGraduate(const engine::Ref<IVisitor>& /*character*/) {}

  // What this game has, for panels that serve several.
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

  // What the upgrade is called, in the player's language. False, with the key, without such a text.
  bool GetUpgradeSubtitle(IdleUpgrade upgrade, std::string& subtitle) const;

  std::string GetGameManagerKey() const override { return "IdleGameManager"; }
  std::string GetDebugInfoText() const override;
  // Of the player's group; empty in a control group and without an experiment.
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
  // The steps of SetupScene, in this order. Should one fail, the last mark tells which.
  void MarkSetup(std::string step);
  void RequireScenes() const;
  void SetupScreens();
  void NoteFirstBoot();
  void FollowChanges();

  void InitialiseRateApp();

  engine::Ref<Template::IdleTemplateIoManager> ioManager_;
  double lastVisitEarnings_ = 0;
  engine::EventSource<int, const OfflineReward&, int, int> offlineHasEnded_;
  engine::Subscription videoAvailability_;
  engine::Subscription promotionAvailable_;
  engine::Subscription promotionFinished_;
  engine::Subscription itemLevels_;
  engine::Subscription menuTransitions_;
  engine::Subscription worldEnds_;
  engine::Subscription worldChanges_;
  engine::Subscription productProcessed_;
};

}  // namespace Game
