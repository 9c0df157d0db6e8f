#pragma once

#include <string_view>

namespace Brumbold::DeviceSettings {

inline constexpr std::string_view logCategory = "Brumbold.DeviceSettings";

enum class Category { Application = 0, Advertising = 1 };

// Opens a page of the device's settings. Errors are logged instead of thrown. Main thread only.
void OpenSettings(Category category);

}  // namespace Brumbold::DeviceSettings
