/*
 * Draws the canvases that have no event camera into a render target of the screen's size, and
 * reads the result back as an RGB image. Read takes its row length from the current Screen, so it
 * relies on the size being the same as in the last Draw.
 */
#include "engine/display/picture.h"

#include "engine/base/services.h"
#include "engine/platform/screen.h"

namespace engine {

namespace {

// World points of these canvases are pixels; how far away they are does not matter.
glm::mat4 GetOverlayMatrix(const glm::vec2& size) {
  // Maps 0 to -1 and the full size to 1: with a width of 800, x = 400 gives 400 * 2 / 800 - 1 = 0.
  // The third column stays 0, which drops z.
  glm::mat4 matrix(0);
  matrix[0][0] = 2 / size.x;
  matrix[1][1] = 2 / size.y;
  matrix[3] = glm::vec4(-1, -1, 0, 1);
  return matrix;
}

}  // namespace

Picture::Picture() : canvasPainter_(textures_) {
}

void Picture::Draw() {
  const Screen& screen = GetService<Screen>();
  const glm::ivec2 size(screen.width, screen.height);
  textures_.ForgetDestroyed();
  target_.Begin(size);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  // All points get depth 0 from the overlay matrix, so the drawing order has to decide what is in
  // front.
  glDisable(GL_DEPTH_TEST);
  for (const Ref<Canvas>& canvas : Canvas::FindAllInOrder()) {
    if (!canvas->GetEventCamera()) {
      canvasPainter_.Draw(*canvas, GetOverlayMatrix(size));
    }
  }
}

PixelImage Picture::Read() {
  const Screen& screen = GetService<Screen>();
  PixelImage image{screen.width, screen.height, {}};
  const std::vector<ByteColour> pixels = target_.ReadPixels();
  image.pixels.reserve(pixels.size() * 3);
  // Goes backwards to turn the picture over: the last row from ReadPixels becomes the image's
  // first.
  for (int row = screen.height - 1; row >= 0; --row) {
    for (int column = 0; column < screen.width; ++column) {
      const ByteColour& pixel =
          pixels[std::size_t(row) * std::size_t(screen.width) + std::size_t(column)];
      image.pixels.insert(image.pixels.end(), {pixel.red, pixel.green, pixel.blue});
    }
  }
  return image;
}

}  // namespace engine
