/*
 * Combines the screen and device services into facts about the device. The physical size is
 * derived from resolution and DPI, and the tablet check from that size. GetData gathers these
 * values as JSON, with a fallback for those that the device may not provide.
 */
#include "framework/utilities/device/device_helper.h"

#include "engine/base/services.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/screen.h"
#include "engine/type/value_traits.h"
#include "framework/utilities/device/screen_size_helper.h"

namespace Brumbold::Helper::DeviceHelper {

namespace {

// The diagonal in inches from which a device counts as a tablet.
constexpr float minimumTabletScreenSize = 6.5f;

}  // namespace

float GetScreenDpi() {
  return engine::GetService<engine::Screen>().dpi;
}

float GetPhysicalScreenSize() {
  const float dpi = GetScreenDpi();
  // Pixels divided by dots per inch give inches: 1200 x 1600 pixels have a diagonal of 2000, which
  // is 8 inches at 250 DPI. The check avoids a division by zero.
  return dpi > 0 ? glm::length(ScreenSizeHelper::GetScreenResolution()) / dpi : 0;
}

bool IsTablet() {
  // An unknown DPI gives size 0, so such a device never counts as a tablet.
  return GetPhysicalScreenSize() >= minimumTabletScreenSize;
}

std::string GetOsVersionString() {
  return engine::GetService<engine::DeviceFacts>().GetOr(&engine::DeviceFacts::GetOsVersion, {});
}

VersionNumber GetOsVersion() {
  // Text that can't be parsed as a version also becomes version 0.
  return VersionNumber::TryParse(GetOsVersionString()).value_or(VersionNumber::Zero());
}

engine::Json GetData() {
  using engine::DeviceFacts;
  const DeviceFacts& device = engine::GetService<DeviceFacts>();
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  const engine::Rectangle safeArea = screen.GetSafeArea();
  constexpr float unknownLevel = -1;
  // The level -1 keeps an unknown battery apart from an empty one, whose level would be 0.
  const engine::Battery battery =
      device.GetOr(&DeviceFacts::GetBattery, {engine::BatteryStatus::Unknown, unknownLevel});
  return {{"Platform", platform},
          {"Model", device.GetOr(&DeviceFacts::GetModel, {})},
          {"BatteryStatus", engine::GetEnumerationName(battery.status)},
          {"BatteryLevel", engine::WriteReal(battery.level)},
          {"ScreenSize", engine::WriteReal(GetPhysicalScreenSize())},
          {"Tablet", IsTablet()},
          {"ScreenWidth", screen.width},
          {"ScreenHeight", screen.height},
          {"ScreenSafeWidth", engine::WriteReal(safeArea.width)},
          {"ScreenSafeHeight", engine::WriteReal(safeArea.height)}};
}

}  // namespace Brumbold::Helper::DeviceHelper
