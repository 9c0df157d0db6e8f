#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "framework/persistence/tables/data_storage.h"
#include "template/adverts/advert_manager.h"
#include "template/analytics/analytics_controller.h"
#include "template/configuration/advert_served.h"
#include "template/game/base_template_game_manager.h"
#include "template/panels/game_panels.h"
#include "template/panels/panel_game.h"
#include "template/panels/sound_mute.h"

namespace Brumbold {
class DebugManager;
namespace AssetManagement {
class AssetManager;
}
}  // namespace Brumbold

namespace Template {

class SimulatedAdverts;

// Brings the game to its start, with the player's privacy choices applied, and decides which
// adverts are loaded and shown.
//
// The start-up is the same for all games: when the scene's assets are there, the advert service
// gets a bounded time, the player is asked for consent where the law wants it, and then the hooks
// below set the game up. No outside service can keep the game from starting.
class BasicTemplateGameManager : public BaseTemplateGameManager, public IPanelGame {
 public:
  static void Describe(engine::TypeBuilder<BasicTemplateGameManager>& type);

  using AdType = Brumbold::Utilities::Adverts::AdType;
  using Action = std::function<void()>;
  using FailedAction = std::function<void(const std::string& message)>;
  using SceneReference = std::shared_ptr<Brumbold::SceneManagement::IScene>;

  BasicTemplateGameManager();
  ~BasicTemplateGameManager() override;

  engine::Ref<Brumbold::AssetManagement::AssetManager> GetAssetManager() const;
  engine::Ref<Brumbold::DebugManager> GetDebugManager() const;
  // The numbers by which the game is balanced, and their rows of one class. A game may have none.
  virtual engine::Ref<Brumbold::DataManagement::MetaDataStorage> GetMetaDataStorage() { return {}; }
  template <typename TMetaDataStorage>
  std::vector<engine::Ref<TMetaDataStorage>> GetMetaDataStorage() {
    const engine::Ref<Brumbold::DataManagement::MetaDataStorage> storage = GetMetaDataStorage();
    return storage ? storage->GetDataStorage<TMetaDataStorage>()
                   : std::vector<engine::Ref<TMetaDataStorage>>();
  }
  void LogAnalytics(std::string eventName, Brumbold::Analytics::EventData eventData);

  // What a game adds to the start-up, in this order.
  virtual bool CanStartGame() { return true; }
  virtual void SetupScene(const SceneReference& scene);
  virtual bool IsGameReady() { return true; }
  virtual void OnLoadComplete() {}
  // Seconds that the advert service may hold up the start.
  virtual float GetMaximumAdvertWaitTime() const { return 5; }

  // The player's privacy choices, kept under keys that begin with this name. Each one is saved at
  // once, and takes effect with an update.
  virtual std::string GetGameManagerKey() const = 0;
  bool IsGdprApplicable() const override { return BaseTemplateGameManager::IsGdprApplicable(); }
  bool IsCcpaApplicable() const override { return BaseTemplateGameManager::IsCcpaApplicable(); }
  bool HasAcceptedGdprAnalytics() override;
  void SetAcceptedGdprAnalytics(bool accepted) override;
  bool IsGdprAgeConfirmed() override;
  void SetGdprAgeConfirmed(bool confirmed) override;
  bool HasAcceptedGdprAds() override;
  void SetAcceptedGdprAds(bool accepted) override;
  bool HasAcceptedAllGdpr() { return HasAcceptedGdprAnalytics() && HasAcceptedGdprAds(); }
  bool HasCompletedGdpr() override;
  void SetCompletedGdpr(bool completed) override;
  bool IsCcpaDoNotSell() override;
  void SetCcpaDoNotSell(bool doNotSell) override;
  void UpdateGdpr() override;
  void UpdateCcpa() override;

  // Opens the consent panel. The action runs when it is on the screen, not when it is closed.
  // The first returns whether consent is needed; where no law holds it does nothing.
  bool ShowGdprSettings(const Action& onComplete);
  void ShowGdpr(GdprMode mode, const Action& onComplete);
  void ShowCcpa(const Action& onComplete) { LoadGdpr(GdprMode::CcpaSettings, onComplete); }
  void LoadGdpr(GdprMode mode, Action onComplete, Action onFailed = nullptr);
  bool IsShowingGdpr() const;
  // The place for a banner to players who get no personal adverts. There is none: only the action
  // runs, at the end of the frame.
  static engine::Routine LoadGdprBanner(Action onComplete);
  bool IsGdprBannerDisabled() const { return BlockGdprBanner(); }

  // Covers the game until nobody holds the result any more.
  [[nodiscard]] IGamePanels::BusyBlocker SetBusy(IGamePanels::Cover cover,
                                                 const std::string& message = {});
  IGamePanels& GetPanels() const { return *panels_; }
  SoundMute& GetSoundMute() const { return *soundMute_; }
  // The player's sound setting.
  virtual bool IsSoundEnabled() const = 0;
  virtual void SetSoundEnabled(bool enabled) = 0;

  void RestartTemplate() override;

  // Which adverts the game wants loaded; none unless a game says so.
  virtual bool IsAdvertRequestAllowed(AdType /*type*/) const { return false; }
  bool IsAdvertBlocked(AdType type) const;
  void RequestAdverts();
  void RequestAdvert(AdType type);
  // After game time. One request waits at a time; further ones are dropped.
  void RequestAdvert(AdType type, float delay);
  bool HasAdvert(AdType type) const;
  virtual bool CanShowAdvert(AdType type) const;
  virtual bool CanShowInterstitial(AdvertServedReason reason) const;
  virtual bool CanShowVideoReward(const std::string& placement) const;
  virtual bool IsAdvertCapped(AdType type, const std::string& placement, Action onUncapped) const;
  // Whether enough time has passed since the start and since the last advert.
  virtual bool IsInterstitialApplicable() const;
  // Rewards come without a video.
  virtual bool AreRewardedVideosBypassed() const;

  // Both return whether the advert is shown; only then an action follows. A cancelled interstitial
  // counts as complete.
  bool ShowInterstitial(AdvertServedReason reason, Action onComplete = nullptr,
                        FailedAction onFailed = nullptr);
  virtual bool ShowVideoReward(AdvertServedReason reason, Action onComplete, Action onCancelled,
                               FailedAction onFailed, const std::string& placement);

  // When the last advert that covered the screen ended, in real time since the start; 0 for never.
  float GetAdvertShownTime() const { return advertShownTime_; }
  void SetAdvertShownTime(float time) { advertShownTime_ = time; }
  void ResetAdvertShownTime();

  bool IsBannerVisible() const override;
  // The game's wish; there may be no banner to show.
  void SetBannerVisible(bool visible);

  // Measures how long the player looks at a button for which there is no video.
  void RegisterVideoRewardButton(const std::string& placement);

  engine::Event<AdType, bool>& AdvertAvailabilityHasChanged() {
    return advertAvailabilityHasChanged_;
  }
  engine::Event<bool>& VideoRewardAvailabilityHasChanged() {
    return videoRewardAvailabilityHasChanged_;
  }
  engine::Event<bool>& BannerAvailabilityHasChanged() { return bannerAvailabilityHasChanged_; }
  engine::Event<bool>& BannerVisibilityHasChanged() override { return bannerVisibilityHasChanged_; }
  bool IsShowingSimulatedAdverts() const override { return simulatedAdverts_ != nullptr; }

  void OnInitialise() override;
  void OnActivate(bool firstActivation) override;
  void OnDeactivate() override;
  void OnShutdown() override;
  void OnLoadSceneAssets(
      const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) override;
  void OnAssetLoadingComplete(const SceneReference& scene) override;
  void OnFrame() override;

 protected:
  virtual std::unique_ptr<IGamePanels> CreatePanels();
  // The choices before the player has made any.
  virtual bool GetGdprBasicWelcome() const { return true; }
  // Whether the banner of LoadGdprBanner has to stay away.
  virtual bool BlockGdprBanner() const { return false; }

  // An advert covers the screen, or has gone.
  virtual void OnAdvertVisible(bool /*visible*/) {}
  virtual void OnAdvertManagerAdvertAvailable(AdType type, bool available);
  static engine::Routine RunWithNextFrame(Action action);

 private:
  friend class SimulatedAdverts;

  engine::Routine WaitForInitialise(SceneReference scene);
  void ApplyStoredConsent();
  void OnAdvertIdentifierReady();
  // Where no law asks for consent.
  void OnFirstIdentifierReady();
  std::string GetConsentKey(std::string_view name) const;
  void StoreChoice(std::string_view name, bool value);
  // What counts as long as nothing can be read. A choice that was made and is damaged is a refusal.
  bool GetConsentDefault(std::string_view name);

  bool DisplayAdvert(AdType type, AdvertServedReason reason, Action completeAction,
                     Action cancelledAction, FailedAction failedAction,
                     const std::string& placement);
  engine::Routine RequestLater(AdType type, float delay);
  void LogVideoRewardButtonDelays();

  // These live from the manager's initialisation to its shut-down.
  std::unique_ptr<IGamePanels> panels_;
  std::unique_ptr<SoundMute> soundMute_;
  IGamePanels::BusyBlocker restarting_;

  bool loadingGdpr_ = false;
  engine::Subscription identifierReady_;
  // In real time since the start.
  float gameStartTime_ = 0;

  float advertRequestTimer_ = 0;
  engine::RoutineHandle delayedRequest_;
  float advertShownTime_ = 0;
  bool bannerHidden_ = false;
  bool previousBannerVisible_ = false;
  // By placement: since when, in seconds since 1970, the button has been waiting for a video.
  std::map<std::string, double> videoRewardButtonMap_;
  std::unique_ptr<SimulatedAdverts> simulatedAdverts_;
  engine::Subscription advertAvailable_;
  engine::Subscription advertVisible_;
  engine::Subscription noAdsPurchased_;

  engine::EventSource<AdType, bool> advertAvailabilityHasChanged_;
  engine::EventSource<bool> videoRewardAvailabilityHasChanged_;
  engine::EventSource<bool> bannerAvailabilityHasChanged_;
  engine::EventSource<bool> bannerVisibilityHasChanged_;
};

}  // namespace Template
