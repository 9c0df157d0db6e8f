#pragma once

#include <glm/vec2.hpp>

#include "engine/type/enumeration.h"

// The size of the screen, and conversions between pixels and inches. Main thread only.
namespace Brumbold::Helper::ScreenSizeHelper {

// The ratio of a landscape screen's width to its height. Portrait screens are Unlisted.
enum class AspectRatio { Unlisted = 0, FourByThree = 1, SixteenByNine = 2, SixteenByTen = 3 };
ENGINE_ENUMERATION(AspectRatio, Unlisted, FourByThree, SixteenByNine, SixteenByTen);

// In pixels.
glm::vec2 GetScreenResolution();
// If the device does not know its DPI, assumes a screen of 5.5 inches.
float GetScreenDpi();
// Returns the length of the screen's diagonal.
float GetPhysicalScreenSizeInInches();

// These functions convert a length, or each component of a vector.
template <typename Length>
Length ConvertPixelsToInches(Length pixels) {
  return pixels / GetScreenDpi();
}
template <typename Length>
Length ConvertInchesToPixels(Length inches) {
  return inches * GetScreenDpi();
}

AspectRatio GetCurrentAspectRatio();

}  // namespace Brumbold::Helper::ScreenSizeHelper
