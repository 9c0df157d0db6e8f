#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/event.h"
#include "framework/kernel/manager.h"
#include "template/analytics/analytics_controller.h"

namespace Brumbold::Analytics {

// Sends the game's events to the analytics services. Keeps them in memory until the player has
// answered the request for consent, and drops them if the player refuses. Main thread only.
class AnalyticsManager : public Manager {
 public:
  ENGINE_BASES(AnalyticsManager, Manager);

  enum class CommonParameters { Exclude, Include };

  void OnInitialise() override;
  // Stops the analytics services, which would otherwise keep running when the game restarts.
  void OnShutdown() override;

  // Call these when the player has given or refused consent.
  void Activate();
  void Deactivate();

  // SetExperiment and SetSegment can be called before the first call of Activate. UpdatePlayerId
  // only has an effect after it.
  void SetExperiment(const std::string& experiment);
  void SetSegment(const std::string& segment);
  void UpdatePlayerId(const std::string& playerId);

  // Common parameters, such as the session count, get the values that they have at the time of this
  // call, even if the event is sent later.
  void LogCustomEvent(std::string eventName, EventData eventData,
                      CommonParameters commonParameters);

  void LogAdvert(AdvertType type, AdvertMode mode, const std::string& placement);
  void LogAdvert(AdvertType type, const std::string& placement) {
    LogAdvert(type, AdvertMode::Shown, placement);
  }
  void LogAdvertFailed(AdvertType type, const std::string& placement) {
    LogAdvert(type, AdvertMode::Failure, placement);
  }
  void LogAdvertClicked(AdvertType type, const std::string& placement) {
    LogAdvert(type, AdvertMode::Clicked, placement);
  }
  void LogAdvertReward(const std::string& placement) {
    LogAdvert(AdvertType::VideoReward, AdvertMode::Reward, placement);
  }
  void LogAdvertRevenue(const RevenueData& revenueData);

  // Runs the action once: immediately if analytics is active, otherwise at the next activation. End
  // the subscription to cancel the action.
  engine::Subscription RegisterActivatedAction(std::function<void()> action);

 protected:
  using Controllers = std::vector<std::unique_ptr<IAnalyticsController>>;

  // Returns the controllers in the order in which they receive each event.
  virtual Controllers CreateControllers() const = 0;
  virtual int GetSessionTimeout() const = 0;
  virtual std::string GetPlayerId() = 0;
  virtual void AddCommonParameters(EventData& eventData) = 0;
  // Adds the revenue of an advert to the player's total. Called immediately for each advert, even
  // before analytics has been activated.
  virtual void AccumulateAdvertRevenue(AdvertType advertType, const std::string& currency,
                                       double amount) = 0;

 private:
  struct Event {
    std::string name;
    EventData data;
  };
  struct Advert {
    AdvertType type;
    AdvertMode mode;
    std::string placement;
  };

  // Stores an item until the player has answered the request for consent. Drops the item if they
  // have refused.
  template <typename Item>
  void CacheUnlessRefused(std::vector<Item>& cache, Item item) {
    if (!refused_) {
      cache.push_back(std::move(item));
    }
  }
  void BuildControllers();
  void FlushCaches();
  template <typename Item, typename Send>
  void Flush(std::vector<Item>& cache, const Send& send);

  Controllers analyticsControllers_;
  bool initialised_ = false;
  bool activated_ = false;
  bool refused_ = false;
  std::string playerId_;
  // The experiment and the segment, if they are set before the controllers exist.
  std::string experiment_;
  std::string segment_;
  std::vector<Event> cachedEvents_;
  std::vector<Advert> cachedAdverts_;
  std::vector<RevenueData> cachedAdvertRevenue_;
  engine::EventSource<> hasActivated_;
};

}  // namespace Brumbold::Analytics
