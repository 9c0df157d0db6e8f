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
// Whether the screen has that device's notch.
inline constexpr bool isIPhoneX = false;

inline constexpr float pointDpi = 160;
// 0 when the device does not know; ScreenSizeHelper has a substitute.
float GetScreenDpi();

// The diagonal in inches; 0 when the device does not know its dpi.
float GetPhysicalScreenSize();
bool IsTablet();

// Empty, and version 0, when the device does not tell.
std::string GetOsVersionString();
VersionNumber GetOsVersion();

// These facts by name, for reports.
engine::Json GetData();

}  // namespace Brumbold::Helper::DeviceHelper
