#pragma once

#include <optional>

#include "engine/pictures/pixel_image.h"

namespace engine {

// Takes screenshots. A service, which is replaced if the game has a window. Without a window, every
// screenshot is black.
class ScreenGrabber {
 public:
  virtual ~ScreenGrabber() = default;

  // Returns the last picture, or nothing if there is none. Call this at the end of a frame.
  virtual std::optional<PixelImage> Grab();
};

}  // namespace engine
