/*
 * Stands between the game and an advert platform, and passes on requests for adverts only after
 * activation and consent. Activate creates the platform, whose answer arrives in
 * OnPlatformActivated. UpdateConsent or RequestConsent then makes the manager ready; until then,
 * the queries about adverts return false. Actions registered too early wait in lists, which are
 * run or dropped once the outcome is known. Callbacks for the platform are wrapped so that they
 * run later on the main thread, and those that belong to one game are cancelled when OnDeactivate
 * ends it.
 */
#include "template/adverts/advert_manager.h"

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/preference_store.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/execution_manager.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/preferences_helper.h"

namespace Brumbold::Utilities::Adverts {

namespace {

constexpr float defaultBannerHeight = 50;

constexpr std::string_view forceGdprKey = "AdvertManager_Debug_ForceGDPR";
constexpr std::string_view forceNonGdprKey = "AdvertManager_Debug_ForceNonGDPR";
constexpr std::string_view forceCcpaKey = "AdvertManager_Debug_ForceCCPA";
constexpr std::string_view forceAttKey = "AdvertManager_Debug_ForceATT";

void StoreAndQuit(std::string_view key, bool value) {
  PreferencesHelper::SetBoolean(key, value);
  engine::GetService<engine::PreferenceStore>().Flush();
  engine::GetService<engine::ApplicationFacts>().quitRequested = true;
}

// Stores a debug setting that overrides which privacy laws apply, then quits the game. Deletes the
// other settings of this kind, because only one can be used at a time. The game doesn't use these
// settings yet.
void ForceRegion(std::string_view key, bool value) {
  // The ATT setting is not in this list, because it is stored without ForceRegion and can be
  // combined with any of these three.
  for (const std::string_view other : {forceGdprKey, forceNonGdprKey, forceCcpaKey}) {
    if (other != key) {
      engine::GetService<engine::PreferenceStore>().DeleteKey(other);
    }
  }
  StoreAndQuit(key, value);
}

}  // namespace

void AdvertManager::Describe(engine::TypeBuilder<AdvertManager>& type) {
  type.Base<Manager>();

  using Option = DebugManager::OptionAttribute;
  // Adds a property without a field behind it. Reading it looks up the preference, which counts as
  // false if it is missing. Writing it calls `store`, which also quits the game.
  const auto addDebugOption = [&type](const char* property, const char* name, std::string_view key,
                                      void (*store)(std::string_view, bool)) {
    type.Property(
            property,
            [key](const AdvertManager&) { return PreferencesHelper::GetBoolean(key, false); },
            [key, store](AdvertManager&, bool value) { store(key, value); })
        .SerialisedOnly()
        .Mark(Option{.name = name});
  };
  addDebugOption("DebugForceGdpr", "Advert Manager/Force GDPR", forceGdprKey, &ForceRegion);
  addDebugOption("DebugForceNonGdpr", "Advert Manager/Force Non GDPR", forceNonGdprKey,
                 &ForceRegion);
  addDebugOption("DebugForceCcpa", "Advert Manager/Force CCPA", forceCcpaKey, &ForceRegion);
  addDebugOption("DebugForceAtt", "Advert Manager/Force ATT", forceAttKey, &StoreAndQuit);
  // This option is used like a button: any change of its value requests tracking.
  type.Property(
          "DebugRequestTracking", [](const AdvertManager&) { return false; },
          [](AdvertManager& manager, bool) { manager.RequestTracking(nullptr); })
      .SerialisedOnly()
      .Mark(Option{.name = "Advert Manager/Request Tracking"});
}

void AdvertManager::OnInitialise() {
  Manager::OnInitialise();
  Refresh();
}

void AdvertManager::OnRegister() {
  Manager::OnRegister();
  executionQueue_ = GetInitialiser()->GetExecutionManager()->GetExecutionQueue();
  // Discard the cached list of watched videos, because the game may have restarted with another
  // saved game.
  trackingWindowList_.reset();
}

void AdvertManager::OnPause(bool paused) {
  Manager::OnPause(paused);
  if (!paused) {
    // The player may have changed the device's advertising settings in the meantime.
    Refresh();
  }
  if (activated_) {
    platform_->OnApplicationPause(paused);
  }
}

void AdvertManager::OnDeactivate() {
  // Cancel the pending callbacks of this game, but not those of the next one.
  *isGameRunning_ = false;
  // Callbacks made so far share the old flag, which is now false. Setting that flag back to true
  // would revive them, so the next game needs a flag of its own.
  isGameRunning_ = std::make_shared<bool>(true);
  activationCallbacks_.clear();
  activatedActions_.clear();
  failedActions_.clear();
  readyActions_.clear();
  // Clear this set, because the callbacks that remove adverts from it are not called after a
  // restart.
  displayingAdvertSet_.clear();
  // The cancelled callbacks can no longer lower the count, so requests still under way would be
  // counted forever.
  requestCount_ = 0;
  Manager::OnDeactivate();
}

void AdvertManager::OnShutdown() {
  // Cancel all pending callbacks.
  *alive_ = false;
  availabilityEvents_.reset();
  // Without this check, platform_ could be null here, because Activate may have found no platform.
  if (available_) {
    DetachPlatform(*platform_);
  }
  Manager::OnShutdown();
}

void AdvertManager::OnFrame() {
  if (platform_ != nullptr) {
    platform_->Update();
  }
}

void AdvertManager::RunAndClear(std::vector<Action>& actions) {
  // Empties the list before the first action runs, so that an action that changes the list doesn't
  // disturb this loop.
  const std::vector<Action> currentActions = std::exchange(actions, {});
  for (const Action& action : currentActions) {
    // Catch errors, so that the other actions still run.
    engine::CatchAndLog(engine::Ref<engine::Object>(this), action);
  }
}

void AdvertManager::StartPlatform() {
  platform_ = CreatePlatform(OnMainThread(
      std::function<void(bool)>([this](bool result) { OnPlatformActivated(result); })));
  available_ = platform_ != nullptr;
  if (available_) {
    // Uses OnMainThread and not OnMainThreadInThisGame, because the platform stays when the game
    // restarts and its adverts must still be tracked.
    availabilityEvents_ =
        platform_->AvailabilityEvent().Subscribe(OnMainThread(std::function<void(AdType, bool)>(
            [this](AdType type, bool available) { OnAvailabilityEvent(type, available); })));
  }
}

// Creates the platform on the first call only. Returns false, without calling either action, if
// there is no platform. Otherwise returns true, even if activation has failed, because onFailed
// reports that. The actions run during this call if the platform has already answered.
bool AdvertManager::Activate(Action onComplete, Action onFailed) {
  if (!activationStarted_) {
    activationStarted_ = true;
    StartPlatform();
  }
  if (!available_) {
    // These actions wait for a platform that will never start.
    activatedActions_.clear();
    failedActions_.clear();
    readyActions_.clear();
    return false;
  }
  // While the platform has yet to answer, neither flag is set. Afterwards exactly one is.
  const bool hasPlatformAnswered = activated_ || failed_;
  if (!hasPlatformAnswered) {
    activationCallbacks_.push_back({std::move(onComplete), std::move(onFailed)});
    return true;
  }
  const Action& action = activated_ ? onComplete : onFailed;
  if (action) {
    action();
  }
  return true;
}

void AdvertManager::OnPlatformActivated(bool result) {
  // The callers are taken out and the flags set before any action runs, so that an action that
  // calls Activate again gets its answer at once and doesn't change the list in use.
  const std::vector<ActivationCallbacks> callers = std::exchange(activationCallbacks_, {});
  activated_ = result;
  failed_ = !result;
  if (activated_) {
    failedActions_.clear();
    RunAndClear(activatedActions_);
    // The manager is not ready until the player's consent is known.
    for (const ActivationCallbacks& caller : callers) {
      // An action that has just run, such as a waiting UpdateConsent, may already have made the
      // manager ready. Then onComplete runs at once, otherwise it waits for SetReady.
      RegisterReadyAction(caller.onComplete);
    }
  } else {
    activatedActions_.clear();
    readyActions_.clear();
    RunAndClear(failedActions_);
    for (const ActivationCallbacks& caller : callers) {
      if (caller.onFailed) {
        caller.onFailed();
      }
    }
  }
}

// Runs the action at once if the platform is active, and drops it if activation has failed. Before
// the answer, the action waits for OnPlatformActivated.
void AdvertManager::RegisterActivatedAction(Action action) {
  if (!action || failed_) {
    return;
  }
  if (activated_) {
    action();
  } else {
    activatedActions_.push_back(std::move(action));
  }
}

void AdvertManager::RegisterFailedAction(Action action) {
  if (!action || activated_) {
    return;
  }
  if (failed_) {
    action();
  } else {
    failedActions_.push_back(std::move(action));
  }
}

// Unlike RegisterActivatedAction, this also waits for consent, so an action can stay in the list
// long after the platform has become active.
void AdvertManager::RegisterReadyAction(Action action) {
  if (!action || failed_) {
    return;
  }
  if (ready_) {
    action();
  } else {
    readyActions_.push_back(std::move(action));
  }
}

// Only the first call has an effect, so UpdateConsent may be called again when the player changes
// their choice. The flag is set first, so that the waiting actions can already request adverts.
void AdvertManager::SetReady() {
  if (!ready_) {
    ready_ = true;
    RunAndClear(readyActions_);
  }
}

// Also throws after an Activate that returned false, so callers must check that result first.
void AdvertManager::RequireAvailable(const char* operation) const {
  if (!available_) {
    throw engine::InvalidOperationError(std::string(operation) +
                                        " should not be called before Activate()");
  }
}

void AdvertManager::UpdateConsent(bool ageConfirmed, bool consentGiven) {
  RequireAvailable("UpdateConsent");
  // The choice is copied and applied once the platform is active. IsGdprApplicable has to be
  // called inside the action, because it throws before activation.
  RegisterActivatedAction([this, ageConfirmed, consentGiven] {
    // Where the GDPR does not apply, adverts don't need the player's consent.
    const bool isConsentOptional = !IsGdprApplicable();
    // Where consent is optional, UpdateConsent(false, false) therefore passes true for both.
    platform_->SetGdprAgeConfirmed(ageConfirmed || isConsentOptional);
    platform_->SetGdprConsentGiven(consentGiven || isConsentOptional);
    SetReady();
  });
}

void AdvertManager::UpdateCcpa(bool doNotSell) {
  RequireAvailable("UpdateCcpa");
  RegisterActivatedAction([this, doNotSell] { platform_->SetCcpaDoNotSell(doNotSell); });
}

void AdvertManager::RequestConsent() {
  RequireAvailable("RequestConsent");
  if (ready_) {
    throw engine::InvalidOperationError(
        "RequestConsent cannot be called after the manager is ready");
  }
  // The callback carries no result, so the manager becomes ready whatever the player has answered.
  RegisterActivatedAction(
      [this] { platform_->RequestGdprConsent(OnMainThread(Action([this] { SetReady(); }))); });
}

bool AdvertManager::IsGdprApplicable() const {
  if (!activated_) {
    throw engine::InvalidOperationError(
        "AdvertManager is not activated - unable to obtain GdprApplicable status");
  }
  // An empty value means that the platform can't tell, and only then does the device's region
  // decide. A known false is used as it is.
  const std::optional<bool> known = platform_->IsGdprApplicable();
  return known ? *known : Locale::IsGdprRegion();
}

bool AdvertManager::IsCcpaApplicable() const {
  return !IsGdprApplicable() && Locale::IsCcpaRegion();
}

// ready_ is checked first, because platform_ may be null before that. A type can be requested only
// while it is idle: not loading, loaded, displayed or being hidden.
bool AdvertManager::CanRequestAdvert(AdType type) const {
  return ready_ && platform_->IsAdOfTypeSupported(type) && !platform_->IsAdOfTypeRequested(type) &&
         !platform_->HasAdOfType(type) && !platform_->DisplayingAdOfType(type) &&
         !platform_->HidingAdOfType(type);
}

bool AdvertManager::HasAdvert(AdType type) const {
  return ready_ && platform_->IsAdOfTypeSupported(type) && platform_->HasAdOfType(type);
}

bool AdvertManager::RequestingAdvert(AdType type) const {
  return ready_ && platform_->IsAdOfTypeSupported(type) && platform_->IsAdOfTypeRequested(type);
}

bool AdvertManager::DisplayingAdvert(AdType type) const {
  // Also ask the platform, because displayingAdvertSet_ does not contain banners, nor adverts that
  // were opened before the game restarted.
  return ready_ && (displayingAdvertSet_.contains(type) || platform_->DisplayingAdOfType(type));
}

// Two adverts that cover the screen must not overlap. A rewarded video is refused during an
// interstitial and the other way round, but a banner never conflicts.
bool AdvertManager::DisplayingConflictingAdvert(AdType type) const {
  const bool coversScreen = type == AdType::Interstitial || type == AdType::VideoReward;
  return coversScreen &&
         (DisplayingAdvert(AdType::Interstitial) || DisplayingAdvert(AdType::VideoReward));
}

bool AdvertManager::AdvertCapped(AdType type, const std::string& placement, Action onUncapped) {
  return ready_ &&
         platform_->IsAdOfTypeCapped(
             type, placement, onUncapped ? OnMainThreadInThisGame(std::move(onUncapped)) : nullptr);
}

// Returns false, without calling either callback, if the advert can't be requested now. Otherwise
// requestCount_ stays raised until one of the callbacks lowers it.
bool AdvertManager::RequestAdvert(AdType type, Action onComplete, FailedAction onFailed) {
  if (!CanRequestAdvert(type)) {
    return false;
  }
  Action finishRequest = [this, onComplete = std::move(onComplete)] {
    // Lower the count before calling onComplete, so that it sees the right number and an error
    // thrown there can't leave the count too high.
    --requestCount_;
    if (onComplete) {
      onComplete();
    }
  };
  std::function<void(std::string)> failRequest =
      [this, onFailed = std::move(onFailed)](const std::string& message) {
        --requestCount_;
        if (onFailed) {
          onFailed(message);
        }
      };
  platform_->RequestAd(type, OnMainThreadInThisGame(std::move(finishRequest)),
                       OnMainThreadInThisGame(std::move(failRequest)));
  // The callbacks above only run later, even if the platform has already answered.
  ++requestCount_;
  return true;
}

void AdvertManager::OnAvailabilityEvent(AdType type, bool available) {
  // Tell the platform again whether banners are hidden, because HideBannerAdvert only does so while
  // a banner is loaded.
  if (type == AdType::Banner && available) {
    platform_->HideAd(type, bannerAdvertHidden_);
  }
  // insert and erase report whether the set has changed, so repeated events are not passed on. The
  // sequence true, true, false reaches the listeners as true, false.
  const bool changed =
      available ? availableSet_.insert(type).second : availableSet_.erase(type) != 0;
  if (changed) {
    advertHasBecomeAvailable_.Raise(type, available);
  }
}

void AdvertManager::OnAdvertFullyWatched(AdType type, const Action& onComplete) {
  // Remove the advert first. Otherwise an onComplete that opens the next full-screen advert would
  // be refused because of this one.
  displayingAdvertSet_.erase(type);
  if (type == AdType::VideoReward) {
    // Catch errors, so that the player gets the reward even if counting the video fails.
    engine::CatchAndLog(engine::Ref<engine::Object>(this), [this] { CountRewardedVideo(); });
  }
  if (onComplete) {
    onComplete();
  }
  advertHasCompleted_.Raise(type);
}

bool AdvertManager::DisplayAdvert(AdType type, DisplayActions actions,
                                  const std::string& placement) {
  if (!HasAdvert(type) || DisplayingConflictingAdvert(type)) {
    return false;
  }
  // fullyWatched, cancelled and failed end the display, so each removes the type from
  // displayingAdvertSet_ before it calls the game's action. visible and rewardGiven can arrive
  // while the advert is still open and leave the set alone.
  AdvertDisplay display;
  display.visible = OnMainThreadInThisGame(std::function<void(bool)>(
      [this](bool visible) { advertVisibilityHasChanged_.Raise(visible); }));
  display.fullyWatched =
      OnMainThreadInThisGame(Action([this, type, complete = std::move(actions.complete)] {
        OnAdvertFullyWatched(type, complete);
      }));
  display.cancelled =
      OnMainThreadInThisGame(Action([this, type, cancelled = std::move(actions.cancelled)] {
        displayingAdvertSet_.erase(type);
        if (cancelled) {
          cancelled();
        }
      }));
  display.failed = OnMainThreadInThisGame(std::function<void(std::string)>(
      [this, type, failed = std::move(actions.failed)](const std::string& message) {
        displayingAdvertSet_.erase(type);
        if (failed) {
          failed(message);
        }
      }));
  display.rewardGiven = OnMainThreadInThisGame(
      std::function<void(std::string, double)>(std::move(actions.rewardGiven)));
  platform_->DisplayAd(type, std::move(display), placement);
  // The callbacks above only run later, even if the platform has already called them.
  displayingAdvertSet_.insert(type);
  return true;
}

void AdvertManager::HideBannerAdvert(bool hide) {
  if (!ready_ || hide == bannerAdvertHidden_) {
    return;
  }
  if (!hide) {
    // Load a banner if there is none yet.
    RequestAdvert(AdType::Banner);
  }
  if (platform_->DisplayingAdOfType(AdType::Banner)) {
    platform_->HideAd(AdType::Banner, hide);
  }
  // Remember the wish even if no banner is displayed, because OnAvailabilityEvent applies it to
  // the next banner that loads.
  bannerAdvertHidden_ = hide;
  bannerAdvertHasToggled_.Raise(!hide);
}

void AdvertManager::SetBannerPosition(BannerPosition position) {
  if (ready_) {
    platform_->SetBannerPosition(position);
  }
}

float AdvertManager::GetBannerHeight() const {
  return ready_ ? platform_->GetBannerHeight() : defaultBannerHeight;
}

void AdvertManager::ShowDebugger() {
  if (ready_) {
    platform_->ShowDebugger();
  }
}

void AdvertManager::Refresh() {
  // Reset this before the request, so that it can't overwrite an answer. Until the answer comes,
  // new listeners wait instead of being called with the old identifier.
  identifierReady_ = false;
  identifierSupported_ = engine::GetService<engine::DeviceFacts>().RequestAdvertisingId(
      [manager = engine::Ref<AdvertManager>(this)](const engine::AdvertisingId& answer) {
        if (manager) {
          manager->SetIdentifier(answer.id, answer.trackingEnabled);
        }
      });
  if (!identifierSupported_) {
    // No answer will come, so tell the listeners now that there is no identifier.
    constexpr bool trackingEnabled = false;
    SetIdentifier({}, trackingEnabled);
  }
}

// Tells the listeners after every refresh, even if nothing has changed, so they must cope with
// repeated calls. They are called last, when all values are stored.
void AdvertManager::SetIdentifier(std::string id, bool trackingEnabled) {
  identifier_ = std::move(id);
  trackingEnabled_ = trackingEnabled;
  identifierReady_ = true;
  identifierReadyAction_.Raise();
}

// The action must not be empty, because it is called without a check. It runs at once if the
// identifier is known, and again after later refreshes while the subscription lasts.
engine::Subscription AdvertManager::RegisterIdentifierReadyAction(Action action) {
  engine::Subscription subscription = identifierReadyAction_.Subscribe(action);
  if (identifierReady_) {
    action();
  }
  return subscription;
}

}  // namespace Brumbold::Utilities::Adverts
