#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "engine/type/enumeration.h"
#include "template/configuration/threaded_event.h"

// The interface of the ad-mediation service, which gets adverts from several advert networks.
// Contains only what this game uses.
namespace Brumbold::Utilities::Adverts::Sdk {

enum class ConsentDialogState { Unknown = 0, Applies = 1, DoesNotApply = 2 };

enum class BannerPosition {
  TopLeft,
  TopCenter,
  TopRight,
  Centered,
  CenterLeft,
  CenterRight,
  BottomLeft,
  BottomCenter,
  BottomRight
};
ENGINE_ENUMERATION(BannerPosition, TopLeft, TopCenter, TopRight, Centered, CenterLeft, CenterRight,
                   BottomLeft, BottomCenter, BottomRight);

enum class AdFormat { Banner, Interstitial, Rewarded };

enum class AdEventType {
  Loaded,
  LoadFailed,
  Displayed,
  DisplayFailed,
  Hidden,
  Clicked,
  RevenuePaid,
  ReceivedReward,
  Collapsed,
  Expanded
};

struct AdEvent {
  AdEventType type = AdEventType::Loaded;
  AdFormat format = AdFormat::Banner;
  std::string unitId;
  std::string placement;
  std::string networkName;
  // In US dollars.
  double revenue = 0;
  // Why the advert could not be loaded or displayed.
  std::string errorText;
  std::string rewardLabel;
  int rewardAmount = 0;
};

// A local replacement for a real ad-mediation service. Shows placeholder screens instead of
// full-screen adverts, and sends no data. Main thread only. Results arrive later, as events.
class AdMediation {
 public:
  // How this simulated service responds to the game's requests.
  struct Behaviour {
    // Whether events arrive on another thread, like those of a real service.
    bool usesOtherThread = false;
    double responseDelaySeconds = 0;
    ConsentDialogState consentDialogState = ConsentDialogState::Unknown;
    // Simulated errors. If loadErrors has an error text for an advert format, loading such an
    // advert fails with this text. displayErrors does the same for displaying it.
    std::map<AdFormat, std::string> loadErrors;
    std::map<AdFormat, std::string> displayErrors;
    bool givesReward = true;
    double revenue = 0;
    // The player can watch up to maxAvailableVideos rewarded videos in a row. Watched videos are
    // replaced, one every minutesPerNewVideo minutes.
    int maxAvailableVideos = 6;
    int minutesPerNewVideo = 4;
  };
  Behaviour behaviour;

  void SetSdkKey(std::string key) { sdkKey_ = std::move(key); }
  void Initialise();
  Template::ThreadedEvent<ConsentDialogState>& InitialisedEvent() { return output_->initialised; }
  Template::ThreadedEvent<AdEvent>& AdvertEvent() { return output_->adverts; }

  bool HasUserConsent() const { return hasUserConsent_; }
  void SetHasUserConsent(bool hasConsent) { hasUserConsent_ = hasConsent; }
  bool IsDoNotSell() const { return doNotSell_; }
  void SetDoNotSell(bool doNotSell) { doNotSell_ = doNotSell; }
  const std::string& GetUserId() const { return userId_; }
  void SetUserId(std::string userId) { userId_ = std::move(userId); }
  const std::string& GetSegmentName() const { return segmentName_; }
  void SetSegmentName(std::string name) { segmentName_ = std::move(name); }
  void ShowMediationDebugger();

  // Load and show an interstitial or a rewarded video.
  void Load(AdFormat format, const std::string& unitId);
  void Show(AdFormat format, const std::string& unitId, const std::string& placement);

  // Banners load automatically when they are created or shown. This simulation never draws them.
  struct Banner {
    BannerPosition position = BannerPosition::BottomCenter;
    std::string placement;
    bool visible = false;
  };
  void CreateBanner(const std::string& unitId, BannerPosition position);
  void ShowBanner(const std::string& unitId);
  void HideBanner(const std::string& unitId);
  void SetBannerPlacement(const std::string& unitId, const std::string& placement);
  // A width of -1 means the screen's width.
  float GetAdaptiveBannerHeight(float width) const;
  const std::map<std::string, Banner>& GetBanners() const { return banners_; }

  // Reports the event to the listeners of AdvertEvent.
  void Send(AdEvent event);

 private:
  // Shared with other threads, because they may still deliver events after the AdMediation has been
  // destroyed.
  struct Output {
    Template::ThreadedEvent<ConsentDialogState> initialised;
    Template::ThreadedEvent<AdEvent> adverts;

    // Locked while an event is delivered, so that events arrive one at a time and in order, even
    // from several threads.
    std::mutex deliveryMutex;
    std::mutex waitingMutex;
    std::deque<std::function<void()>> waiting;

    void DeliverNext();
  };

  // Calls `raise` later, on the thread that `behaviour` selects. `raise` may hold a plain pointer
  // to `output_`, which is kept alive until then.
  void Deliver(std::function<void()> raise);
  void SendAs(AdEventType type, AdEvent event);
  void OnAdvertClosed(const AdEvent& event);
  void SendLoadResult(AdFormat format, const std::string& unitId,
                      const std::string& placement = {});
  int GetAllVideosAvailableMinute() const;
  bool HasVideo() const;
  void UseUpVideo();

  std::string sdkKey_;
  bool hasUserConsent_ = false;
  bool doNotSell_ = false;
  std::string userId_;
  std::string segmentName_;
  std::map<std::string, Banner> banners_;
  std::shared_ptr<Output> output_ = std::make_shared<Output>();
};

}  // namespace Brumbold::Utilities::Adverts::Sdk
