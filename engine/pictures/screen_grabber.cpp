#include "engine/pictures/screen_grabber.h"

#include <cstddef>

#include "engine/base/services.h"
#include "engine/platform/screen.h"

namespace engine {

std::optional<PixelImage> ScreenGrabber::Grab() {
  // Without a window there is nothing to see, so return a black image.
  const Screen& screen = GetService<Screen>();
  constexpr std::size_t bytesPerPixel = 3;
  const std::size_t pixelCount =
      static_cast<std::size_t>(screen.width) * static_cast<std::size_t>(screen.height);
  return PixelImage{screen.width, screen.height,
                    std::vector<std::uint8_t>(bytesPerPixel * pixelCount)};
}

}  // namespace engine
