/*
 * Keeps adverts loaded, decides whether one may be shown now, and displays it while the game is
 * blocked and muted. OnFrame and RequestAdverts keep asking for new adverts, and each request
 * first passes IsAdvertBlocked and IsAdvertRequestAllowed. ShowInterstitial and ShowVideoReward
 * check blocking, availability and caps, then hand over to DisplayAdvert, whose callbacks release
 * the game, request the next advert and report to analytics. The time at which the last advert
 * ended feeds back into IsInterstitialApplicable. If simulatedAdverts_ is set, it takes over
 * requesting and displaying from the real advert manager.
 */
#include <algorithm>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/real_time.h"
#include "template/experiments/template_experiment_manager.h"
#include "template/game/basic_template_game_manager.h"
#include "template/game/simulated_adverts.h"

namespace Template {

namespace {

// Seconds between two rounds of requests in OnFrame, measured in unscaled time.
constexpr float advertRequestInterval = 10;
// Seconds between the end of an advert and the request for the next one of the same type.
constexpr float nextRequestDelay = 1;

// Callers may pass an empty action, and calling an empty std::function would throw.
void RunAction(const BasicTemplateGameManager::Action& action) {
  if (action) {
    action();
  }
}

}  // namespace

// The routine takes the action by value because it outlives the caller's statement: a reference
// would dangle after the first co_await. OnDeactivate stops all routines, so an action still
// waiting then is dropped.
engine::Routine BasicTemplateGameManager::RunInNextFrame(Action action) {
  co_await engine::NextFrame();
  RunAction(action);
}

bool BasicTemplateGameManager::AreRewardedVideosBypassed() const {
  const auto experiments = GetExperimentManager();
  return experiments->bypassRewardedVideos->GetValue() ||
         IsInSegment(*experiments->rewardedVideoBypassedSegment);
}

// The global switch comes first and covers every type. No-ads mode blocks interstitials and
// banners but not rewarded videos, and an offer wall is blocked by the global switch alone.
bool BasicTemplateGameManager::IsAdvertBlocked(AdType type) const {
  if (AreAdvertsDisabled()) {
    return true;
  }
  switch (type) {
    case AdType::Interstitial:
      return IsNoAdsMode() || !AreInterstitialsEnabled();
    case AdType::VideoReward:
      // If videos are bypassed, the player gets the reward without an advert.
      return AreRewardedVideosBypassed() || !AreRewardedVideosEnabled();
    case AdType::Banner:
      return IsNoAdsMode() || !AreBannersEnabled();
    case AdType::OfferWall:
      break;
  }
  return false;
}

void BasicTemplateGameManager::OnFrame() {
  // Unscaled time keeps the requests going while the game is paused or slowed down.
  const float seconds = engine::GetService<engine::FrameTime>().unscaledDeltaTime;
  if (simulatedAdverts_ != nullptr) {
    simulatedAdverts_->Update(seconds);
  }
  advertRequestTimer_ += seconds;
  if (advertRequestTimer_ >= advertRequestInterval) {
    RequestAdverts();
    // Starting again from zero, instead of subtracting the interval, gives one round per long
    // frame. After a frame of 25 seconds, there is one round, and the next follows 10 seconds
    // later.
    advertRequestTimer_ = 0;
  }
}

void BasicTemplateGameManager::RequestAdverts() {
  RequestAdvert(AdType::Banner);
  RequestAdvert(AdType::VideoReward);
  RequestAdvert(AdType::Interstitial);
}

void BasicTemplateGameManager::RequestAdvert(AdType type) {
  if (IsAdvertBlocked(type) || !IsAdvertRequestAllowed(type)) {
    return;
  }
  // Simulated requests return here, so they never reach the real manager or the analytics calls
  // below.
  if (simulatedAdverts_ != nullptr) {
    simulatedAdverts_->Request(type);
    return;
  }
  const bool requested = GetAdvertManager()->RequestAdvert(
      type, [this, type] { GetAnalyticsManager()->LogAdvertLoaded(type); },
      [this, type](const std::string& message) {
        GetAnalyticsManager()->LogAdvertRequestFailed(type, message);
      });
  // Log only requests that the manager reports as made, since this function is called again and
  // again by the timer.
  if (requested) {
    GetAnalyticsManager()->LogAdvertRequested(type);
  }
}

void BasicTemplateGameManager::RequestAdvert(AdType type, float delay) {
  // A finished routine no longer counts as running, so the handle needs no reset. A request
  // dropped here is made up for by the next round in OnFrame, unless it is for an offer wall.
  if (delayedRequest_ == nullptr || !delayedRequest_->IsRunning()) {
    delayedRequest_ = StartRoutine(RequestLater(type, delay));
  }
}

engine::Routine BasicTemplateGameManager::RequestLater(AdType type, float delay) {
  co_await engine::Seconds(delay);
  RequestAdvert(type);
}

bool BasicTemplateGameManager::HasAdvert(AdType type) const {
  return GetAdvertManager()->HasAdvert(type);
}

bool BasicTemplateGameManager::CanShowAdvert(AdType type) const {
  if (simulatedAdverts_ != nullptr) {
    return simulatedAdverts_->CanShow(type);
  }
  return HasAdvert(type) && !GetAdvertManager()->DisplayingConflictingAdvert(type);
}

bool BasicTemplateGameManager::CanShowInterstitial(AdvertServedReason /*reason*/) const {
  return CanShowAdvert(AdType::Interstitial) && !IsAdvertCapped(AdType::Interstitial, {}, nullptr);
}

bool BasicTemplateGameManager::CanShowVideoReward(const std::string& placement) const {
  // With videos bypassed, neither a loaded advert nor a cap matters, because no video will be
  // played.
  return AreRewardedVideosBypassed() || (CanShowAdvert(AdType::VideoReward) &&
                                         !IsAdvertCapped(AdType::VideoReward, placement, nullptr));
}

bool BasicTemplateGameManager::IsAdvertCapped(AdType type, const std::string& placement,
                                              Action onUncapped) const {
  // Simulated adverts are never capped. The manager is not asked then, so onUncapped is discarded
  // without being called.
  return simulatedAdverts_ == nullptr &&
         GetAdvertManager()->AdvertCapped(type, placement, std::move(onUncapped));
}

bool BasicTemplateGameManager::IsInterstitialApplicable() const {
  const auto experiments = GetExperimentManager();
  // All times are floats, like gameStartTime_ and advertShownTime_.
  const auto now = static_cast<float>(GetRealTimeSinceStartup());
  const auto interval = static_cast<float>(experiments->advertInterval->GetValue());
  auto startBlockTime = static_cast<float>(experiments->advertBlockTime->GetValue());
  if (GetAnalyticsManager()->IsFirstSession()) {
    // The first session can only lengthen the block: 10 and 30 seconds give 30, and so do 30 and
    // 10.
    startBlockTime = std::max(
        startBlockTime, static_cast<float>(experiments->firstSessionAdvertBlockTime->GetValue()));
  }
  // An interval below one second disables interstitials. Don't simplify this to "interval < 1",
  // which would be false for NaN.
  if (!(interval >= 1)) {
    return false;
  }
  // Without a block time, the first interstitial waits as long as all others.
  if (startBlockTime < 1) {
    startBlockTime = interval;
  }
  // Both conditions must hold. With a game start at 20, a block time of 30 and an interval of 60,
  // the first passes after second 50. The second passes after second 60, because advertShownTime_
  // is 0 until an advert has ended. If one ends at 100, the next is possible after 160.
  const bool isStartBlockOver = now - gameStartTime_ > startBlockTime;
  const bool isLastAdvertLongAgo = now - advertShownTime_ > interval;
  return isStartBlockOver && isLastAdvertLongAgo;
}

BasicTemplateGameManager::Action BasicTemplateGameManager::CreateAdvertEndedAction(Action action) {
  return [this, action = std::move(action)] {
    // Set the time first, so that an action that asks for another interstitial already sees the
    // new waiting time.
    ResetAdvertShownTime();
    RunAction(action);
  };
}

bool BasicTemplateGameManager::ShowInterstitial(AdvertServedReason reason, Action onComplete,
                                                FailedAction onFailed) {
  // Load adverts for the next time, even if none can be shown now.
  RequestAdvert(AdType::Interstitial);
  RequestAdvert(AdType::VideoReward);
  if (IsAdvertBlocked(AdType::Interstitial) || !CanShowInterstitial(reason) ||
      !IsInterstitialApplicable()) {
    return false;
  }
  // Cancelling an interstitial counts as watching it.
  const Action onEnded = CreateAdvertEndedAction(std::move(onComplete));
  // onFailed is not wrapped, so a failed advert does not restart the waiting time.
  return DisplayAdvert(AdType::Interstitial, reason, onEnded, onEnded, std::move(onFailed), {});
}

bool BasicTemplateGameManager::ShowVideoReward(AdvertServedReason reason, Action onComplete,
                                               Action onCancelled, FailedAction onFailed,
                                               const std::string& placement) {
  // Load adverts for the next time, even if none can be shown now.
  RequestAdvert(AdType::Interstitial);
  RequestAdvert(AdType::VideoReward);
  // This must come before the IsAdvertBlocked check, which reports bypassed videos as blocked and
  // would deny the player the reward.
  if (AreRewardedVideosBypassed()) {
    // As after a real video, onComplete only runs when this function has returned.
    StartRoutine(RunInNextFrame(std::move(onComplete)));
    return true;
  }
  if (IsAdvertBlocked(AdType::VideoReward) || !CanShowVideoReward(placement)) {
    return false;
  }
  return DisplayAdvert(AdType::VideoReward, reason, CreateAdvertEndedAction(std::move(onComplete)),
                       CreateAdvertEndedAction(std::move(onCancelled)), std::move(onFailed),
                       placement);
}

// completeAction and cancelledAction must not be empty, because they are called unchecked; both
// callers wrap theirs with CreateAdvertEndedAction. failedAction may be empty.
bool BasicTemplateGameManager::DisplayAdvert(AdType type, AdvertServedReason reason,
                                             Action completeAction, Action cancelledAction,
                                             FailedAction failedAction,
                                             const std::string& placement) {
  if (simulatedAdverts_ != nullptr) {
    return simulatedAdverts_->Display(type, placement, std::move(completeAction),
                                      std::move(cancelledAction));
  }
  // These handles block and mute the game while the advert is on the screen. `end` releases them.
  struct Blockers {
    IGamePanels::BusyBlocker busy;
    SoundMute::Handle mute;
  };
  // Shared, because each callback holds its own copy of `end`, and the handles are only filled in
  // after the advert has started. Whichever callback runs releases the same pair.
  const auto blockers = std::make_shared<Blockers>();
  const auto end = [this, type, reason, placement, blockers](AdvertServedStatus status,
                                                             const std::string& message) {
    *blockers = {};
    // Catch errors here, so that the player still gets the reward.
    engine::CatchAndLog(engine::Ref<engine::Object>(this), [&] {
      // After an error, there is no quick retry; the next round in OnFrame asks again.
      if (status != AdvertServedStatus::Error) {
        RequestAdvert(type, nextRequestDelay);
      }
      GetAnalyticsManager()->LogAdvertServed(type, reason, status, AdvertUnavailableReason::None,
                                             message, placement);
    });
  };

  TemplateAdvertManager::DisplayActions actions;
  actions.complete = [end, completeAction = std::move(completeAction)] {
    // Release the game before running the caller's action, so that the action finds it unblocked
    // and with its sound restored.
    end(AdvertServedStatus::Default, {});
    completeAction();
  };
  actions.cancelled = [end, cancelledAction = std::move(cancelledAction)] {
    end(AdvertServedStatus::Cancelled, {});
    cancelledAction();
  };
  actions.failed = [end, failedAction = std::move(failedAction)](const std::string& message) {
    end(AdvertServedStatus::Error, message);
    if (failedAction) {
      failedAction(message);
    }
  };
  // Only reports the reward to analytics; the game's own reward code runs through completeAction.
  actions.rewardGiven = [this, type, placement](const std::string& /*label*/, double /*amount*/) {
    if (type == AdType::VideoReward) {
      GetAnalyticsManager()->LogAdvertReward(placement);
    }
  };

  const bool shown = GetAdvertManager()->DisplayAdvert(type, std::move(actions), placement);
  if (shown) {
    GetAnalyticsManager()->LogAdvertStarted(type, reason, placement);
    // `end` always runs after this, because AdvertManager queues its callbacks.
    *blockers = {.busy = SetBusy(IGamePanels::Cover::Transparent), .mute = soundMute_->Mute()};
  }
  return shown;
}

void BasicTemplateGameManager::ResetAdvertShownTime() {
  advertShownTime_ = static_cast<float>(GetRealTimeSinceStartup());
}

void BasicTemplateGameManager::OnAdvertManagerAdvertAvailable(AdType type, bool available) {
  advertAvailabilityHasChanged_.Raise(type, available);
  if (type == AdType::Banner) {
    bannerAvailabilityHasChanged_.Raise(available);
    // Show the new banner, unless the game has hidden banners.
    SetBannerVisible(!bannerHidden_);
  } else if (type == AdType::VideoReward) {
    LogVideoRewardButtonDelays();
    videoRewardAvailabilityHasChanged_.Raise(available);
  }
}

bool BasicTemplateGameManager::IsBannerVisible() const {
  return CanShowAdvert(AdType::Banner) && !GetAdvertManager()->IsBannerAdvertHidden();
}

void BasicTemplateGameManager::SetBannerVisible(bool visible) {
  bannerHidden_ = !visible;
  // A blocked banner is hidden without changing bannerHidden_, so the game's own wish survives and
  // applies again once the block is lifted.
  GetAdvertManager()->HideBannerAdvert(IsAdvertBlocked(AdType::Banner) || bannerHidden_);
  // Read this after HideBannerAdvert, whose effect it includes. Listeners are only told about real
  // changes, although this function is also called whenever banner availability changes.
  const bool isVisible = IsBannerVisible();
  if (isVisible != previousBannerVisible_) {
    previousBannerVisible_ = isVisible;
    bannerVisibilityHasChanged_.Raise(isVisible);
  }
}

void BasicTemplateGameManager::RegisterVideoRewardButton(const std::string& placement) {
  if (!CanShowVideoReward(placement)) {
    // Registering a placement again while it still has no video restarts its measurement.
    videoRewardButtonMap_[placement] = GetRealEpochSeconds();
  }
}

void BasicTemplateGameManager::LogVideoRewardButtonDelays() {
  for (auto button = videoRewardButtonMap_.begin(); button != videoRewardButtonMap_.end();) {
    const auto& [placement, waitStartTime] = *button;
    // Each placement is checked separately because caps can differ between them. Those that still
    // cannot show a video stay in the map and keep their start time.
    if (CanShowVideoReward(placement)) {
      // Subtract as doubles and convert afterwards: a float holding seconds since 1970 is only
      // accurate to about two minutes. A button registered at 1000 and served at 1012.5 reports
      // 12.5. Log before erasing, because `placement` refers to the map entry.
      GetAnalyticsManager()->LogRewardedAdvertButtonDelay(
          placement, static_cast<float>(GetRealEpochSeconds() - waitStartTime));
      button = videoRewardButtonMap_.erase(button);
    } else {
      ++button;
    }
  }
}

}  // namespace Template
