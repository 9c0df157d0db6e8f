#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/type/enumeration.h"
#include "template/analytics/analytics_controller.h"
#include "template/configuration/ad_type.h"
#include "template/configuration/threaded_event.h"

namespace Brumbold::Utilities::Adverts {

class AdvertManager;

enum class BannerPosition {
  Bottom = 0,
  Top = 1,
  BottomLeft = 2,
  BottomRight = 3,
  TopLeft = 4,
  TopRight = 5,
  Center = 6
};
ENGINE_ENUMERATION(BannerPosition, Bottom, Top, BottomLeft, BottomRight, TopLeft, TopRight, Center);

enum class AdTestDeviceType { AdMob = 0, Facebook = 1 };

// Callbacks for the display of one advert, which may be called on any thread. Each display ends
// with a call of `fullyWatched`, `cancelled` or `failed`.
struct AdvertDisplay {
  std::function<void(bool visible)> visible;
  std::function<void()> fullyWatched;
  std::function<void()> cancelled;
  std::function<void(std::string message)> failed;
  std::function<void(std::string label, double amount)> rewardGiven;
};

// A service that loads and shows adverts. Its methods must be called on the main thread, but
// callbacks and events can arrive on any thread.
class IAdvertPlatform {
 public:
  using RevenueData = Analytics::RevenueData;

  // The last three members are comma-separated lists of ad unit IDs, one list for each type of
  // advert. A list is empty if the game does not use this type.
  struct Settings {
    std::string appId;
    std::string securityToken;
    std::string bannerId;
    std::string interstitialId;
    std::string rewardedId;
  };

  virtual ~IAdvertPlatform() = default;

  // Returns false, and never calls the callback, if the platform cannot start.
  virtual bool Initialise(const Settings& settings, std::function<void(bool)> onInitialised) = 0;
  virtual bool IsInitialised() const = 0;

  // Returns no value if the platform does not know whether the GDPR applies to the player.
  virtual std::optional<bool> IsGdprApplicable() const = 0;
  virtual bool IsGdprAgeConfirmed() const = 0;
  virtual void SetGdprAgeConfirmed(bool confirmed) = 0;
  virtual bool IsGdprConsentGiven() const = 0;
  virtual void SetGdprConsentGiven(bool given) = 0;
  virtual bool IsCcpaDoNotSell() const = 0;
  virtual void SetCcpaDoNotSell(bool doNotSell) = 0;

  virtual void Update() = 0;
  virtual void OnApplicationPause(bool paused) = 0;
  virtual void ShowDebugger() = 0;
  virtual void SetUserId(const std::string& userId) = 0;

  virtual Template::ThreadedEvent<AdType, std::string>& ClickedEvent() = 0;
  virtual Template::ThreadedEvent<AdType, bool>& AvailabilityEvent() = 0;
  virtual Template::ThreadedEvent<RevenueData>& RevenueEvent() = 0;

  virtual void SetSegment(bool paying, double value, const std::string& customSegment) = 0;
  virtual void RequestGdprConsent(std::function<void()> onComplete) = 0;
  virtual void AddTestDevice(AdTestDeviceType type, const std::string& deviceId) = 0;

  virtual bool IsAdOfTypeSupported(AdType type) const = 0;
  virtual bool IsAdOfTypeRequested(AdType type) const = 0;
  virtual bool HasAdOfType(AdType type) const = 0;
  virtual bool IsAdOfTypeCapped(AdType type, const std::string& placement,
                                std::function<void()> uncapped) = 0;
  virtual bool DisplayingAdOfType(AdType type) const = 0;
  virtual bool HidingAdOfType(AdType type) const = 0;

  virtual void RequestAd(AdType type, std::function<void()> complete,
                         std::function<void(std::string message)> failed) = 0;
  virtual void DisplayAd(AdType type, AdvertDisplay display, const std::string& placement) = 0;
  virtual void HideAd(AdType type, bool hidden) = 0;
  virtual void CloseAd(AdType type) = 0;

  virtual BannerPosition GetBannerPosition() const = 0;
  virtual void SetBannerPosition(BannerPosition position) = 0;
  virtual void SetBannerPlacement(const std::string& placement) = 0;
  virtual float GetBannerHeight() const = 0;
};

}  // namespace Brumbold::Utilities::Adverts
