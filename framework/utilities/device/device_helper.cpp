#include "framework/utilities/device/device_helper.h"

#include <limits>

#include "engine/base/services.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/screen.h"
#include "engine/type/value_traits.h"
#include "framework/utilities/device/screen_size_helper.h"

namespace Brumbold::Helper::DeviceHelper {

namespace {

constexpr float maximumPhoneScreenSize = 6.5f;

}  // namespace

float GetScreenDpi() {
  return engine::GetService<engine::Screen>().dpi;
}

float GetPhysicalScreenSize() {
  const float dpi = GetScreenDpi();
  return dpi > std::numeric_limits<float>::denorm_min()
             ? glm::length(ScreenSizeHelper::GetScreenResolution()) / dpi
             : 0;
}

bool IsTablet() {
  return GetPhysicalScreenSize() >= maximumPhoneScreenSize;
}

std::string GetOsVersionString() {
  return engine::GetService<engine::DeviceFacts>().GetOr(&engine::DeviceFacts::GetOsVersion, {});
}

VersionNumber GetOsVersion() {
  return VersionNumber::TryParse(GetOsVersionString()).value_or(VersionNumber::Zero());
}

engine::Json GetData() {
  using engine::DeviceFacts;
  const DeviceFacts& device = engine::GetService<DeviceFacts>();
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  const engine::Rectangle safeArea = screen.GetSafeArea();
  const engine::Battery battery =
      device.GetOr(&DeviceFacts::GetBattery, {engine::BatteryStatus::Unknown, -1});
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
