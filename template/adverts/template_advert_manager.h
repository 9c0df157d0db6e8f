#pragma once

#include <functional>
#include <memory>
#include <string>

#include "template/adverts/advert_manager.h"

namespace Template {

class ITemplateInitialiser;
class TemplateAnalyticsManager;
template <typename TVariable>
class Variable;

// The advert manager with the game's settings. Reports clicks and revenue to analytics.
class TemplateAdvertManager final : public Brumbold::Utilities::Adverts::AdvertManager {
 public:
  static void Describe(engine::TypeBuilder<TemplateAdvertManager>& type);

  Brumbold::VersionNumber GetTransparencyTrackingVersion() const override;

  void OnInitialise() override;

 protected:
  using IAdvertPlatform = Brumbold::Utilities::Adverts::IAdvertPlatform;
  using AdType = Brumbold::Utilities::Adverts::AdType;

  std::shared_ptr<IAdvertPlatform> CreatePlatform(std::function<void(bool)> onActivated) override;
  void DetachPlatform(IAdvertPlatform& platform) override;

 private:
  engine::Ref<ITemplateInitialiser> GetTemplateInitialiser() const;
  // Returns an empty reference while the game restarts.
  engine::Ref<TemplateAnalyticsManager> GetAnalyticsManager() const;
  // Tells the platform about the player, so that it can choose suitable adverts.
  void DescribePlayer(IAdvertPlatform& platform) const;
  void ReportToAnalytics(IAdvertPlatform& platform);

  std::shared_ptr<Variable<Brumbold::VersionNumber>> appTransparencyTrackingVersion_;
  ThreadedEvent<AdType, std::string>::Subscription clicks_;
  ThreadedEvent<Brumbold::Analytics::RevenueData>::Subscription revenue_;
};

}  // namespace Template
