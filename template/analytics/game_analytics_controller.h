#pragma once

#include "engine/type/type.h"
#include "framework/kernel/debug_log_type.h"
#include "template/analytics/analytics_controller.h"

namespace Brumbold::Analytics {

// Sends adverts and events (progression, resource, design, monetisation and debug) to the
// game-analytics service. Ignores events if a required parameter is missing or has the wrong type.
class GameAnalyticsController final : public IAnalyticsController, public IDebugLogType {
 public:
  ENGINE_BASES(GameAnalyticsController, IDebugLogType);

  void SetupController(const engine::Ref<AnalyticsManager>& /*ownerManager*/,
                       int /*sessionTimeoutSeconds*/) override {}
  void SetPlayerId(const std::string& id) override;
  void SetExperiment(const std::string& experiment) override;
  void SetSegment(const std::string& segment) override;
  void Activate() override;
  void Deactivate() override;
  void LogAdvertRevenue(const RevenueData& /*revenueData*/) override {}
  void LogAdvert(AdvertType type, AdvertMode mode, std::string_view provider,
                 const std::string& placement) override;
  void LogCustomEvent(const std::string& eventName, const EventData& eventData) override;

 private:
  bool activated_ = false;
};

}  // namespace Brumbold::Analytics
