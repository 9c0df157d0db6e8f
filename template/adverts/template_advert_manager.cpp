/*
 * Connects the advert manager to the game: it creates the advert platform, tells it about the
 * player and passes its events on to analytics. CreatePlatform does this in a fixed order: test
 * devices, player data, start, then event subscriptions. The subscriptions live in `clicks_` and
 * `revenue_` until DetachPlatform drops them. Configuration, analytics and experiments are all
 * reached through the template initialiser, so that must be available first.
 */
#include "template/adverts/template_advert_manager.h"

#include "engine/base/logger.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/initialiser.h"
#include "template/adverts/applovin_max_advert_platform.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/runtime_configuration.h"
#include "template/configuration/template_configuration.h"
#include "template/configuration/template_initialiser.h"
#include "template/experiments/template_experiment_manager.h"
#include "template/store/template_iap_manager.h"

namespace Template {

using Brumbold::Analytics::RevenueData;
using Brumbold::Utilities::Adverts::AdTestDeviceType;
using Brumbold::Utilities::Adverts::AppLovinMaxAdvertPlatform;

void TemplateAdvertManager::Describe(engine::TypeBuilder<TemplateAdvertManager>& type) {
  type.Base<AdvertManager>();
  // This option is used like a button: any change of its value opens the debugger.
  type.Property(
          "DebugShowDebugger", [](const TemplateAdvertManager&) { return false; },
          [](TemplateAdvertManager& self, bool) { self.ShowDebugger(); })
      .SerialisedOnly()
      .Mark(Brumbold::DebugManager::OptionAttribute{.name = "Advert Manager/Show Debugger"});
}

// GetAnalyticsManager accepts a null result, but OnInitialise, CreatePlatform and DescribePlayer
// use the result directly and need an initialiser of this type.
engine::Ref<ITemplateInitialiser> TemplateAdvertManager::GetTemplateInitialiser() const {
  return GetInitialiser().As<ITemplateInitialiser>();
}

engine::Ref<TemplateAnalyticsManager> TemplateAdvertManager::GetAnalyticsManager() const {
  const engine::Ref<ITemplateInitialiser> initialiser = GetTemplateInitialiser();
  return initialiser ? initialiser->GetAnalyticsManager() : nullptr;
}

void TemplateAdvertManager::OnInitialise() {
  // GetTransparencyTrackingVersion reads this variable without a null check, so it is created
  // before the base class starts, in case the base class asks for the version.
  appTransparencyTrackingVersion_ =
      GetTemplateInitialiser()->GetBaseExperimentManager()->CreateVersionNumberVariable(
          "att_ver", Brumbold::VersionNumber("14.5"), UseStoredValue::Yes);
  AdvertManager::OnInitialise();
}

Brumbold::VersionNumber TemplateAdvertManager::GetTransparencyTrackingVersion() const {
  return appTransparencyTrackingVersion_->GetValue();
}

std::shared_ptr<TemplateAdvertManager::IAdvertPlatform> TemplateAdvertManager::CreatePlatform(
    std::function<void(bool)> onActivated) {
  const engine::Ref<ITemplateInitialiser> initialiser = GetTemplateInitialiser();
  const AdvertConfiguration& configuration =
      initialiser->GetRuntimeConfiguration()->GetAdvertConfiguration();
  const auto platform = std::make_shared<AppLovinMaxAdvertPlatform>(configuration.sdkKey);

  if (const auto templateConfiguration = TemplateConfiguration::GetInstance()) {
    for (const std::string& device : templateConfiguration->adMobTestDevices) {
      platform->AddTestDevice(AdTestDeviceType::AdMob, device);
    }
  }
  // The segment and user ID are handed over before Initialise, so the platform already has them
  // when it starts.
  DescribePlayer(*platform);

  bool started = false;
  // If the settings are wrong, the game runs without adverts. There are no settings for Linux, so
  // use those for Android.
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [&] {
    started = platform->Initialise({.appId = configuration.advertisingIdAndroid,
                                    .securityToken = configuration.advertisingSecretAndroid,
                                    .bannerId = configuration.bannerIdAndroid,
                                    .interstitialId = configuration.interstitialIdAndroid,
                                    .rewardedId = configuration.rewardedIdAndroid},
                                   std::move(onActivated));
  });
  // `started` is still false if Initialise threw, because the assignment was never reached. An
  // exception and a plain refusal therefore both end here, before anything is subscribed.
  if (!started) {
    return nullptr;
  }
  ReportToAnalytics(*platform);
  return platform;
}

// Without a purchase manager the player counts as not paying, with a total of 0.
void TemplateAdvertManager::DescribePlayer(IAdvertPlatform& platform) const {
  const engine::Ref<ITemplateInitialiser> initialiser = GetTemplateInitialiser();
  const auto iapManager = GetInitialiser()->TryGetManager<TemplateIapManager>();
  const bool isPaying = iapManager && iapManager->HasPurchases();
  const double totalPaid = iapManager ? iapManager->GetTotalValue() : 0;
  platform.SetSegment(isPaying, totalPaid, initialiser->GetSegment());
  platform.SetUserId(initialiser->GetDeviceId());
}

// The platform can raise events on any thread, so OnMainThread wraps both handlers before they
// touch analytics. Each handler looks up the analytics manager when an event arrives, and drops
// the event if there is none.
void TemplateAdvertManager::ReportToAnalytics(IAdvertPlatform& platform) {
  clicks_ = platform.ClickedEvent().Subscribe(OnMainThread(
      std::function<void(AdType, std::string)>([this](AdType type, const std::string& placement) {
        if (const auto analytics = GetAnalyticsManager()) {
          analytics->LogAdvertClicked(type, placement);
        }
      })));
  revenue_ = platform.RevenueEvent().Subscribe(
      OnMainThread(std::function<void(RevenueData)>([this](const RevenueData& revenueData) {
        if (const auto analytics = GetAnalyticsManager()) {
          analytics->LogAdvertRevenue(revenueData);
        }
      })));
}

void TemplateAdvertManager::DetachPlatform(IAdvertPlatform& /*platform*/) {
  // The handlers hold a plain `this`, so the subscriptions must not outlive this manager.
  clicks_.reset();
  revenue_.reset();
}

}  // namespace Template
