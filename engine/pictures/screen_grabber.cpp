#include "engine/pictures/screen_grabber.h"

#include <cstddef>

#include "engine/base/services.h"
#include "engine/platform/screen.h"

namespace engine {

std::optional<PixelImage> ScreenGrabber::Grab() {
  const Screen& screen = GetService<Screen>();
  return PixelImage{
      screen.width, screen.height,
      std::vector<std::uint8_t>(std::size_t{3} * static_cast<std::size_t>(screen.width) *
                                static_cast<std::size_t>(screen.height))};
}

}  // namespace engine
