#pragma once

#include <string>
#include <string_view>

// Facts about the installed package. Main thread only.
namespace Brumbold::ApplicationInfo {

inline constexpr std::string_view logCategory = "Brumbold.ApplicationInfo";

// Read only once per run. Empty if the device does not provide it.
const std::string& GetBuildNumber();
// The build number with a dot, such as ".412", for use after the version. Empty if there is no
// build number.
std::string GetBuildNumberSuffix();

}  // namespace Brumbold::ApplicationInfo
