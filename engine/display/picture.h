#pragma once

#include <exception>
#include <optional>
#include <string>

#include "engine/base/event.h"
#include "engine/display/camera_view.h"
#include "engine/display/canvas_painter.h"
#include "engine/display/picture_changes.h"
#include "engine/display/picture_quality.h"
#include "engine/display/render_target.h"
#include "engine/display/texture_store.h"
#include "engine/display/world_painter.h"
#include "engine/pictures/pixel_image.h"

namespace engine {

class Services;

// Draws what the scenes hold, in the size of the Screen: the cameras in their order, each with its
// canvases, then the canvases over the whole screen. Needs a window, for its graphics context, and
// outlives the application.
class Picture {
 public:
  explicit Picture(PictureQuality quality = PictureQuality::Fine);

  // From now on the application's screen captures and render textures come from here, and mistakes
  // in its data are shown.
  void Serve(Services& services);

  // As things are now, so best right after a frame. Does nothing while all stands still.
  void Draw();
  // What one camera sees, into a texture.
  void Draw(const Camera& camera, RenderTexture& texture);

  // What was drawn last.
  PixelImage Read();
  void CopyToWindow(const glm::ivec2& windowSize);
  // Whether it has changed since it was copied to the window.
  bool IsNew() const { return isNew_; }

 private:
  void DrawMistakes(const glm::mat4& pixelsToView);
  void DrawDebugLines(const CameraView& view);
  void DrawCamera(const Camera& camera, RenderTarget& target, const glm::ivec2& size);
  // Leaves the target ready for the camera's canvases, but for the depths where the world was drawn
  // smaller: then returns its size.
  std::optional<glm::ivec2> DrawWorld(const Camera& camera, const CameraView& view,
                                      RenderTarget& target, const glm::ivec2& size);

  PictureQuality quality_;
  TextureStore textures_;
  CanvasPainter canvasPainter_;
  WorldPainter worldPainter_;
  RenderTarget target_;
  RenderTarget textureTarget_;
  // The screen's world, where it is drawn smaller.
  RenderTarget smallTarget_;
  glm::ivec2 size_{1};

  PictureChanges changes_;
  bool isNew_ = false;

  std::string mistakes_;
  Subscription mistakesFound_;
};

}  // namespace engine
