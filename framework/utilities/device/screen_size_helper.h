#pragma once

#include <glm/vec2.hpp>

#include "engine/type/enumeration.h"

// Lengths on the screen. Main thread only.
namespace Brumbold::Helper::ScreenSizeHelper {

// Width to height on a screen that lies on its side.
enum class AspectRatio { Unlisted = 0, FourByThree = 1, SixteenByNine = 2, SixteenByTen = 3 };
ENGINE_ENUMERATION(AspectRatio, Unlisted, FourByThree, SixteenByNine, SixteenByTen);

// Pixels.
glm::vec2 GetScreenResolution();
// A device that does not know its dpi is taken for one of 5.5 inches.
float GetScreenDpi();
// The diagonal.
float GetPhysicalScreenSizeInInches();

// Each takes a length, or a vector by its axes.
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
