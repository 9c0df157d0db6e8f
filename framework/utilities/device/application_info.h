#pragma once

#include <string>
#include <string_view>

// Facts about the installed package. Main thread only.
namespace Brumbold::ApplicationInfo {

inline constexpr std::string_view logCategory = "Brumbold.ApplicationInfo";

// Returns an empty string if the device does not provide the build number. Reads the number only
// once per run.
const std::string& GetBuildNumber();
// The build number with a dot, such as ".412", for use after the version. Empty if there is no
// build number.
std::string GetBuildNumberSuffix();

}  // namespace Brumbold::ApplicationInfo
