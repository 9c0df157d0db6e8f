#include "template/adverts/ad_mediation_sdk.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "engine/platform/preference_store.h"
#include "engine/text/numbers.h"
#include "template/adverts/stand_in_screen.h"

namespace Brumbold::Utilities::Adverts::Sdk {

using engine::GetService;

namespace {

constexpr double advertSeconds = 15;
constexpr float bannerHeight = 50;
// The preference that stores when all rewarded videos will be available again, in minutes since
// 1970.
constexpr std::string_view allVideosAvailableKey = "AdMediation_FullVideoSupply";

int GetMinute() {
  return engine::SaturatingCast<int>(GetService<engine::Clock>().GetUtcNow().ToUnixSeconds() / 60);
}

}  // namespace

void AdMediation::Initialise() {
  Deliver([output = output_.get(), state = behaviour.consentDialogState] {
    output->initialised.Raise(state);
  });
}

void AdMediation::ShowMediationDebugger() {
  Template::StandInScreen::Show(
      {.title = "Adverts", .text = "There are no advert networks here to look at."}, nullptr);
}

void AdMediation::Load(AdFormat format, const std::string& unitId) {
  SendLoadResult(format, unitId);
}

void AdMediation::SendLoadResult(AdFormat format, const std::string& unitId,
                                 const std::string& placement) {
  AdEvent event{
      .type = AdEventType::Loaded, .format = format, .unitId = unitId, .placement = placement};
  if (const auto error = behaviour.loadErrors.find(format); error != behaviour.loadErrors.end()) {
    event.type = AdEventType::LoadFailed;
    event.errorText = error->second;
  } else if (format == AdFormat::Rewarded && !HasVideo()) {
    event.type = AdEventType::LoadFailed;
    event.errorText = "There is no video just now.";
  }
  Send(std::move(event));
}

int AdMediation::GetAllVideosAvailableMinute() const {
  engine::PreferenceStore& store = GetService<engine::PreferenceStore>();
  const int now = GetMinute();
  const int latest = now + behaviour.maxAvailableVideos * behaviour.minutesPerNewVideo;
  const int stored = store.GetInt(allVideosAvailableKey);
  if (stored > latest) {
    // The device's clock has been set back. Store the latest possible time, so that the player does
    // not have to wait until the clock has caught up.
    store.SetInt(allVideosAvailableKey, latest);
  }
  // A time in the past means that all videos are available now.
  return std::clamp(stored, now, latest);
}

bool AdMediation::HasVideo() const {
  const int minutesFromFirstToAll =
      (behaviour.maxAvailableVideos - 1) * behaviour.minutesPerNewVideo;
  return GetAllVideosAvailableMinute() - GetMinute() <= minutesFromFirstToAll;
}

void AdMediation::UseUpVideo() {
  GetService<engine::PreferenceStore>().SetInt(
      allVideosAvailableKey, GetAllVideosAvailableMinute() + behaviour.minutesPerNewVideo);
}

void AdMediation::Show(AdFormat format, const std::string& unitId, const std::string& placement) {
  const AdEvent event{.format = format,
                      .unitId = unitId,
                      .placement = placement,
                      .networkName = "Local",
                      .revenue = behaviour.revenue};
  const auto error = behaviour.displayErrors.find(format);
  if (error != behaviour.displayErrors.end()) {
    AdEvent failure = event;
    failure.errorText = error->second;
    SendAs(AdEventType::DisplayFailed, std::move(failure));
    return;
  }
  SendAs(AdEventType::Displayed, event);
  SendAs(AdEventType::RevenuePaid, event);

  const bool isRewarded = format == AdFormat::Rewarded;
  Template::StandInScreen::Show(
      {.title = "loc_template_advert_title",
       .text = isRewarded ? "loc_template_advert_reward" : "loc_template_advert_text",
       .closeText = "loc_template_advert_close",
       .secondsOpen = advertSeconds},
      [this, event] { OnAdvertClosed(event); });
}

void AdMediation::OnAdvertClosed(const AdEvent& event) {
  if (event.format == AdFormat::Rewarded) {
    // Only use up the video now, so that a player who quits the game during the video can watch it
    // again.
    UseUpVideo();
    if (behaviour.givesReward) {
      AdEvent reward = event;
      reward.rewardLabel = "Reward";
      reward.rewardAmount = 1;
      SendAs(AdEventType::ReceivedReward, std::move(reward));
    }
  }
  SendAs(AdEventType::Hidden, event);
}

void AdMediation::CreateBanner(const std::string& unitId, BannerPosition position) {
  banners_[unitId].position = position;
  SendLoadResult(AdFormat::Banner, unitId);
}

void AdMediation::ShowBanner(const std::string& unitId) {
  Banner& banner = banners_[unitId];
  if (!banner.visible) {
    banner.visible = true;
    SendLoadResult(AdFormat::Banner, unitId, banner.placement);
  }
}

void AdMediation::HideBanner(const std::string& unitId) {
  banners_[unitId].visible = false;
}

void AdMediation::SetBannerPlacement(const std::string& unitId, const std::string& placement) {
  banners_[unitId].placement = placement;
}

float AdMediation::GetAdaptiveBannerHeight(float /*width*/) const {
  return bannerHeight;
}

void AdMediation::Send(AdEvent event) {
  Deliver([output = output_.get(), event = std::move(event)] { output->adverts.Raise(event); });
}

void AdMediation::SendAs(AdEventType type, AdEvent event) {
  event.type = type;
  Send(std::move(event));
}

void AdMediation::Deliver(std::function<void()> raise) {
  const auto deliver = [output = output_, raise = std::move(raise),
                        usesOtherThread = behaviour.usesOtherThread] {
    {
      const std::lock_guard lock(output->waitingMutex);
      output->waiting.push_back(raise);
    }
    if (usesOtherThread) {
      // Tasks of the thread pool can run in any order, so each delivers the oldest waiting event.
      GetService<engine::ThreadPool>().Post([output] { output->DeliverNext(); });
    } else {
      output->DeliverNext();
    }
  };
  GetService<engine::PlatformQueue>().PostAfter(behaviour.responseDelaySeconds, deliver);
}

void AdMediation::Output::DeliverNext() {
  // Wait until the previous event has been delivered, so that events arrive one at a time.
  const std::lock_guard deliveryLock(deliveryMutex);
  std::function<void()> next;
  {
    // There is always an event, because Deliver adds one for each call of this function.
    const std::lock_guard waitingLock(waitingMutex);
    next = std::move(waiting.front());
    waiting.pop_front();
  }
  next();
}

}  // namespace Brumbold::Utilities::Adverts::Sdk
