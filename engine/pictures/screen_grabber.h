#pragma once

#include <optional>

#include "engine/pictures/pixel_image.h"

namespace engine {

// Takes screenshots. Get it with GetService<ScreenGrabber>(). This class is for runs without a
// window, and returns black images. ScenePainter replaces it with a subclass that returns real
// screenshots.
class ScreenGrabber {
 public:
  virtual ~ScreenGrabber() = default;

  // Returns a screenshot, or nothing if none can be taken. Call this at the end of a frame.
  virtual std::optional<PixelImage> Grab();
};

}  // namespace engine
