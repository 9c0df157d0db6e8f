#pragma once

#include <string_view>

namespace Brumbold::DeviceSettings {

inline constexpr std::string_view logCategory = "Brumbold.DeviceSettings";

enum class Category { Application = 0, Advertising = 1 };

// Opens a screen of the device's own settings. What fails is reported, and nothing opens. Main
// thread only.
void OpenSettings(Category category);

}  // namespace Brumbold::DeviceSettings
