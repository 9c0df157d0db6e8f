#pragma once

#include <algorithm>

#include "engine/maths/geometry.h"
#include "engine/type/enumeration.h"

namespace engine {

enum class ScreenOrientation {
  Portrait = 1,
  PortraitUpsideDown = 2,
  LandscapeLeft = 3,
  LandscapeRight = 4
};
ENGINE_ENUMERATION(ScreenOrientation, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight);

// The screen that shows the game. A service. If the game runs in a window, WindowInput updates the
// size and the dpi.
struct Screen {
  // In pixels.
  int width = 1080;
  int height = 1920;
  // 0 if the device doesn't know.
  float dpi = 400;
  ScreenOrientation orientation = ScreenOrientation::Portrait;

  // A window that is wider than it is high counts as a phone in landscape orientation.
  void SetSize(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
    orientation =
        width > height ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
  }

  // In pixels. Distances for touch input, such as how far a finger may move during a tap, are
  // fractions of this length.
  float GetShorterSide() const { return static_cast<float>(std::min(width, height)); }

  // How many pixels rounded corners and cut-outs take away at each edge.
  struct Insets {
    float left = 0;
    float bottom = 0;
    float right = 0;
    float top = 0;
  };
  Insets insets;

  // The area inside the insets.
  Rectangle GetSafeArea() const {
    return Rectangle::FromEdges(insets.left, insets.bottom,
                                static_cast<float>(width) - insets.right,
                                static_cast<float>(height) - insets.top);
  }
};

}  // namespace engine
