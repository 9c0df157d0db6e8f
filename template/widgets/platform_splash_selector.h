#pragma once

#include <string>
#include <vector>

#include "framework/kernel/engine_behaviour.h"

namespace Template {

// Leaves only the splash of the platform that the game runs on.
class PlatformSplashSelector final : public Brumbold::EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<PlatformSplashSelector>& type);

  void OnCreated() override;

 private:
  struct PlatformSplashObjectLink {
    static void Describe(engine::TypeBuilder<PlatformSplashObjectLink>& type);

    // As the application's facts name it.
    std::string runtimePlatform;
    engine::Ref<engine::SceneObject> splashObject;
  };

  std::vector<PlatformSplashObjectLink> platformSplashObjectLinks_;
  engine::Ref<engine::SceneObject> defaultSplashObject_;
};

}  // namespace Template
