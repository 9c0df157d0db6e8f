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
#include "template/panels/panel_host.h"
#include "template/panels/sound_mute.h"

namespace Brumbold {
class DebugManager;
namespace AssetManagement {
class AssetManager;
}
}  // namespace Brumbold

namespace Template {

class SimulatedAdverts;

// Starts the game, asks the player for consent if a privacy law requires it, and decides which
// adverts are loaded and shown. To set up a game, override the functions from CanStartGame to
// OnLoadComplete.
class BasicTemplateGameManager : public BaseTemplateGameManager, public IPanelHost {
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
  // Returns the game's tuning data, or an empty reference if the game has none.
  virtual engine::Ref<Brumbold::DataManagement::MetaDataStorage> GetMetaDataStorage() { return {}; }
  // Returns the tuning data's rows of class TMetaDataStorage.
  template <typename TMetaDataStorage>
  std::vector<engine::Ref<TMetaDataStorage>> GetMetaDataStorage() {
    const engine::Ref<Brumbold::DataManagement::MetaDataStorage> storage = GetMetaDataStorage();
    return storage ? storage->GetDataStorage<TMetaDataStorage>()
                   : std::vector<engine::Ref<TMetaDataStorage>>();
  }
  void LogAnalytics(std::string eventName, Brumbold::Analytics::EventData eventData);

  // Override these to set up the game during the start-up. They are called in this order.
  virtual bool CanStartGame() { return true; }
  virtual void SetupScene(const SceneReference& scene);
  virtual bool IsGameReady() { return true; }
  virtual void OnLoadComplete() {}
  // The start-up waits at most this many seconds for the advert service.
  virtual float GetMaximumAdvertWaitTime() const { return 5; }

  // Privacy choices are saved under keys that begin with this text.
  virtual std::string GetGameManagerKey() const = 0;
  bool IsGdprApplicable() const override { return BaseTemplateGameManager::IsGdprApplicable(); }
  bool IsCcpaApplicable() const override { return BaseTemplateGameManager::IsCcpaApplicable(); }
  // The player's privacy choices. They are saved immediately, but only take effect when UpdateGdpr
  // or UpdateCcpa is called.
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

  // Opens the consent panel if the GDPR or the CCPA applies. Returns whether the GDPR applies.
  bool ShowGdprSettings(const Action& onComplete);
  // Open the consent panel. onComplete runs when the panel has opened, not when it is closed.
  void ShowGdpr(GdprMode mode, const Action& onComplete);
  void ShowCcpa(const Action& onComplete) { LoadGdpr(GdprMode::CcpaSettings, onComplete); }
  void LoadGdpr(GdprMode mode, Action onComplete, Action onFailed = nullptr);
  bool IsShowingGdpr() const;
  // Meant to show a banner to players who don't get personalised adverts. This banner does not
  // exist, so the function only runs `onComplete` at the end of the frame.
  static engine::Routine LoadGdprBanner(Action onComplete);
  bool IsGdprBannerDisabled() const { return BlockGdprBanner(); }

  // Blocks the game until all copies of the returned handle are gone.
  [[nodiscard]] IGamePanels::BusyBlocker SetBusy(IGamePanels::Cover cover,
                                                 const std::string& message = {});
  IGamePanels& GetPanels() const { return *panels_; }
  SoundMute& GetSoundMute() const { return *soundMute_; }
  virtual bool IsSoundEnabled() const = 0;
  virtual void SetSoundEnabled(bool enabled) = 0;

  void RestartTemplate() override;

  // Whether adverts of this type should be loaded. Games with adverts override this.
  virtual bool IsAdvertRequestAllowed(AdType /*type*/) const { return false; }
  bool IsAdvertBlocked(AdType type) const;
  void RequestAdverts();
  void RequestAdvert(AdType type);
  // Requests an advert after a delay in game time. Does nothing while another delayed request is
  // pending, even one for another type.
  void RequestAdvert(AdType type, float delay);
  bool HasAdvert(AdType type) const;
  virtual bool CanShowAdvert(AdType type) const;
  virtual bool CanShowInterstitial(AdvertServedReason reason) const;
  virtual bool CanShowVideoReward(const std::string& placement) const;
  virtual bool IsAdvertCapped(AdType type, const std::string& placement, Action onUncapped) const;
  // Whether enough time for an interstitial has passed since the game started and since the last
  // full-screen advert.
  virtual bool IsInterstitialApplicable() const;
  // Whether players get rewards without watching a video.
  virtual bool AreRewardedVideosBypassed() const;

  // Both return false, and never call a callback, if the advert cannot be shown. If the player
  // cancels an interstitial, `onComplete` is called.
  bool ShowInterstitial(AdvertServedReason reason, Action onComplete = nullptr,
                        FailedAction onFailed = nullptr);
  virtual bool ShowVideoReward(AdvertServedReason reason, Action onComplete, Action onCancelled,
                               FailedAction onFailed, const std::string& placement);

  // When the last full-screen advert ended, in real seconds since the application started. 0 if
  // there was none.
  float GetAdvertShownTime() const { return advertShownTime_; }
  void SetAdvertShownTime(float time) { advertShownTime_ = time; }
  void ResetAdvertShownTime();

  bool IsBannerVisible() const override;
  // Whether the game wants to show a banner. The banner only appears when one has been loaded.
  void SetBannerVisible(bool visible);

  // Call this when a button for a rewarded video appears. If no video is available, measures the
  // time until one is, and reports it to analytics.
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
  // Whether privacy choices that the player has not made yet count as accepted.
  virtual bool IsConsentAssumed() const { return true; }
  // Whether to suppress the banner that LoadGdprBanner would show.
  virtual bool BlockGdprBanner() const { return false; }

  // Called when an advert starts or stops covering the screen.
  virtual void OnAdvertVisible(bool /*visible*/) {}
  virtual void OnAdvertManagerAdvertAvailable(AdType type, bool available);
  static engine::Routine RunInNextFrame(Action action);

 private:
  friend class SimulatedAdverts;

  engine::Routine UnblockIfRestartFails();
  engine::Routine WaitForInitialise(SceneReference scene);
  // Applies the player's privacy choices. Where the GDPR applies, asks players who have not made
  // them yet.
  void ApplyStoredConsent();
  void ApplyConsentWithoutGdpr();
  void OnAdvertIdentifierReady();
  // Used instead of OnAdvertIdentifierReady where the GDPR does not apply.
  void OnIdentifierReadyWithoutGdpr();
  std::string GetConsentKey(std::string_view name) const;
  void StoreChoice(std::string_view name, bool value);
  // Returns the value to use if the privacy choice `name` cannot be read: IsConsentAssumed() if
  // the player has not made the choice yet, or false if the saved choice is damaged.
  bool GetConsentDefault(std::string_view name);

  // Returns an action that calls ResetAdvertShownTime, then runs `action`, which may be empty.
  Action CreateAdvertEndedAction(Action action);
  bool DisplayAdvert(AdType type, AdvertServedReason reason, Action completeAction,
                     Action cancelledAction, FailedAction failedAction,
                     const std::string& placement);
  engine::Routine RequestLater(AdType type, float delay);
  void LogVideoRewardButtonDelays();

  // These two are null before OnInitialise and after OnShutdown.
  std::unique_ptr<IGamePanels> panels_;
  std::unique_ptr<SoundMute> soundMute_;
  IGamePanels::BusyBlocker restartBlocker_;

  bool loadingGdpr_ = false;
  engine::Subscription identifierReady_;
  // In real seconds since the application started.
  float gameStartTime_ = 0;

  float advertRequestTimer_ = 0;
  engine::RoutineHandle delayedRequest_;
  float advertShownTime_ = 0;
  bool bannerHidden_ = false;
  bool previousBannerVisible_ = false;
  // Maps each placement (a place in the game that offers a video) to the time when its button began
  // to wait for a video, in seconds since 1970.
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
