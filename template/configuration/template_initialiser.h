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

// What the template's managers reach through the initialiser of their scene. They find it as
// GetInitialiser().As<ITemplateInitialiser>().
class ITemplateInitialiser : public Brumbold::ITemplateServices {
 public:
  virtual engine::Ref<Brumbold::SaveGameManager> GetSaveGameManager() const = 0;
  virtual engine::Ref<TemplateAnalyticsManager> GetAnalyticsManager() const = 0;
  virtual engine::Ref<BaseTemplateExperimentManager> GetBaseExperimentManager() const = 0;
  // Never empty once the managers are there.
  virtual engine::Ref<RuntimeConfiguration> GetRuntimeConfiguration() const = 0;

  virtual std::string GetDeviceId() const = 0;
  // The kind of player, from the segment table.
  virtual std::string GetSegment() const { return "default"; }
  virtual bool ApplicationInstalled(std::string_view applicationIdentifier,
                                    std::string_view deepLinkIdentifier,
                                    std::string_view schemePrefix) const = 0;

  // Calls the action for every link that the game was opened with: those so far at once, later ones
  // as they come. It is told whether the game runs for the first time on this device.
  using DeepLinkAction = std::function<void(const engine::Uri& link, bool firstSession)>;
  virtual engine::Subscription RegisterDeepLinkAction(DeepLinkAction action) = 0;
  // Takes any text; one that is no link of this game is passed over.
  virtual void RegisterDeepLink(std::string_view url) = 0;
};

}  // namespace Template
