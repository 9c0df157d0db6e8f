#pragma once

#include <string>
#include <string_view>

#include "engine/type/json.h"
#include "framework/persistence/values/version_number.h"

// The device that the game runs on. Main thread only.
namespace Brumbold::Helper::DeviceHelper {

inline constexpr std::string_view platform = "Android";
inline constexpr bool isAndroid = true;
inline constexpr bool isIos = false;
// Whether the screen has a notch like the iPhone X.
inline constexpr bool isIPhoneX = false;

inline constexpr float pointDpi = 160;
// Returns 0 if the device does not know its DPI. For an estimate in that case, use
// ScreenSizeHelper::GetScreenDpi.
float GetScreenDpi();

// Returns the screen's diagonal in inches, or 0 if the device does not know its DPI.
float GetPhysicalScreenSize();
bool IsTablet();

// If the device does not provide its version, GetOsVersionString returns an empty string, and
// GetOsVersion version 0.
std::string GetOsVersionString();
VersionNumber GetOsVersion();

// Returns information about the device for analytics, such as its model and screen size.
engine::Json GetData();

}  // namespace Brumbold::Helper::DeviceHelper
