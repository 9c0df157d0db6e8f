#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "template/adverts/ad_mediation_sdk.h"
#include "template/adverts/advert_platform.h"

namespace Brumbold::Utilities::Adverts {

// Connects the advert manager to the ad-mediation service. Ignores adverts that the service loads
// without a request. Must be held by a shared pointer.
class AppLovinMaxAdvertPlatform final
    : public IAdvertPlatform,
      public std::enable_shared_from_this<AppLovinMaxAdvertPlatform> {
 public:
  // `sdkKey` is secret. Never log it.
  explicit AppLovinMaxAdvertPlatform(std::string sdkKey) : sdkKey_(std::move(sdkKey)) {}

  // Throws InvalidOperationError if the settings list an ad unit twice.
  bool Initialise(const Settings& settings, std::function<void(bool)> onInitialised) override;
  bool IsInitialised() const override { return initialised_; }

  std::optional<bool> IsGdprApplicable() const override;
  bool IsGdprAgeConfirmed() const override { return gdprAgeConfirmed_; }
  void SetGdprAgeConfirmed(bool confirmed) override { gdprAgeConfirmed_ = confirmed; }
  bool IsGdprConsentGiven() const override;
  void SetGdprConsentGiven(bool given) override;
  bool IsCcpaDoNotSell() const override;
  void SetCcpaDoNotSell(bool doNotSell) override;

  void Update() override {}
  void OnApplicationPause(bool /*paused*/) override {}
  // Waits until the advert service is ready, then opens its debugger.
  void ShowDebugger() override;
  void SetUserId(const std::string& userId) override;

  Template::ThreadedEvent<AdType, std::string>& ClickedEvent() override { return clicked_; }
  Template::ThreadedEvent<AdType, bool>& AvailabilityEvent() override { return availability_; }
  Template::ThreadedEvent<RevenueData>& RevenueEvent() override { return revenue_; }

  void SetSegment(bool paying, double value, const std::string& customSegment) override;
  void RequestGdprConsent(std::function<void()> onComplete) override { onComplete(); }
  void AddTestDevice(AdTestDeviceType /*type*/, const std::string& /*deviceId*/) override {}

  bool IsAdOfTypeSupported(AdType type) const override;
  bool IsAdOfTypeRequested(AdType type) const override;
  bool HasAdOfType(AdType type) const override;
  bool IsAdOfTypeCapped(AdType /*type*/, const std::string& /*placement*/,
                        std::function<void()> /*uncapped*/) override {
    return false;
  }
  // A banner counts as displayed as soon as it has been loaded.
  bool DisplayingAdOfType(AdType type) const override;
  bool HidingAdOfType(AdType type) const override;

  void RequestAd(AdType type, std::function<void()> complete,
                 std::function<void(std::string)> failed) override;
  void DisplayAd(AdType type, AdvertDisplay display, const std::string& placement) override;
  // Throws InvalidOperationError if the type is not Banner, or if no banner has been loaded.
  void HideAd(AdType type, bool hidden) override;
  void CloseAd(AdType /*type*/) override {}

  BannerPosition GetBannerPosition() const override;
  // Each banner position needs its own ad unit. Throws InvalidOperationError if all ad units
  // already belong to other positions.
  void SetBannerPosition(BannerPosition position) override;
  void SetBannerPlacement(const std::string& placement) override;
  float GetBannerHeight() const override;

 private:
  struct Request {
    std::function<void()> complete;
    std::function<void(std::string)> failed;
  };
  struct Display {
    AdvertDisplay callbacks;
    bool rewardValid = false;
  };

  void AddUnits(AdType type, const std::string& ids);
  const std::string& GetUnit(AdType type) const { return unitMap_.at(type).front(); }
  // Returns the ad unit of the current banner position, or nullptr if it has none yet.
  const std::string* FindBannerUnit() const;
  // Returns an ad unit that does not belong to a banner position yet, or nullptr if there is none.
  const std::string* FindFreeBannerUnit() const;
  void CreateBanner(Sdk::BannerPosition position);
  void SelectBanner(Sdk::BannerPosition position);

  // The functions below can be called on any thread.
  void CheckUnit(AdType type, const std::string& unit) const;
  void OnAdvertEvent(const Sdk::AdEvent& event);
  void OnLoaded(AdType type);
  void OnLoadFailed(AdType type, const std::string& error);
  void OnHidden(AdType type);
  void OnClicked(AdType type, const std::string& placement);
  void OnRevenuePaid(AdType type, const Sdk::AdEvent& event);
  void OnRewardReceived(AdType type, const Sdk::AdEvent& event);
  std::optional<Display> TakeDisplay(AdType type);
  std::optional<Display> FindDisplay(AdType type) const;

  const std::string sdkKey_;
  // The ad unit IDs of each type, in the order in which the settings list them. Other threads read
  // this map without a lock, so it must not change after Initialise.
  std::map<AdType, std::vector<std::string>> unitMap_;
  std::atomic<bool> initialised_ = false;
  std::atomic<Sdk::ConsentDialogState> consentDialogState_ = Sdk::ConsentDialogState::Unknown;
  bool gdprAgeConfirmed_ = false;

  std::map<Sdk::BannerPosition, std::string> bannerPositionUnitMap_;
  Sdk::BannerPosition currentBannerPosition_ = Sdk::BannerPosition::BottomCenter;
  // A placement that was set before there was a banner. The first banner gets it.
  std::string defaultBannerPlacement_;
  bool bannerHidden_ = false;

  // Protects the three members below. Must not be locked while a callback runs.
  mutable std::mutex mutex_;
  std::map<AdType, Request> requestMap_;
  std::set<AdType> loadedSet_;
  std::map<AdType, Display> displayMap_;

  Template::ThreadedEvent<AdType, std::string> clicked_;
  Template::ThreadedEvent<AdType, bool> availability_;
  Template::ThreadedEvent<RevenueData> revenue_;
  Template::ThreadedEvent<Sdk::ConsentDialogState>::Subscription sdkInitialised_;
  Template::ThreadedEvent<Sdk::ConsentDialogState>::Subscription debuggerSubscription_;
  Template::ThreadedEvent<Sdk::AdEvent>::Subscription sdkEvents_;
};

}  // namespace Brumbold::Utilities::Adverts
