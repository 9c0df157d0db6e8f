/*
 * Describes the build's configuration to the engine's type system, so that it can be loaded as an
 * asset and printed as debug text.
 */
#include "framework/utilities/device/application_configuration.h"

#include "engine/type/type_builder.h"
#include "framework/base/type_helper.h"

namespace Brumbold::Helper {

void ApplicationConfiguration::Describe(engine::TypeBuilder<ApplicationConfiguration>& type) {
  type.Base<EngineDataAsset>();
  // The described name is given separately from the member pointer, so it can start with a capital
  // although the field does not.
  type.Member("CurrentPlatform", &ApplicationConfiguration::currentPlatform);
  type.Member("CurrentPlatformIndex", &ApplicationConfiguration::currentPlatformIndex);
  type.Member("CurrentPlatformName", &ApplicationConfiguration::currentPlatformName);
  ENGINE_MEMBERS(ApplicationConfiguration, branch, commitHash);
}
ENGINE_REGISTER_TYPE(ApplicationConfiguration);

std::string ApplicationConfiguration::ToString() const {
  return TypeHelper::GetDebugString(*this);
}

}  // namespace Brumbold::Helper
