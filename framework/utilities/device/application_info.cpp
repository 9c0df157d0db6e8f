/*
 * Reads the build number from the device and keeps it as text in a service, from which both public
 * functions take it.
 */
#include "framework/utilities/device/application_info.h"

#include <cstdint>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/device_facts.h"

namespace Brumbold::ApplicationInfo {

namespace {

// For example, the version code 8589935004 is 2 * 2^32 + 412, so the result is "412".
std::string ReadBuildNumber() {
  try {
    // The cast removes the major version code, which is in the upper 32 bits.
    return std::to_string(
        static_cast<std::uint32_t>(engine::GetService<engine::DeviceFacts>().GetVersionCode()));
  } catch (const engine::InvalidOperationError&) {
    return {};
  }
}

// The number is read when the service is created. An empty result is kept too, so a failed read is
// not repeated.
struct InstalledPackage {
  const std::string buildNumber = ReadBuildNumber();
};

}  // namespace

const std::string& GetBuildNumber() {
  return engine::GetService<InstalledPackage>().buildNumber;
}

std::string GetBuildNumberSuffix() {
  const std::string& buildNumber = GetBuildNumber();
  return buildNumber.empty() ? buildNumber : "." + buildNumber;
}

}  // namespace Brumbold::ApplicationInfo
