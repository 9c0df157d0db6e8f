#pragma once

#include <string>
#include <string_view>

// The installed package. Main thread only.
namespace Brumbold::ApplicationInfo {

inline constexpr std::string_view logCategory = "Brumbold.ApplicationInfo";

// Read once in a run; empty when the device does not tell.
const std::string& GetBuildNumber();
// ".412", to be put after the version; empty without a build number.
std::string GetBuildNumberSuffix();

}  // namespace Brumbold::ApplicationInfo
