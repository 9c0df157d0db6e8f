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

// How many rewarded videos were watched to the end within one hour.
struct TrackingWindow {
  static void Describe(engine::TypeBuilder<TrackingWindow>& type);

  // Whole hours since 1970-01-01 UTC.
  std::int32_t epochHour = 0;
  std::int32_t rewardedCount = 0;
};

// For who loads adverts himself; the manager below tells its callers directly.
struct NotificationAdvertLoaded final : NotificationManagement::BaseNotification {
  explicit NotificationAdvertLoaded(AdType advertType) : advertType(advertType) {}

  const AdType advertType;
};

// Loads and shows adverts on request; when to do so is for others to decide. It lives on through a
// restart of the game, with whatever the platform has loaded.
//
// First comes the activation, then the player's consent makes it ready. Before that nothing is
// requested or shown. Everything that it reports comes on the main thread, and never from inside
// the call that asked for it; callbacks of a game that has been restarted since are dropped.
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

  // False when the platform cannot start, which is final: neither action is called then. Otherwise
  // onComplete waits for the service to be ready; after the activation it is called at once.
  bool Activate(Action onComplete, Action onFailed);
  // Each is called at most once, at once when its state has been reached already.
  void RegisterActivatedAction(Action action);
  void RegisterFailedAction(Action action);
  void RegisterReadyAction(Action action);

  bool IsAvailable() const { return available_; }
  bool IsActivated() const { return activated_; }
  bool HasFailed() const { return failed_; }
  bool IsReady() const { return ready_; }

  // These raise an invalid-operation error unless the service is available. The first makes it
  // ready once it is activated.
  void UpdateConsent(bool ageConfirmed, bool consentGiven);
  void UpdateCcpa(bool doNotSell);
  void RequestConsent();
  // Which law holds; an invalid-operation error before the activation.
  bool IsGdprApplicable() const;
  bool IsCcpaApplicable() const;

  // Whether the request was made. Nobody repeats one that fails.
  bool RequestAdvert(AdType type, Action onComplete = nullptr, FailedAction onFailed = nullptr);
  int GetRequestCount() const { return requestCount_; }
  bool CanRequestAdvert(AdType type) const;
  bool HasAdvert(AdType type) const;
  bool RequestingAdvert(AdType type) const;
  bool DisplayingAdvert(AdType type) const;
  // Only one advert covers the screen at a time.
  bool DisplayingConflictingAdvert(AdType type) const;
  bool AdvertCapped(AdType type, const std::string& placement, Action onUncapped);

  // Whether the advert is shown. Then just one of complete, cancelled and failed follows.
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
  engine::Event<bool>& AdvertVisiblityHasChanged() { return advertVisiblityHasChanged_; }

  // Asks for the device's advertising identifier again, as every resume does.
  void Refresh();
  void SetIdentifier(std::string id, bool trackingEnabled);
  // Calls the action at once when the identifier is known, and after every refresh.
  engine::Subscription RegisterIdentifierReadyAction(Action action);
  bool IsIdentifierReady() const { return identifierReady_; }
  bool IsIdentifierSupported() const { return identifierSupported_; }
  const std::string& GetIdentifier() const { return identifier_; }
  bool IsTrackingEnabled() const { return trackingEnabled_; }

  // Devices that ask the player before they give the identifier away; this kind does not.
  virtual VersionNumber GetTransparencyTrackingVersion() const = 0;
  bool IsUsingTransparencyTracking() const { return false; }
  bool IsRequestingTrackingOnLaunch() const { return false; }
  // Whether the player is asked; the action is called only then.
  bool RequestTracking(const Action& /*onComplete*/) { return false; }
  bool RefreshTracking() { return false; }

  // The record of rewarded videos that were watched to the end.
  std::int32_t GetEpochHour() const;
  static std::int32_t GetEpochHour(double epochSeconds);
  // Seconds since 1970-01-01 UTC; 0 for never.
  double GetVideoRewardCompleteTime();
  void SetVideoRewardCompleteTime(double epochSeconds);
  double GetTimeSinceVideoRewardComplete();
  // By days: 0 is the last 24 hours, 1 the 24 before. Days without any are missing.
  std::map<int, int> GetDailyVideoRewardCount();
  // Between two times, the hours of both included.
  int GetVideoRewardCount(double startTime, double endTime);
  const std::vector<TrackingWindow>& GetTrackingWindowList();
  // Counts an advert that was only pretended.
  void TrackDebugAdvert(AdType type);

  void OnInitialise() override;
  void OnRegister() override;
  void OnPause(bool paused) override;
  void OnDeactivate() override;
  void OnShutdown() override;
  void OnFrame() override;

 protected:
  // Makes and initialises the platform; empty when it cannot start.
  virtual std::shared_ptr<IAdvertPlatform> CreatePlatform(
      std::function<void(bool)> onActivated) = 0;
  virtual void DetachPlatform(IAdvertPlatform& platform) = 0;

  // The call may come on any thread; the action runs with a later frame, as long as the manager
  // lives.
  template <typename... Arguments>
  std::function<void(Arguments...)> OnMainThread(std::function<void(Arguments...)> action) {
    return Post(alive_, std::move(action));
  }

  // Empty until a scene of the game has had one.
  const engine::Ref<SaveGameManager>& GetSaveGameManager();

 private:
  struct Caller {
    Action onComplete;
    Action onFailed;
  };

  template <typename... Arguments>
  std::function<void(Arguments...)> Post(std::shared_ptr<const bool> wanted,
                                         std::function<void(Arguments...)> action) const;
  // As OnMainThread, until the present game ends.
  template <typename... Arguments>
  std::function<void(Arguments...)> ForThisGame(std::function<void(Arguments...)> action) const {
    return Post(inThisGame_, std::move(action));
  }

  void OnPlatformActivated(bool result);
  void OnAvailablityEvent(AdType type, bool available);
  void RequireAvailable(const char* operation) const;
  void RunAll(std::vector<Action>& actions);
  void SetReady();

  // The first window is that of this hour afterwards.
  TrackingWindow& GetCurrentTrackingWindow();
  void CountRewardedVideo();
  void StoreTrackingWindowList();

  std::shared_ptr<Execution::ExecutionQueue> executionQueue_;
  engine::Ref<SaveGameManager> saves_;
  // Read and written on the main thread alone.
  std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
  std::shared_ptr<bool> inThisGame_ = std::make_shared<bool>(true);

  std::shared_ptr<IAdvertPlatform> platform_;
  Template::ThreadedEvent<AdType, bool>::Subscription availabilityEvents_;
  bool alreadyActivated_ = false;
  bool available_ = false;
  bool failed_ = false;
  bool activated_ = false;
  bool ready_ = false;
  std::vector<Caller> activationCallers_;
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
  engine::EventSource<bool> advertVisiblityHasChanged_;

  bool identifierReady_ = false;
  bool identifierSupported_ = false;
  std::string identifier_;
  bool trackingEnabled_ = false;
  engine::EventSource<> identifierReadyAction_;

  // Newest first, unless the player has set the clock back. Empty until it has been read.
  std::optional<std::vector<TrackingWindow>> trackingWindowList_;
};

template <typename... Arguments>
std::function<void(Arguments...)> AdvertManager::Post(
    std::shared_ptr<const bool> wanted, std::function<void(Arguments...)> action) const {
  return [queue = executionQueue_, wanted = std::move(wanted),
          action = std::move(action)](Arguments... arguments) {
    queue->Enqueue(std::make_shared<Execution::ExecutableAction>([wanted, action, arguments...] {
      if (*wanted && action) {
        action(arguments...);
      }
    }));
  };
}

}  // namespace Brumbold::Utilities::Adverts
