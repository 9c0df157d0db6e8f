#include "framework/utilities/device/screen_size_helper.h"

#include <glm/geometric.hpp>

#include "engine/base/services.h"
#include "engine/platform/screen.h"

namespace Brumbold::Helper::ScreenSizeHelper {

glm::vec2 GetScreenResolution() {
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  return {screen.width, screen.height};
}

float GetScreenDpi() {
  constexpr float defaultScreenSize = 5.5f;  // The diagonal in inches.
  const float dpi = engine::GetService<engine::Screen>().dpi;
  return dpi >= 1 ? dpi : glm::length(GetScreenResolution()) / defaultScreenSize;
}

float GetPhysicalScreenSizeInInches() {
  return glm::length(GetScreenResolution()) / GetScreenDpi();
}

AspectRatio GetCurrentAspectRatio() {
  const glm::vec2 resolution = GetScreenResolution();
  const float ratio = resolution.y / resolution.x;
  // The exact ratios are 0.75, 0.5625 and 0.625. Allow a difference of 0.01, because some screens
  // only come close to them.
  if (ratio > 0.74f && ratio < 0.76f) {
    return AspectRatio::FourByThree;
  }
  if (ratio > 0.5525f && ratio < 0.5725f) {
    return AspectRatio::SixteenByNine;
  }
  if (ratio > 0.615f && ratio < 0.635f) {
    return AspectRatio::SixteenByTen;
  }
  return AspectRatio::Unlisted;
}

}  // namespace Brumbold::Helper::ScreenSizeHelper
