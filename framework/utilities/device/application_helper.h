#pragma once

#include <cstdint>
#include <string>

#include "framework/utilities/device/application_configuration.h"

// Facts about the application. Main thread only.
namespace Brumbold::ApplicationHelper {

// Returns the resource "Configuration/AppConfig". Throws KeyNotFoundError if it does not exist.
const Helper::ApplicationConfiguration& GetConfiguration();

inline Helper::Platform GetCurrentPlatform() {
  return GetConfiguration().currentPlatform;
}
// Returns the current platform's name for a crash report. Works even without the configuration,
// because its absence may be the error that the report describes.
std::string GetReportedPlatform();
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

// Always throws NotImplementedError. Use ApplicationInfo::GetBuildNumber instead.
[[noreturn]] std::int64_t GetBuildNumber();

}  // namespace Brumbold::ApplicationHelper
