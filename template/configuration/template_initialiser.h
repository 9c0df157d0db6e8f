#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "engine/text/uri.h"
#include "framework/persistence/save/template_services.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Template {

class BaseTemplateExperimentManager;
class RuntimeConfiguration;
class TemplateAnalyticsManager;

// The services that a scene's initialiser provides to its managers. A manager gets this interface
// with GetInitialiser().As<ITemplateInitialiser>().
class ITemplateInitialiser : public Brumbold::ITemplateServices {
 public:
  virtual engine::Ref<Brumbold::SaveGameManager> GetSaveGameManager() const = 0;
  virtual engine::Ref<TemplateAnalyticsManager> GetAnalyticsManager() const = 0;
  virtual engine::Ref<BaseTemplateExperimentManager> GetBaseExperimentManager() const = 0;
  // Never empty after the managers have been created.
  virtual engine::Ref<RuntimeConfiguration> GetRuntimeConfiguration() const = 0;

  virtual std::string GetDeviceId() const = 0;
  // The group that the player belongs to, according to the segment table.
  virtual std::string GetSegment() const { return "default"; }
  virtual bool ApplicationInstalled(std::string_view applicationIdentifier,
                                    std::string_view deepLinkIdentifier,
                                    std::string_view schemePrefix) const = 0;

  // Calls the action for each link that opens the game, and immediately for all links that have
  // already opened it. `firstSession` tells whether the game runs for the first time on this
  // device.
  using DeepLinkAction = std::function<void(const engine::Uri& link, bool firstSession)>;
  virtual engine::Subscription RegisterDeepLinkAction(DeepLinkAction action) = 0;
  // `url` can be any text. Texts that are not links for this game are ignored.
  virtual void RegisterDeepLink(std::string_view url) = 0;
};

}  // namespace Template
