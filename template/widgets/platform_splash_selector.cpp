/*
 * Compares the platform name with each link once, on creation, and deactivates linked objects that
 * don't match. Nothing here activates an object, so the splash to be shown must already be active.
 */
#include "template/widgets/platform_splash_selector.h"

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/type/type_builder.h"

namespace Template {

void PlatformSplashSelector::PlatformSplashObjectLink::Describe(
    engine::TypeBuilder<PlatformSplashObjectLink>& type) {
  ENGINE_MEMBERS(PlatformSplashObjectLink, runtimePlatform, splashObject);
}

void PlatformSplashSelector::Describe(engine::TypeBuilder<PlatformSplashSelector>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(PlatformSplashSelector, platformSplashObjectLinks_, defaultSplashObject_);
}
ENGINE_REGISTER_TYPE(PlatformSplashSelector);

void PlatformSplashSelector::OnCreated() {
  EngineBehaviour::OnCreated();
  const std::string& platform = engine::GetService<engine::ApplicationFacts>().platformName;
  bool found = false;
  for (const PlatformSplashObjectLink& link : platformSplashObjectLinks_) {
    if (link.runtimePlatform == platform) {
      // A match counts even if its splashObject is empty, so the default is hidden then too.
      found = true;
    } else if (link.splashObject) {
      link.splashObject->SetActive(false);
    }
  }
  // Without a match, the default keeps its state.
  if (found && defaultSplashObject_) {
    defaultSplashObject_->SetActive(false);
  }
}

}  // namespace Template
