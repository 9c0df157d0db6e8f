#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/event.h"
#include "framework/kernel/execution_queue.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/values/version_number.h"
#include "template/adverts/advert_platform.h"

namespace Brumbold {
class SaveGameManager;
}
namespace engine {
struct AdvertisingId;
}

namespace Brumbold::Utilities::Adverts {

// The number of rewarded videos that were watched to the end within one hour.
struct TrackingWindow {
  static void Describe(engine::TypeBuilder<TrackingWindow>& type);

  // Whole hours since 1970-01-01 UTC.
  std::int32_t epochHour = 0;
  std::int32_t rewardedCount = 0;
};

// Tells listeners that an advert has been loaded. Only for games that load adverts without
// AdvertManager, which calls callbacks instead of publishing this notification.
struct NotificationAdvertLoaded final : NotificationManagement::BaseNotification {
  explicit NotificationAdvertLoaded(AdType advertType) : advertType(advertType) {}

  const AdType advertType;
};

// Loads and shows adverts. When the game restarts, this manager and the loaded adverts are kept.
//
// Call Activate first, then UpdateConsent or RequestConsent. Until IsReady returns true, no adverts
// are loaded or shown. All callbacks run on the main thread.
class AdvertManager : public Manager {
 public:
  static void Describe(engine::TypeBuilder<AdvertManager>& type);

  using Action = std::function<void()>;
  using FailedAction = std::function<void(const std::string& message)>;
  using RewardAction = std::function<void(const std::string& label, double amount)>;

  static constexpr std::string_view trackingWindowListKey = "AdvertManager_TrackingWindowList";
  static constexpr std::string_view rewardedVideoCompleteKey =
      "AdvertManager_RewardedVideoComplete";
  static constexpr int hoursInDay = 24;
  static constexpr int hoursInWeek = 168;

  // Starts the advert platform. Calls `onComplete` when the manager is ready, or `onFailed` if the
  // platform reports an error. If the platform has already been started, this may happen
  // immediately.
  //
  // Returns false, and never calls a callback, if the platform cannot start.
  bool Activate(Action onComplete, Action onFailed);
  // These functions call `action` when the manager has been activated, has failed, or is ready. If
  // that has already happened, they call it immediately.
  void RegisterActivatedAction(Action action);
  void RegisterFailedAction(Action action);
  void RegisterReadyAction(Action action);

  bool IsAvailable() const { return available_; }
  bool IsActivated() const { return activated_; }
  bool HasFailed() const { return failed_; }
  bool IsReady() const { return ready_; }

  // UpdateConsent and UpdateCcpa pass the player's privacy choices to the advert platform.
  // RequestConsent lets the platform ask the player instead. All three throw InvalidOperationError
  // unless IsAvailable().
  void UpdateConsent(bool ageConfirmed, bool consentGiven);
  void UpdateCcpa(bool doNotSell);
  void RequestConsent();
  // Whether the GDPR or the CCPA applies to the player. Both throw InvalidOperationError unless
  // IsActivated().
  bool IsGdprApplicable() const;
  bool IsCcpaApplicable() const;

  // Returns whether a request was made. If so, `onComplete` or `onFailed` is called later, unless
  // the game restarts first. Requests that fail are not repeated.
  bool RequestAdvert(AdType type, Action onComplete = nullptr, FailedAction onFailed = nullptr);
  int GetRequestCount() const { return requestCount_; }
  bool CanRequestAdvert(AdType type) const;
  bool HasAdvert(AdType type) const;
  bool RequestingAdvert(AdType type) const;
  bool DisplayingAdvert(AdType type) const;
  // Whether another advert covers the screen, so that an advert of this type cannot be shown now.
  bool DisplayingConflictingAdvert(AdType type) const;
  bool AdvertCapped(AdType type, const std::string& placement, Action onUncapped);

  // DisplayAdvert returns whether the advert is shown. If so, exactly one of `complete`,
  // `cancelled` and `failed` is called later, unless the game restarts first.
  struct DisplayActions {
    Action complete;
    Action cancelled;
    FailedAction failed;
    RewardAction rewardGiven;
  };
  bool DisplayAdvert(AdType type, DisplayActions actions, const std::string& placement);

  void HideBannerAdvert(bool hide);
  bool IsBannerAdvertHidden() const { return bannerAdvertHidden_; }
  void SetBannerPosition(BannerPosition position);
  float GetBannerHeight() const;
  void ShowDebugger();

  engine::Event<AdType, bool>& AdvertHasBecomeAvailable() { return advertHasBecomeAvailable_; }
  engine::Event<bool>& BannerAdvertHasToggled() { return bannerAdvertHasToggled_; }
  engine::Event<AdType>& AdvertHasCompleted() { return advertHasCompleted_; }
  engine::Event<bool>& AdvertVisiblityHasChanged() { return advertVisibilityHasChanged_; }

  // Requests the device's advertising identifier again. This also happens whenever the game
  // resumes.
  void Refresh();
  void SetIdentifier(std::string id, bool trackingEnabled);
  // Calls the action after every refresh, and immediately if the identifier is already known.
  engine::Subscription RegisterIdentifierReadyAction(Action action);
  bool IsIdentifierReady() const { return identifierReady_; }
  bool IsIdentifierSupported() const { return identifierSupported_; }
  const std::string& GetIdentifier() const { return identifier_; }
  bool IsTrackingEnabled() const { return trackingEnabled_; }

  // Starting with this OS version, some devices ask the player before they reveal the advertising
  // identifier. The devices that this game supports don't ask, so the functions below do nothing.
  virtual VersionNumber GetTransparencyTrackingVersion() const = 0;
  bool IsUsingTransparencyTracking() const { return false; }
  bool IsRequestingTrackingOnLaunch() const { return false; }
  // Returns whether the player is asked. The callback is only called in that case.
  bool RequestTracking(const Action& /*onComplete*/) { return false; }
  bool RefreshTracking() { return false; }

  // Returns the number of whole hours since 1970-01-01 UTC, as in TrackingWindow::epochHour.
  std::int32_t GetEpochHour() const;
  static std::int32_t GetEpochHour(double epochSeconds);
  // When the player last watched a rewarded video to the end, in seconds since 1970-01-01 UTC. 0 if
  // they have not watched any.
  double GetVideoRewardCompleteTime();
  void SetVideoRewardCompleteTime(double epochSeconds);
  double GetTimeSinceVideoRewardComplete();
  // Returns how many rewarded videos the player watched on each day. Day 0 is the last 24 hours,
  // day 1 the 24 hours before that. Days without videos have no entry.
  std::map<int, int> GetDailyVideoRewardCount();
  // Returns how many rewarded videos the player watched from the hour of startTime to the hour of
  // endTime, both included. Videos older than seven days may be missing.
  int GetVideoRewardCount(double startTime, double endTime);
  const std::vector<TrackingWindow>& GetTrackingWindowList();
  // Counts a rewarded video as watched. SimulatedAdverts calls this, because its videos are not
  // shown by this manager.
  void TrackDebugAdvert(AdType type);

  void OnInitialise() override;
  void OnRegister() override;
  void OnPause(bool paused) override;
  void OnDeactivate() override;
  void OnShutdown() override;
  void OnFrame() override;

 protected:
  // Creates and initialises the platform. Returns nullptr if it cannot start.
  virtual std::shared_ptr<IAdvertPlatform> CreatePlatform(
      std::function<void(bool)> onActivated) = 0;
  virtual void DetachPlatform(IAdvertPlatform& platform) = 0;

  // Returns a function that can be called on any thread. It queues the action, which then runs on
  // the main thread if the manager still exists.
  template <typename... Arguments>
  std::function<void(Arguments...)> OnMainThread(std::function<void(Arguments...)> action) {
    return Post(alive_, std::move(action));
  }

  // Returns an empty reference until a scene of the game has provided the save manager.
  const engine::Ref<SaveGameManager>& GetSaveGameManager();

 private:
  struct ActivationCallbacks {
    Action onComplete;
    Action onFailed;
  };

  template <typename... Arguments>
  std::function<void(Arguments...)> Post(std::shared_ptr<const bool> stillNeeded,
                                         std::function<void(Arguments...)> action) const;
  // Like OnMainThread, but drops the action if the game has been restarted in the meantime.
  template <typename... Arguments>
  std::function<void(Arguments...)> OnMainThreadInThisGame(
      std::function<void(Arguments...)> action) const {
    return Post(isGameRunning_, std::move(action));
  }

  void StartPlatform();
  void OnPlatformActivated(bool result);
  void OnAvailabilityEvent(AdType type, bool available);
  void OnAdvertFullyWatched(AdType type, const Action& onComplete);
  void RequireAvailable(const char* operation) const;
  void RunAndClear(std::vector<Action>& actions);
  void SetReady();

  // Reads the list from the saved game if that has not happened yet.
  std::vector<TrackingWindow>& LoadTrackingWindowList();
  // Returns the entry for the current hour, which is always the first in trackingWindowList_.
  TrackingWindow& GetCurrentTrackingWindow();
  void CountRewardedVideo();
  void StoreTrackingWindowList();

  std::shared_ptr<Execution::ExecutionQueue> executionQueue_;
  engine::Ref<SaveGameManager> saves_;
  // `alive_` becomes false when the manager is destroyed, and `isGameRunning_` when the game
  // restarts, so that pending callbacks do nothing. Only accessed on the main thread.
  std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
  std::shared_ptr<bool> isGameRunning_ = std::make_shared<bool>(true);

  std::shared_ptr<IAdvertPlatform> platform_;
  Template::ThreadedEvent<AdType, bool>::Subscription availabilityEvents_;
  bool activationStarted_ = false;
  bool available_ = false;
  bool failed_ = false;
  bool activated_ = false;
  bool ready_ = false;
  std::vector<ActivationCallbacks> activationCallbacks_;
  std::vector<Action> activatedActions_;
  std::vector<Action> failedActions_;
  std::vector<Action> readyActions_;

  int requestCount_ = 0;
  bool bannerAdvertHidden_ = false;
  std::set<AdType> availableSet_;
  std::set<AdType> displayingAdvertSet_;
  engine::EventSource<AdType, bool> advertHasBecomeAvailable_;
  engine::EventSource<bool> bannerAdvertHasToggled_;
  engine::EventSource<AdType> advertHasCompleted_;
  engine::EventSource<bool> advertVisibilityHasChanged_;

  bool identifierReady_ = false;
  bool identifierSupported_ = false;
  std::string identifier_;
  bool trackingEnabled_ = false;
  engine::EventSource<> identifierReadyAction_;

  // The number of rewarded videos in each hour. New hours are added at the front. Has no value
  // until the list has been read from the saved game.
  std::optional<std::vector<TrackingWindow>> trackingWindowList_;
};

template <typename... Arguments>
std::function<void(Arguments...)> AdvertManager::Post(
    std::shared_ptr<const bool> stillNeeded, std::function<void(Arguments...)> action) const {
  return [queue = executionQueue_, stillNeeded = std::move(stillNeeded),
          action = std::move(action)](Arguments... arguments) {
    queue->Enqueue(
        std::make_shared<Execution::ExecutableAction>([stillNeeded, action, arguments...] {
          if (*stillNeeded && action) {
            action(arguments...);
          }
        }));
  };
}

}  // namespace Brumbold::Utilities::Adverts
