/*
 * Passes monetisation events and advert revenue to the attribution service, and hands the deep
 * links that come back to the analytics manager. SetupController supplies the manager and the
 * credentials; while manager_ is null, both link handlers drop their links. Activate starts the
 * service once, and activated_ then stays true even after Deactivate, so that the next Activate
 * only resumes tracking. A player ID that arrives before the start waits in playerId_.
 */
#include "template/analytics/singular_controller.h"

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/values/uri_extensions.h"
#include "template/analytics/attribution_sdk.h"
#include "template/analytics/event_data_reader.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/runtime_configuration.h"

namespace Template {

ENGINE_REGISTER_TYPE(SingularController);

namespace {

Sdk::Attribution& GetAttribution() {
  return engine::GetService<Sdk::Attribution>();
}

bool IsInsideEditor() {
  return engine::GetService<engine::ApplicationFacts>().insideEditor;
}

}  // namespace

void SingularController::SetupController(
    const engine::Ref<Brumbold::Analytics::AnalyticsManager>& ownerManager,
    int sessionTimeoutSeconds) {
  manager_ = ownerManager.As<TemplateAnalyticsManager>();
  // Without a runtime configuration the service is not configured, but the manager is stored all
  // the same.
  if (const engine::Ref<RuntimeConfiguration> configuration = RuntimeConfiguration::GetInstance()) {
    GetAttribution().Configure(
        {configuration->singular.apiKey, configuration->singular.apiSecret, sessionTimeoutSeconds});
  }
}

void SingularController::SetPlayerId(const std::string& id) {
  if (activated_) {
    GetAttribution().SetCustomUserId(id);
  } else {
    // Keeps only the latest ID. Activate hands it over once the service has started.
    playerId_ = id;
  }
}

void SingularController::Activate() {
  // Returns before activated_ is set, so inside an editor SetPlayerId goes on storing the ID
  // instead of calling the service.
  if (IsInsideEditor()) {
    return;
  }
  Sdk::Attribution& attribution = GetAttribution();
  if (activated_) {
    // The service is already running, because Deactivate only stops its tracking.
    attribution.ResumeAllTracking();
    return;
  }
  attribution.Start();
  if (playerId_) {
    attribution.SetCustomUserId(*playerId_);
    playerId_.reset();
  }
  attribution.TrackingOptIn();
  attribution.ResumeAllTracking();
  // The callbacks capture this, so the subscriptions are held as members. They are made once,
  // because a later Activate has already returned above.
  deferredDeepLinks_ = attribution.DeferredDeepLinkReceived().Subscribe(
      [this](const std::string& deepLink) { OnDeferredDeepLink(deepLink); });
  resolvedLinks_ = attribution.LinkResolved().Subscribe(
      [this](const Sdk::ResolvedLink& link) { OnSingularLinkResolved(link); });
  activated_ = true;
}

void SingularController::Deactivate() {
  // Mirrors the check in Activate, which doesn't start the service inside an editor.
  if (!IsInsideEditor()) {
    GetAttribution().StopAllTracking();
  }
}

void SingularController::LogCustomEvent(const std::string& eventName,
                                        const Brumbold::Analytics::EventData& eventData) {
  using namespace Brumbold::Analytics;
  // This service evaluates advertising campaigns, so it only needs the monetisation events.
  const std::optional<std::string> name = GetEventDataString(eventData, firstParameterKey);
  // The service gets the first parameter as the event's name, not eventName. For example, a
  // monetisation event with the first parameter "FS_24" is sent as "FS_24". Without that text
  // there is no name to send, so the event is dropped.
  if (eventName != monetisationEventName || !name) {
    return;
  }
  if (const auto value = GetEventDataString(eventData, secondParameterKey)) {
    GetAttribution().SendEvent(*name, std::pair("Data", *value));
  } else {
    GetAttribution().SendEvent(*name);
  }
}

void SingularController::LogAdvertRevenue(const Brumbold::Analytics::RevenueData& revenueData) {
  Sdk::AdRevenue revenue;
  revenue.platform = revenueData.advertPlatform;
  revenue.currency = revenueData.currency;
  revenue.revenue = revenueData.revenue;
  revenue.groupId = revenueData.adGroupId;
  revenue.groupName = revenueData.adGroupName;
  revenue.groupType = revenueData.adGroupType;
  revenue.placementName = revenueData.placementName;
  revenue.type = revenueData.type;
  revenue.unitId = revenueData.adUnitId;
  revenue.unitName = revenueData.adUnitName;
  revenue.impressionId = revenueData.impressionId;
  revenue.networkName = revenueData.networkName;
  revenue.placementId = revenueData.placementId;
  revenue.precision = revenueData.precision;
  GetAttribution().ReportAdRevenue(std::move(revenue));
}

void SingularController::OnDeferredDeepLink(const std::string& deepLink) {
  if (!deepLink.empty() && manager_) {
    manager_->OnDeepLink(deepLink);
  }
}

void SingularController::OnSingularLinkResolved(const Sdk::ResolvedLink& link) {
  std::optional<engine::Uri> uri = engine::Uri::TryParse(link.deepLink);
  // Text that isn't a valid URI is dropped here, while OnDeferredDeepLink forwards its text
  // unparsed.
  if (!uri || !manager_) {
    return;
  }
  if (!link.passthrough.empty()) {
    // Only escape "&" and "#", because they would end the parameter "_p". All other characters stay
    // unchanged.
    const std::string value =
        engine::Replace(engine::Replace(link.passthrough, "&", "%26"), "#", "%23");
    // For example, the passthrough "a=1&b=2" is appended as "a=1%26b=2", so it stays a single
    // parameter.
    Brumbold::UriBuilderExtensions::AppendQuery(*uri, "_p", value);
  }
  manager_->OnDeepLink(uri->ToString());
}

}  // namespace Template
