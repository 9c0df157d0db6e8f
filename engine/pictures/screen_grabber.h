#pragma once

#include <optional>

#include "engine/pictures/pixel_image.h"

namespace engine {

// Takes screenshots. A service. This implementation is for runs without a window, and returns black
// pictures. If there is a window, it is replaced by an implementation that returns the real
// picture.
class ScreenGrabber {
 public:
  virtual ~ScreenGrabber() = default;

  // Returns the last picture, or nothing if there is none. Call this at the end of a frame.
  virtual std::optional<PixelImage> Grab();
};

}  // namespace engine
