#pragma once

#include <cstdint>
#include <string>

#include "framework/utilities/device/application_configuration.h"

// What is known about the application. Main thread only.
namespace Brumbold::ApplicationHelper {

// The resource "Configuration/AppConfig"; a key-not-found error while there is none.
const Helper::ApplicationConfiguration& GetConfiguration();

// From the configuration.
inline Helper::Platform GetCurrentPlatform() {
  return GetConfiguration().currentPlatform;
}
inline std::int32_t GetCurrentPlatformIndex() {
  return GetConfiguration().currentPlatformIndex;
}
inline std::string GetCurrentPlatformName() {
  return GetConfiguration().currentPlatformName;
}
inline std::string GetCurrentBranch() {
  return GetConfiguration().branch;
}
inline std::string GetCurrentCommitHash() {
  return GetConfiguration().commitHash;
}

std::string GetBundleIdentifier();
std::string GetBundleVersion();

// Always a not-implemented error: ApplicationInfo has the build number.
[[noreturn]] std::int64_t GetBuildNumber();

}  // namespace Brumbold::ApplicationHelper
