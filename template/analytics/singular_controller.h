#pragma once

#include <optional>
#include <string>

#include "engine/base/event.h"
#include "engine/type/type.h"
#include "framework/kernel/debug_log_type.h"
#include "template/analytics/analytics_controller.h"

namespace Template {

class TemplateAnalyticsManager;
namespace Sdk {
struct ResolvedLink;
}

// Reports revenue and monetisation events to the install-attribution service, and forwards the
// links that this service finds to the game. Does not start the service when the game runs inside
// an editor.
class SingularController final : public Brumbold::Analytics::IAnalyticsController,
                                 public Brumbold::IDebugLogType {
 public:
  ENGINE_BASES(SingularController, Brumbold::IDebugLogType);

  void SetupController(const engine::Ref<Brumbold::Analytics::AnalyticsManager>& ownerManager,
                       int sessionTimeoutSeconds) override;
  void SetPlayerId(const std::string& id) override;
  void SetExperiment(const std::string& /*experiment*/) override {}
  void SetSegment(const std::string& /*segment*/) override {}
  void Activate() override;
  void Deactivate() override;
  void LogAdvertRevenue(const Brumbold::Analytics::RevenueData& revenueData) override;
  void LogAdvert(Brumbold::Analytics::AdvertType /*type*/, Brumbold::Analytics::AdvertMode /*mode*/,
                 std::string_view /*provider*/, const std::string& /*placement*/) override {}
  void LogCustomEvent(const std::string& eventName,
                      const Brumbold::Analytics::EventData& eventData) override;

 private:
  void OnDeferredDeepLink(const std::string& deepLink);
  void OnSingularLinkResolved(const Sdk::ResolvedLink& link);

  // The analytics manager, which receives the deep links. Null if it is not a
  // TemplateAnalyticsManager.
  engine::Ref<TemplateAnalyticsManager> manager_;
  bool activated_ = false;
  // The player's ID, if it is set before the service has been started.
  std::optional<std::string> playerId_;
  engine::Subscription deferredDeepLinks_;
  engine::Subscription resolvedLinks_;
};

}  // namespace Template
