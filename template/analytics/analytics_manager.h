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

// Where everything worth counting is told. Nothing leaves it before the player has agreed: until
// the first answer it is kept in memory, and handed on in order at the activation. After a refusal
// all of it is dropped, what is kept as well as what is told from then on. Main thread only.
class AnalyticsManager : public Manager {
 public:
  ENGINE_BASES(AnalyticsManager, Manager);

  enum class CommonParameters { Exclude, Include };

  void OnInitialise() override;
  // The outside services stop, so that the next session begins with what the player then wants.
  void OnShutdown() override;

  // Consent is given or refused.
  void Activate();
  void Deactivate();

  // Until the first activation the latest value waits for it.
  void SetExperiment(const std::string& experiment);
  void SetSegment(const std::string& segment);
  void UpdatePlayerId(const std::string& playerId);

  // Common parameters are those of this moment, however long the event waits.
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

  // Runs the action once, at once when active; ending the subscription withdraws it.
  engine::Subscription RegisterActivatedAction(std::function<void()> action);

 protected:
  using Controllers = std::vector<std::unique_ptr<IAnalyticsController>>;

  // In the order in which they are told of everything.
  virtual Controllers CreateControllers() const = 0;
  virtual int GetSessionTimeout() const = 0;
  virtual std::string GetPlayerId() = 0;
  virtual void AddCommonParameters(EventData& eventData) = 0;
  // Told of each impression at once, also before the activation.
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

  // Where something waits for the first answer; after a refusal nothing does.
  template <typename Item>
  void Keep(std::vector<Item>& cache, Item item) {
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
  std::string experiment_;
  std::string segment_;
  std::vector<Event> cachedEvents_;
  std::vector<Advert> cachedAdverts_;
  std::vector<RevenueData> cachedAdvertRevenue_;
  engine::EventSource<> hasActivated_;
};

}  // namespace Brumbold::Analytics
