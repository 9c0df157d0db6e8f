/*
 * Imitates an advert service with timers. Update compares CanShow with the remembered state of
 * each requested type and reports only changes to the game manager. Display starts a routine that
 * mutes the sound, covers the game and then calls one of the two actions. While that routine holds
 * its blocker, showing_ makes CanShow refuse every type.
 */
#include "template/game/simulated_adverts.h"

#include <cmath>

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "template/adverts/template_advert_manager.h"
#include "template/configuration/real_time.h"

namespace Template {

namespace {

// All in seconds.
constexpr double advertBlockTime = 25;
constexpr double bannerBlockTime = 15;
// At the start of each interval, no advert is available for a while.
constexpr float unavailableInterval = 30;
constexpr double unavailableTime = 5;
constexpr float advertLength = 1.5f;

}  // namespace

SimulatedAdverts::SimulatedAdverts(BasicTemplateGameManager& manager) : manager_(manager) {
  // Treat the start as if each type had just been shown, which also gives CanShow the entries that
  // at() needs. If this runs at 2 seconds, adverts are blocked until 27, available until 30, and
  // unavailable again until 35.
  for (const AdType type :
       {AdType::Interstitial, AdType::OfferWall, AdType::VideoReward, AdType::Banner}) {
    shownTime_[type] = GetRealTimeSinceStartup();
  }
}

void SimulatedAdverts::Request(AdType type) {
  // Only the first request starts the banner's waiting time, so repeated requests don't postpone
  // it.
  const bool isFirstRequest = requested_.insert(type).second;
  if (isFirstRequest && type == AdType::Banner) {
    bannerRequestTime_ = GetRealTimeSinceStartup();
  }
}

bool SimulatedAdverts::CanShow(AdType type) const {
  const double now = GetRealTimeSinceStartup();
  if (!showing_.expired()) {
    return false;
  }
  if (type == AdType::Banner) {
    return requested_.contains(type) && now - bannerRequestTime_ > bannerBlockTime;
  }
  if (overrideTimer_ > 0) {
    return true;
  }
  const bool isBlocked = now <= shownTime_.at(type) + advertBlockTime;
  // Let developers see regularly what the game does when no advert is available.
  const bool isUnavailable = std::fmod(now, unavailableInterval) <= unavailableTime;
  return !isBlocked && !isUnavailable;
}

void SimulatedAdverts::Update(float unscaledSeconds) {
  // A developer can press A to get adverts without waiting.
  if (engine::GetService<engine::Input>().WentDown(engine::InputButton::A)) {
    overrideTimer_ = unavailableInterval;
  }
  // This also runs below zero, which does no harm because only a positive value counts.
  overrideTimer_ -= unscaledSeconds;
  // Copy the set, because listeners may request other adverts.
  for (const AdType type : std::set(requested_)) {
    const bool isReady = CanShow(type);
    const bool wasReady = ready_.contains(type);
    if (isReady == wasReady) {
      continue;
    }
    if (isReady) {
      ready_.insert(type);
    } else {
      ready_.erase(type);
    }
    manager_.OnAdvertManagerAdvertAvailable(type, isReady);
  }
}

bool SimulatedAdverts::Display(AdType type, const std::string& placement, Action onComplete,
                               Action onCancelled) {
  if (!CanShow(type)) {
    return false;
  }
  manager_.StartRoutine(Show(type, placement, std::move(onComplete), std::move(onCancelled)));
  return true;
}

// The parameters are taken by value, because the routine continues over several frames after
// Display has returned.
engine::Routine SimulatedAdverts::Show(AdType type, std::string placement, Action onComplete,
                                       Action onCancelled) {
  SoundMute::Handle mute = manager_.GetSoundMute().Mute();
  const std::string placementText = placement.empty() ? "default placement" : '"' + placement + '"';
  IGamePanels::BusyBlocker busy =
      manager_.SetBusy(IGamePanels::Cover::Transparent,
                       engine::GetEnumerationName(type) + "<br><size=75%>" + placementText);
  // Only a weak reference, so that the routine's own handle decides when the advert ends.
  showing_ = busy;
  bool cancelled = false;
  for (float time = 0; time < advertLength && !cancelled;
       time += engine::GetService<engine::FrameTime>().unscaledDeltaTime) {
    co_await engine::NextFrame();
    cancelled = engine::GetService<engine::Input>().IsHeld(engine::InputButton::Back);
  }
  // End the advert completely before calling the action, which may show the next advert.
  busy.reset();
  // A cancelled advert also starts the block time, but only a completed one is tracked.
  shownTime_[type] = GetRealTimeSinceStartup();
  if (!cancelled) {
    manager_.GetAdvertManager()->TrackDebugAdvert(type);
  }
  mute.reset();
  const Action& action = cancelled ? onCancelled : onComplete;
  if (action) {
    action();
  }
}

}  // namespace Template
