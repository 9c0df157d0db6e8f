#include "template/analytics/analytics_manager.h"

#include <utility>

namespace Brumbold::Analytics {

namespace {

constexpr std::string_view advertProvider = "applovin";

}  // namespace

void AnalyticsManager::OnInitialise() {
  Manager::OnInitialise();
  playerId_ = GetPlayerId();
}

void AnalyticsManager::OnShutdown() {
  Deactivate();
  Manager::OnShutdown();
}

void AnalyticsManager::Activate() {
  if (activated_) {
    return;
  }
  if (initialised_) {
    for (const auto& controller : analyticsControllers_) {
      controller->Activate();
    }
  } else {
    // Also activates the new controllers.
    BuildControllers();
  }
  // Send the cached events while new ones are still cached, so that all events stay in order.
  FlushCaches();
  activated_ = true;
  refused_ = false;
  // Forget the actions, because each of them runs only once.
  const engine::EventSource<> waiting = std::exchange(hasActivated_, engine::EventSource<>());
  waiting.Raise();
}

void AnalyticsManager::Deactivate() {
  if (activated_) {
    for (const auto& controller : analyticsControllers_) {
      controller->Deactivate();
    }
    activated_ = false;
  }
  // Until the next Activate, discard new events instead of caching them.
  refused_ = true;
  cachedEvents_.clear();
  cachedAdverts_.clear();
  cachedAdvertRevenue_.clear();
}

void AnalyticsManager::BuildControllers() {
  analyticsControllers_ = CreateControllers();
  // Finish each step for all controllers before the next one, so that none of them is active before
  // all are ready.
  for (const auto& controller : analyticsControllers_) {
    controller->SetupController(this, GetSessionTimeout());
  }
  for (const auto& controller : analyticsControllers_) {
    controller->SetPlayerId(playerId_);
  }
  for (const auto& controller : analyticsControllers_) {
    controller->Activate();
  }
  initialised_ = true;
  // Pass on what was set before the controllers existed.
  if (!experiment_.empty()) {
    SetExperiment(experiment_);
  }
  if (!segment_.empty()) {
    SetSegment(segment_);
  }
}

template <typename Item, typename Send>
void AnalyticsManager::Flush(std::vector<Item>& cache, const Send& send) {
  // Use an index, because a controller may log something itself, which adds to the cache.
  for (std::size_t index = 0; index < cache.size(); ++index) {
    const Item item = cache[index];
    for (const auto& controller : analyticsControllers_) {
      send(*controller, item);
    }
  }
  cache.clear();
}

void AnalyticsManager::FlushCaches() {
  using Controller = IAnalyticsController;
  while (!cachedEvents_.empty() || !cachedAdverts_.empty() || !cachedAdvertRevenue_.empty()) {
    Flush(cachedEvents_, [](Controller& controller, const Event& event) {
      controller.LogCustomEvent(event.name, event.data);
    });
    Flush(cachedAdverts_, [](Controller& controller, const Advert& advert) {
      controller.LogAdvert(advert.type, advert.mode, advertProvider, advert.placement);
    });
    Flush(cachedAdvertRevenue_, [](Controller& controller, const RevenueData& revenueData) {
      controller.LogAdvertRevenue(revenueData);
    });
  }
}

void AnalyticsManager::SetExperiment(const std::string& experiment) {
  if (!initialised_) {
    // There are no controllers yet, so the loop below does nothing. BuildControllers will pass this
    // on.
    experiment_ = experiment;
  }
  for (const auto& controller : analyticsControllers_) {
    controller->SetExperiment(experiment);
  }
}

void AnalyticsManager::SetSegment(const std::string& segment) {
  if (!initialised_) {
    // There are no controllers yet, so the loop below does nothing. BuildControllers will pass this
    // on.
    segment_ = segment;
  }
  for (const auto& controller : analyticsControllers_) {
    controller->SetSegment(segment);
  }
}

void AnalyticsManager::UpdatePlayerId(const std::string& playerId) {
  for (const auto& controller : analyticsControllers_) {
    controller->SetPlayerId(playerId);
  }
}

void AnalyticsManager::LogCustomEvent(std::string eventName, EventData eventData,
                                      CommonParameters commonParameters) {
  if (commonParameters == CommonParameters::Include) {
    AddCommonParameters(eventData);
  }
  if (!activated_) {
    CacheUnlessRefused(cachedEvents_, {std::move(eventName), std::move(eventData)});
    return;
  }
  for (const auto& controller : analyticsControllers_) {
    controller->LogCustomEvent(eventName, eventData);
  }
}

void AnalyticsManager::LogAdvert(AdvertType type, AdvertMode mode, const std::string& placement) {
  if (!activated_) {
    CacheUnlessRefused(cachedAdverts_, {type, mode, placement});
    return;
  }
  for (const auto& controller : analyticsControllers_) {
    controller->LogAdvert(type, mode, advertProvider, placement);
  }
}

void AnalyticsManager::LogAdvertRevenue(const RevenueData& revenueData) {
  if (activated_) {
    for (const auto& controller : analyticsControllers_) {
      controller->LogAdvertRevenue(revenueData);
    }
  } else {
    CacheUnlessRefused(cachedAdvertRevenue_, revenueData);
  }
  // This total stays in the saved game, so it needs no consent.
  AccumulateAdvertRevenue(revenueData.advertType, revenueData.currency, revenueData.revenue);
}

engine::Subscription AnalyticsManager::RegisterActivatedAction(std::function<void()> action) {
  if (!action) {
    return {};
  }
  if (!activated_) {
    return hasActivated_.Subscribe(std::move(action));
  }
  action();
  return {};
}

}  // namespace Brumbold::Analytics
