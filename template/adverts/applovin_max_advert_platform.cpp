/*
 * Loads and shows adverts through a mediation service and turns the service's events into the
 * callbacks and events of the game. An advert that isn't a banner moves from requestMap_ to
 * loadedSet_ to displayMap_, and leaves the last one when it is hidden or cannot be shown. Events
 * can arrive on any thread, so mutex_ guards these three containers and is released before the
 * game's callbacks run. Banners work differently: each position gets its own ad unit, and a loaded
 * banner counts as displayed. Initialise must come first, and RequestAd throws until the service
 * has reported that it is ready.
 */
#include "template/adverts/applovin_max_advert_platform.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/text/text.h"

namespace Brumbold::Utilities::Adverts {

using engine::GetEnumerationName;
using engine::InvalidOperationError;

namespace {

// One row of the table below, which FindPosition searches by either member to convert in both
// directions.
struct PositionPair {
  BannerPosition position;
  Sdk::BannerPosition sdkPosition;
};
// The game's banner positions, and the matching positions of the advert service.
// BannerPosition::Center matches three of them, and is converted to the first.
constexpr std::array<PositionPair, 9> positionPairs = {{
    {BannerPosition::Bottom, Sdk::BannerPosition::BottomCenter},
    {BannerPosition::Top, Sdk::BannerPosition::TopCenter},
    {BannerPosition::BottomLeft, Sdk::BannerPosition::BottomLeft},
    {BannerPosition::BottomRight, Sdk::BannerPosition::BottomRight},
    {BannerPosition::TopLeft, Sdk::BannerPosition::TopLeft},
    {BannerPosition::TopRight, Sdk::BannerPosition::TopRight},
    {BannerPosition::Center, Sdk::BannerPosition::Centered},
    {BannerPosition::Center, Sdk::BannerPosition::CenterLeft},
    {BannerPosition::Center, Sdk::BannerPosition::CenterRight},
}};

// The member pointer selects the column to search, and the first matching row wins. Searching
// `position` for Center gives the row with Centered, while searching `sdkPosition` for CenterRight
// gives a row whose `position` is Center. The returned reference stays valid because the table is
// a constant that lives as long as the program.
template <typename Position>
const PositionPair& FindPosition(Position PositionPair::*member, Position position) {
  const auto pair = std::ranges::find(positionPairs, position, member);
  if (pair == positionPairs.end()) {
    throw InvalidOperationError("Unknown banner position");
  }
  return *pair;
}

AdType ToAdType(Sdk::AdFormat format) {
  switch (format) {
    case Sdk::AdFormat::Banner:
      return AdType::Banner;
    case Sdk::AdFormat::Interstitial:
      return AdType::Interstitial;
    case Sdk::AdFormat::Rewarded:
      return AdType::VideoReward;
  }
  throw InvalidOperationError("Unknown advert format");
}

// Must not be called for banners, because every type other than VideoReward becomes Interstitial.
// RequestAd and DisplayAd handle banners before they get here.
Sdk::AdFormat ToFormat(AdType type) {
  return type == AdType::VideoReward ? Sdk::AdFormat::Rewarded : Sdk::AdFormat::Interstitial;
}

Sdk::AdMediation& GetSdk() {
  return engine::GetService<Sdk::AdMediation>();
}

// Does nothing if the action is empty, since calling an empty std::function would throw. Callers
// must not hold mutex_, because the action may call methods such as HasAdOfType or RequestAd,
// which lock it.
template <typename... Parameters, typename... Arguments>
void CallAction(const std::function<void(Parameters...)>& action, const Arguments&... arguments) {
  if (action) {
    try {
      action(arguments...);
    } catch (...) {  // NOLINT
      // Ignore errors in the game's callbacks. Otherwise, they would prevent this class from
      // updating the state of its adverts.
    }
  }
}

}  // namespace

// The object must be owned by a std::shared_ptr. Otherwise weak_from_this returns an empty pointer
// and the handlers below ignore each event. A second call with the same ad units throws in
// AddUnits, because they are already in unitMap_.
bool AppLovinMaxAdvertPlatform::Initialise(const Settings& settings,
                                           std::function<void(bool)> onInitialised) {
  AddUnits(AdType::Banner, settings.bannerId);
  AddUnits(AdType::Interstitial, settings.interstitialId);
  AddUnits(AdType::VideoReward, settings.rewardedId);
  // AddUnits makes no entry for an empty list, so the map is empty only if the game has no ad
  // units at all. Nothing has been subscribed yet, so the callback can't be called after this.
  if (unitMap_.empty()) {
    return false;
  }
  const std::weak_ptr<AppLovinMaxAdvertPlatform> weak = weak_from_this();
  sdkEvents_ = GetSdk().AdvertEvent().Subscribe([weak](const Sdk::AdEvent& event) {
    if (const auto self = weak.lock()) {
      self->OnAdvertEvent(event);
    }
  });
  sdkInitialised_ = GetSdk().InitialisedEvent().Subscribe(
      [weak, onInitialised = std::move(onInitialised)](Sdk::ConsentDialogState state) {
        const auto self = weak.lock();
        // Handle only the first event, so that `onInitialised` isn't called twice.
        if (self != nullptr && !self->initialised_) {
          // Set the state before initialised_, because IsGdprApplicable reads it as soon as
          // initialised_ is true.
          self->consentDialogState_ = state;
          self->initialised_ = true;
          constexpr bool succeeded = true;
          CallAction(onInitialised, succeeded);
        }
      });
  GetSdk().SetSdkKey(sdkKey_);
  // Start the service after both subscriptions exist, so that an event raised during the start is
  // not missed.
  GetSdk().Initialise();
  return true;
}

// Splits a list such as "a,b" into the units "a" and "b". A list such as "a,a" throws, because
// FindFreeBannerUnit treats a unit as taken once any position uses it. The check covers one advert
// type, not units shared between types.
void AppLovinMaxAdvertPlatform::AddUnits(AdType type, const std::string& ids) {
  if (ids.empty()) {
    return;
  }
  std::vector<std::string>& units = unitMap_[type];
  for (const std::string_view id : engine::Split(ids, ',')) {
    if (std::ranges::find(units, id) != units.end()) {
      throw InvalidOperationError("Ad units are not unique");
    }
    units.emplace_back(id);
  }
}

std::optional<bool> AppLovinMaxAdvertPlatform::IsGdprApplicable() const {
  // The consent state arrives with the event that sets initialised_, so there is no answer before
  // that.
  if (!initialised_) {
    throw InvalidOperationError("Not yet initialised");
  }
  const Sdk::ConsentDialogState state = consentDialogState_;
  if (state == Sdk::ConsentDialogState::Unknown) {
    return std::nullopt;
  }
  return state == Sdk::ConsentDialogState::Applies;
}

bool AppLovinMaxAdvertPlatform::IsGdprConsentGiven() const {
  return GetSdk().HasUserConsent();
}

void AppLovinMaxAdvertPlatform::SetGdprConsentGiven(bool given) {
  GetSdk().SetHasUserConsent(given);
}

bool AppLovinMaxAdvertPlatform::IsCcpaDoNotSell() const {
  return GetSdk().IsDoNotSell();
}

void AppLovinMaxAdvertPlatform::SetCcpaDoNotSell(bool doNotSell) {
  GetSdk().SetDoNotSell(doNotSell);
}

void AppLovinMaxAdvertPlatform::ShowDebugger() {
  if (initialised_) {
    GetSdk().ShowMediationDebugger();
    return;
  }
  // While a subscription exists, an earlier call is still waiting, so several early calls open the
  // debugger only once.
  const bool isAlreadyWaiting = debuggerSubscription_ != nullptr;
  if (isAlreadyWaiting) {
    return;
  }
  const auto showDebugger = [weak = weak_from_this()] {
    if (const auto self = weak.lock()) {
      // Ends the subscription, so that the debugger opens for one event only. This runs on the
      // main thread, like ShowDebugger itself, so the two don't access debuggerSubscription_ at
      // the same time.
      self->debuggerSubscription_.reset();
      GetSdk().ShowMediationDebugger();
    }
  };
  // The event can be raised on any thread, but the debugger must be opened on the main thread.
  engine::PlatformQueue& mainThread = engine::GetService<engine::PlatformQueue>();
  // The queue is captured by reference and must therefore outlive this subscription.
  debuggerSubscription_ = GetSdk().InitialisedEvent().Subscribe(
      [&mainThread, showDebugger](Sdk::ConsentDialogState) { mainThread.Post(showDebugger); });
}

void AppLovinMaxAdvertPlatform::SetUserId(const std::string& userId) {
  GetSdk().SetUserId(userId);
}

void AppLovinMaxAdvertPlatform::SetSegment(bool /*paying*/, double /*value*/,
                                           const std::string& customSegment) {
  // Only the name of the segment reaches the service. The other two values are dropped.
  GetSdk().SetSegmentName(customSegment);
}

bool AppLovinMaxAdvertPlatform::IsAdOfTypeSupported(AdType type) const {
  return unitMap_.contains(type) && !GetUnit(type).empty();
}

bool AppLovinMaxAdvertPlatform::IsAdOfTypeRequested(AdType type) const {
  const std::lock_guard lock(mutex_);
  return requestMap_.contains(type);
}

bool AppLovinMaxAdvertPlatform::HasAdOfType(AdType type) const {
  const std::lock_guard lock(mutex_);
  return loadedSet_.contains(type);
}

bool AppLovinMaxAdvertPlatform::DisplayingAdOfType(AdType type) const {
  const std::lock_guard lock(mutex_);
  // DisplayAd rejects banners, so they have no entry in displayMap_. A loaded banner counts as
  // displayed even while it is hidden, which HidingAdOfType reports separately.
  return type == AdType::Banner ? loadedSet_.contains(type) : displayMap_.contains(type);
}

bool AppLovinMaxAdvertPlatform::HidingAdOfType(AdType type) const {
  return type == AdType::Banner && bannerHidden_;
}

void AppLovinMaxAdvertPlatform::RequestAd(AdType type, std::function<void()> complete,
                                          std::function<void(std::string)> failed) {
  if (!initialised_) {
    throw InvalidOperationError("RequestAd: Platform has not been initialised");
  }
  const auto throwIf = [type](bool condition, const char* reason) {
    if (condition) {
      throw InvalidOperationError("RequestAd: Advert of type: " + GetEnumerationName(type) +
                                  reason);
    }
  };
  throwIf(!IsAdOfTypeSupported(type), ": is not supported (No AdUnitID specified)");
  throwIf(IsAdOfTypeRequested(type), ": is already being requested");
  throwIf(HasAdOfType(type), ": is already loaded");
  // Needed for adverts on screen: DisplayAd has removed them from loadedSet_, so the check above
  // doesn't find them.
  throwIf(DisplayingAdOfType(type), ": is currently being displayed");

  {
    // Store the request before the service is called. The event can arrive on another thread at
    // once, and OnLoaded ignores adverts that have no request.
    const std::lock_guard lock(mutex_);
    requestMap_[type] = {std::move(complete), std::move(failed)};
  }
  if (type == AdType::Banner) {
    // The service loads a banner when it is created, or hidden and shown again.
    SelectBanner(currentBannerPosition_);
  } else {
    GetSdk().Load(ToFormat(type), GetUnit(type));
  }
}

// Returns nullptr until CreateBanner has given the current position a unit.
const std::string* AppLovinMaxAdvertPlatform::FindBannerUnit() const {
  const auto unit = bannerPositionUnitMap_.find(currentBannerPosition_);
  return unit != bannerPositionUnitMap_.end() ? &unit->second : nullptr;
}

// Returns the first banner unit that no position uses, or nullptr if there is none. Positions keep
// their units, so the number of units limits how many different positions the game can use.
const std::string* AppLovinMaxAdvertPlatform::FindFreeBannerUnit() const {
  const auto units = unitMap_.find(AdType::Banner);
  if (units == unitMap_.end()) {
    return nullptr;
  }
  for (const std::string& unit : units->second) {
    const bool isTaken = std::ranges::any_of(
        bannerPositionUnitMap_, [&unit](const auto& entry) { return entry.second == unit; });
    if (!isTaken) {
      return &unit;
    }
  }
  return nullptr;
}

void AppLovinMaxAdvertPlatform::CreateBanner(Sdk::BannerPosition position) {
  const std::string* unit = FindFreeBannerUnit();
  if (unit == nullptr) {
    throw InvalidOperationError("Not enough banner units to switch to position: " +
                                GetEnumerationName(position));
  }
  bannerPositionUnitMap_[position] = *unit;
  GetSdk().CreateBanner(*unit, position);
  // A placement that was set before there was a banner is only for the first one.
  if (!defaultBannerPlacement_.empty()) {
    GetSdk().SetBannerPlacement(*unit, defaultBannerPlacement_);
    defaultBannerPlacement_.clear();
  }
}

// With the units "a" and "b", a banner at BottomCenter takes "a". Moving to TopCenter creates a
// banner with "b", hides "a" and shows "b". Moving back finds "a" again and creates nothing, but a
// third position throws in CreateBanner. That happens before anything is hidden, so the old banner
// and its position remain.
void AppLovinMaxAdvertPlatform::SelectBanner(Sdk::BannerPosition position) {
  if (initialised_) {
    if (!bannerPositionUnitMap_.contains(position)) {
      CreateBanner(position);
    }
    // currentBannerPosition_ hasn't changed yet, so this hides the old banner. If the position
    // stays the same, ShowBanner below loads the banner again, because it was hidden.
    if (const std::string* current = FindBannerUnit()) {
      GetSdk().HideBanner(*current);
    }
    // If the game has hidden the banner, the new one isn't shown either. HideAd shows it later,
    // using the position stored below.
    if (!bannerHidden_) {
      GetSdk().ShowBanner(bannerPositionUnitMap_.at(position));
    }
  }
  // Before initialisation, this is the only effect. RequestAd later creates the banner at this
  // position.
  currentBannerPosition_ = position;
}

void AppLovinMaxAdvertPlatform::DisplayAd(AdType type, AdvertDisplay display,
                                          const std::string& placement) {
  if (type == AdType::Banner) {
    throw InvalidOperationError(
        "DisplayAd should not be called for banners as they are automatically displayed");
  }
  if (DisplayingAdOfType(type)) {
    throw InvalidOperationError("Ad of type: " + GetEnumerationName(type) +
                                ": is already being displayed");
  }
  if (!HasAdOfType(type)) {
    throw InvalidOperationError("Ad type of: " + GetEnumerationName(type) +
                                ": has not been loaded");
  }
  {
    // Both changes happen under one lock, so other threads don't see the advert as neither loaded
    // nor displayed. The entry must exist before Show, because the event handlers find the
    // callbacks through it.
    const std::lock_guard lock(mutex_);
    loadedSet_.erase(type);
    displayMap_[type] = {.callbacks = std::move(display)};
  }
  // Raised before Show, so that listeners hear that the advert is used up before any event about
  // its display.
  availability_.Raise(type, false);
  GetSdk().Show(ToFormat(type), GetUnit(type), placement);
}

void AppLovinMaxAdvertPlatform::HideAd(AdType type, bool hidden) {
  if (type != AdType::Banner) {
    throw InvalidOperationError("Only Banner adverts can be shown/hidden");
  }
  if (!HasAdOfType(type)) {
    throw InvalidOperationError("There is no advert of type: " + GetEnumerationName(type) +
                                ": loaded");
  }
  if (hidden == bannerHidden_) {
    return;
  }
  bannerHidden_ = hidden;
  // Loading a banner has assigned an ad unit to its position.
  const std::string& unit = bannerPositionUnitMap_.at(currentBannerPosition_);
  if (hidden) {
    GetSdk().HideBanner(unit);
  } else {
    GetSdk().ShowBanner(unit);
  }
}

BannerPosition AppLovinMaxAdvertPlatform::GetBannerPosition() const {
  return FindPosition(&PositionPair::sdkPosition, currentBannerPosition_).position;
}

void AppLovinMaxAdvertPlatform::SetBannerPosition(BannerPosition position) {
  const Sdk::BannerPosition wanted = FindPosition(&PositionPair::position, position).sdkPosition;
  if (wanted != currentBannerPosition_) {
    SelectBanner(wanted);
  }
}

// Without a banner at the current position, the placement is kept until CreateBanner applies it.
// Otherwise it goes straight to the banner, and a waiting one is discarded as outdated.
void AppLovinMaxAdvertPlatform::SetBannerPlacement(const std::string& placement) {
  if (const std::string* unit = FindBannerUnit()) {
    defaultBannerPlacement_.clear();
    GetSdk().SetBannerPlacement(*unit, placement);
  } else {
    defaultBannerPlacement_ = placement;
  }
}

float AppLovinMaxAdvertPlatform::GetBannerHeight() const {
  return GetSdk().GetAdaptiveBannerHeight(-1);
}

// Accepts any unit configured for the type, not just the one in use. With the units "a" and "b",
// an event for "b" passes and one for "c" throws. OnAdvertEvent calls this first, so a rejected
// event changes no state.
void AppLovinMaxAdvertPlatform::CheckUnit(AdType type, const std::string& unit) const {
  const auto units = unitMap_.find(type);
  const std::string received = "AdType: " + GetEnumerationName(type) + ": Unit: " + unit;
  if (units == unitMap_.end()) {
    throw InvalidOperationError("Received unexpected event: " + received);
  }
  if (std::ranges::find(units->second, unit) == units->second.end()) {
    throw InvalidOperationError("Received event for the wrong ad unit: " + received +
                                "Expected Unit: " + engine::Join(units->second, ","));
  }
}

void AppLovinMaxAdvertPlatform::OnAdvertEvent(const Sdk::AdEvent& event) {
  const AdType type = ToAdType(event.format);
  CheckUnit(type, event.unitId);
  switch (event.type) {
    case Sdk::AdEventType::Loaded:
      OnLoaded(type);
      break;
    case Sdk::AdEventType::LoadFailed:
      OnLoadFailed(type, event.errorText);
      break;
    case Sdk::AdEventType::Displayed:
      // The entry stays in displayMap_, because the events for the reward and the end of the
      // display still need it. Banners have no entry, so nothing is called for them.
      if (const auto display = FindDisplay(type)) {
        CallAction(display->callbacks.visible, true);
      }
      break;
    case Sdk::AdEventType::DisplayFailed:
      // Taking the entry ends the display. If a Hidden event follows, OnHidden finds nothing and
      // doesn't report a second result.
      if (const auto display = TakeDisplay(type)) {
        CallAction(display->callbacks.failed, event.errorText);
      }
      break;
    case Sdk::AdEventType::Hidden:
      OnHidden(type);
      break;
    case Sdk::AdEventType::Clicked:
      OnClicked(type, event.placement);
      break;
    case Sdk::AdEventType::RevenuePaid:
      OnRevenuePaid(type, event);
      break;
    case Sdk::AdEventType::ReceivedReward:
      OnRewardReceived(type, event);
      break;
    case Sdk::AdEventType::Collapsed:
    case Sdk::AdEventType::Expanded:
      break;
  }
}

void AppLovinMaxAdvertPlatform::OnLoaded(AdType type) {
  Request request;
  {
    const std::lock_guard lock(mutex_);
    const auto found = requestMap_.find(type);
    if (found == requestMap_.end()) {
      // Nobody waits for this advert: the service has reloaded a banner by itself.
      return;
    }
    request = std::move(found->second);
    requestMap_.erase(found);
    loadedSet_.insert(type);
  }
  // The advert is already in loadedSet_, so HasAdOfType returns true for this callback and for the
  // listeners of the event below.
  CallAction(request.complete);
  availability_.Raise(type, true);
}

void AppLovinMaxAdvertPlatform::OnLoadFailed(AdType type, const std::string& error) {
  std::function<void(std::string)> failed;
  {
    const std::lock_guard lock(mutex_);
    // Without a request, `extract` returns an empty handle, `failed` stays empty and nothing is
    // called. With one, the request is removed before the callback runs, so the callback can
    // request the same type again.
    if (auto request = requestMap_.extract(type)) {
      failed = std::move(request.mapped().failed);
    }
  }
  CallAction(failed, error);
}

// Reports the end of a display. If ReceivedReward arrives before Hidden, a video ends with
// `fullyWatched`. If Hidden comes first, it ends with `cancelled`, and the late reward is ignored
// because the entry is gone. An interstitial has no reward to wait for and ends with
// `fullyWatched`.
void AppLovinMaxAdvertPlatform::OnHidden(AdType type) {
  const std::optional<Display> display = TakeDisplay(type);
  if (!display) {
    return;
  }
  CallAction(display->callbacks.visible, false);
  // If no reward has arrived by now, the player has cancelled the video.
  if (type != AdType::VideoReward || display->rewardValid) {
    CallAction(display->callbacks.fullyWatched);
  } else {
    CallAction(display->callbacks.cancelled);
  }
}

void AppLovinMaxAdvertPlatform::OnClicked(AdType type, const std::string& placement) {
  // Drops clicks that arrive when no advert of this type is on screen. Banners are exempt because
  // they aren't shown through DisplayAd.
  if (type == AdType::Banner || DisplayingAdOfType(type)) {
    clicked_.Raise(type, placement);
  }
}

void AppLovinMaxAdvertPlatform::OnRevenuePaid(AdType type, const Sdk::AdEvent& event) {
  // Convert by name, because the numbers of the two enumerations differ.
  const auto advertType = engine::ParseEnumeration<Analytics::AdvertType>(GetEnumerationName(type));
  // Types without an analytics type of the same name are not reported. Unlike clicks, revenue
  // doesn't depend on displayMap_, so it still counts if it arrives after the advert was hidden.
  if (advertType) {
    revenue_.Raise({.advertType = *advertType,
                    .advertPlatform = "AppLovin",
                    .currency = "USD",
                    .revenue = event.revenue,
                    .networkName = event.networkName,
                    .placementName = event.placement,
                    .adUnitId = event.unitId});
  }
}

void AppLovinMaxAdvertPlatform::OnRewardReceived(AdType type, const Sdk::AdEvent& event) {
  std::function<void(std::string, double)> rewardGiven;
  {
    const std::lock_guard lock(mutex_);
    const auto display = displayMap_.find(type);
    if (display != displayMap_.end()) {
      // Set under the lock and before the callback runs, so that OnHidden on another thread sees
      // the reward even if the callback takes long.
      display->second.rewardValid = true;
      // Copied rather than moved, because the entry stays in the map until the advert is hidden.
      rewardGiven = display->second.callbacks.rewardGiven;
    }
  }
  CallAction(rewardGiven, event.rewardLabel, static_cast<double>(event.rewardAmount));
}

// Removes and returns the entry in one locked step. If two events end the same display, only the
// first gets the callbacks, so only one result is reported.
std::optional<AppLovinMaxAdvertPlatform::Display> AppLovinMaxAdvertPlatform::TakeDisplay(
    AdType type) {
  const std::lock_guard lock(mutex_);
  auto display = displayMap_.extract(type);
  return display ? std::optional(std::move(display.mapped())) : std::nullopt;
}

// Returns a copy, so that the callbacks remain usable after the lock is released, even if another
// thread takes the entry meanwhile.
std::optional<AppLovinMaxAdvertPlatform::Display> AppLovinMaxAdvertPlatform::FindDisplay(
    AdType type) const {
  const std::lock_guard lock(mutex_);
  const auto display = displayMap_.find(type);
  return display != displayMap_.end() ? std::optional(display->second) : std::nullopt;
}

}  // namespace Brumbold::Utilities::Adverts
