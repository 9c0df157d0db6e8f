#pragma once

#include <string>
#include <vector>

#include "framework/kernel/engine_behaviour.h"

namespace Template {

// Hides the splash objects of all platforms except the current one.
class PlatformSplashSelector final : public Brumbold::EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<PlatformSplashSelector>& type);

  void OnCreated() override;

 private:
  struct PlatformSplashObjectLink {
    static void Describe(engine::TypeBuilder<PlatformSplashObjectLink>& type);

    // A value of ApplicationFacts::platformName.
    std::string runtimePlatform;
    engine::Ref<engine::SceneObject> splashObject;
  };

  std::vector<PlatformSplashObjectLink> platformSplashObjectLinks_;
  engine::Ref<engine::SceneObject> defaultSplashObject_;
};

}  // namespace Template
