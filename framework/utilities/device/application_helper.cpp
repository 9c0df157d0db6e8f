/*
 * Reads facts about the application from two sources. The platform, branch and commit come from
 * the configuration asset, which GetConfiguration loads through the resource library, while the
 * bundle functions ask the engine's application facts. GetReportedPlatform joins the two: it
 * prefers the asset and falls back to the engine.
 */
#include "framework/utilities/device/application_helper.h"

#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "framework/persistence/files/resources_path.h"

namespace Brumbold::ApplicationHelper {

const Helper::ApplicationConfiguration& GetConfiguration() {
  static const std::string resourceName = Io::Path::ResourcesPath::Manipulator::GetAsString(
      Io::Path::ResourcesPath("Resources/Configuration/AppConfig.asset"));
  // Repeated calls are fast, because the resource library caches the asset.
  const auto configuration =
      engine::GetService<engine::ResourceLibrary>().Load<Helper::ApplicationConfiguration>(
          resourceName);
  if (!configuration) {
    throw engine::KeyNotFoundError("Failed to load application-configuration '" + resourceName +
                                   "'.");
  }
  // The caller gets a reference to the loaded asset itself, not a copy.
  return *configuration;
}

// Catches engine::Error instead of only KeyNotFoundError, so that other engine errors while the
// platform is loaded or named also lead to the engine's own platform name.
std::string GetReportedPlatform() {
  try {
    return engine::GetEnumerationName(GetCurrentPlatform());
  } catch (const engine::Error&) {
    return engine::GetService<engine::ApplicationFacts>().platformName;
  }
}

std::string GetBundleIdentifier() {
  return engine::GetService<engine::ApplicationFacts>().identifier;
}

std::string GetBundleVersion() {
  return engine::GetService<engine::ApplicationFacts>().version;
}

std::int64_t GetBuildNumber() {
  throw engine::NotImplementedError(
      "The build number must be read from the running platform, since the version that was entered "
      "in the editor can be changed in the native project.");
}

}  // namespace Brumbold::ApplicationHelper
