#pragma once

#include <cstdint>
#include <string>

#include "engine/type/enumeration.h"
#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::Helper {

enum class Platform { Android = 2, iOS = 3, OSX = 4, Windows = 5, Amazon = 6 };
ENGINE_ENUMERATION(Platform, Android, iOS, OSX, Windows, Amazon);

// Information about this build of the game, such as its platform and commit. Use ApplicationHelper
// to read it.
class ApplicationConfiguration final : public EngineDataAsset {
 public:
  static void Describe(engine::TypeBuilder<ApplicationConfiguration>& type);

  std::string ToString() const override;

  Platform currentPlatform = Platform::Android;
  std::int32_t currentPlatformIndex = 0;
  std::string currentPlatformName;
  std::string branch;
  std::string commitHash;
};

}  // namespace Brumbold::Helper
