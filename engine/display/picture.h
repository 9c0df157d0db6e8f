#pragma once

#include "engine/display/canvas_painter.h"
#include "engine/display/render_target.h"
#include "engine/display/texture_store.h"
#include "engine/world/pixel_image.h"

namespace engine {

// Draws what the scenes hold, in the size of the Screen: the cameras in their order, each with its
// canvases, then the canvases over the whole screen. Needs a window, for its graphics context.
class Picture {
 public:
  Picture();

  // As things are now, so best right behind a frame.
  void Draw();

  // What was drawn last.
  PixelImage Read();
  void CopyToWindow(const glm::ivec2& windowSize) { target_.CopyToWindow(windowSize); }

 private:
  TextureStore textures_;
  CanvasPainter canvasPainter_;
  RenderTarget target_;
};

}  // namespace engine
