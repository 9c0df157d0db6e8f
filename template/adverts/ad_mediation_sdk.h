#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "engine/type/enumeration.h"
#include "template/configuration/threaded_event.h"

// The ad-mediation service as its adapter sees it.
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
  // Why something failed.
  std::string errorText;
  std::string rewardLabel;
  int rewardAmount = 0;
};

// A service. There are no adverts here: nothing is sent anywhere, and in place of an advert the
// player sees a screen that says so, and gets the reward for closing it.
//
// As with real networks, there are only so many rewarded videos for one player: whoever has watched
// them all waits for the next one, also after a restart.
//
// Operations are for the main thread. Each is answered by an event, never from inside the call.
class AdMediation {
 public:
  // What the service answers.
  struct Behaviour {
    // Whether the events come on another thread, as a real service's do.
    bool usesOtherThread = false;
    double secondsToAnswer = 0;
    ConsentDialogState consentDialogState = ConsentDialogState::Unknown;
    // Nothing is found, or shown, of the formats that have an error text here.
    std::map<AdFormat, std::string> loadErrors;
    std::map<AdFormat, std::string> displayErrors;
    bool givesReward = true;
    double revenue = 0;
    // So many rewarded videos are there at most, and one more each time that these minutes have
    // passed.
    int videoSupply = 4;
    int minutesToNextVideo = 8;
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

  // Interstitials and rewarded videos.
  void Load(AdFormat format, const std::string& unitId);
  void Show(AdFormat format, const std::string& unitId, const std::string& placement);
  // Until a rewarded video can be loaded again; 0 while there is one. Whoever was told that there
  // is none has some seconds to go even then, since he has to ask again.
  int GetMinutesToVideo() const;

  // A banner loads by itself, again whenever it comes to be shown. Here it takes up its place
  // without a picture.
  struct Banner {
    BannerPosition position = BannerPosition::BottomCenter;
    std::string placement;
    bool visible = false;
  };
  void CreateBanner(const std::string& unitId, BannerPosition position);
  void ShowBanner(const std::string& unitId);
  void HideBanner(const std::string& unitId);
  void SetBannerPlacement(const std::string& unitId, const std::string& placement);
  // A width of -1 stands for the screen's.
  float GetAdaptiveBannerHeight(float width) const;
  const std::map<std::string, Banner>& GetBanners() const { return banners_; }

  // Sends an event as if it had happened.
  void Send(AdEvent event);

 private:
  // Outlasts the service while other threads have events to deliver.
  struct Output {
    Template::ThreadedEvent<ConsentDialogState> initialised;
    Template::ThreadedEvent<AdEvent> adverts;

    // Events arrive one after the other, in order, whichever thread takes them there.
    std::mutex delivering;
    std::mutex waitingMutex;
    std::deque<std::function<void()>> waiting;

    void DeliverNext();
  };

  void Deliver(std::function<void()> raise);
  void AnswerLoad(AdFormat format, const std::string& unitId, const std::string& placement = {});
  int GetFullSupplyMinute() const;
  bool HasVideo() const { return GetMinutesToSupply() <= 0; }
  int GetMinutesToSupply() const;
  void TakeVideo();

  std::string sdkKey_;
  bool hasUserConsent_ = false;
  bool doNotSell_ = false;
  std::string userId_;
  std::string segmentName_;
  std::map<std::string, Banner> banners_;
  bool toldOfNoVideo_ = false;
  std::shared_ptr<Output> output_ = std::make_shared<Output>();
};

}  // namespace Brumbold::Utilities::Adverts::Sdk
