#pragma once

#include <optional>

#include "engine/pictures/pixel_image.h"

namespace engine {

// Gives the frame that was drawn last. A service; the window puts its own in place. Without a
// window every frame is plain black.
class ScreenGrabber {
 public:
  virtual ~ScreenGrabber() = default;

  // To be called at the end of a frame. Nothing when there is no picture.
  virtual std::optional<PixelImage> Grab();
};

}  // namespace engine
