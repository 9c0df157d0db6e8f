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

// Draws the loaded scenes: first what each camera sees, including the camera's canvases, then the
// canvases that cover the whole screen. Create a Window first, because drawing needs its graphics
// context. Must outlive the application.
class ScenePainter {
 public:
  explicit ScenePainter(PictureQuality quality = PictureQuality::Fine);

  // Registers the services for screenshots and for cameras that draw into textures. From now on,
  // also shows errors in data files on the screen.
  void RegisterServices(Services& services);

  // Draws the scenes as they are now, so call this right after a frame's update. Does nothing if
  // the screen would look the same as the last time.
  void Draw();
  // Draws what the camera sees into the texture.
  void Draw(const Camera& camera, RenderTexture& texture);

  // Returns the frame that was drawn last.
  PixelImage Read();
  void CopyToWindow(const glm::ivec2& windowSize);
  // Whether something new has been drawn since the last call of CopyToWindow.
  bool NeedsCopyToWindow() const { return isNew_; }

 private:
  // Adds the exception to the errors on the screen if it is a mistake in a data file.
  void AddDataError(const std::exception_ptr& exception);
  void DrawDataErrors(const glm::mat4& pixelsToClip);
  void DrawDebugLines(const CameraView& view);
  void DrawCamera(const Camera& camera, RenderTarget& target, const glm::ivec2& size);
  // Draws the world into `target`. With a lower resolution, draws it into `smallTarget_` first, and
  // returns the size that it has there. Pass this size to RenderTarget::StretchDepths before
  // drawing anything else, because only the colours have been copied yet.
  std::optional<glm::ivec2> DrawWorld(const Camera& camera, const CameraView& view,
                                      RenderTarget& target, const glm::ivec2& size);

  PictureQuality quality_;
  TextureStore textures_;
  CanvasPainter canvasPainter_;
  WorldPainter worldPainter_;
  RenderTarget target_;
  RenderTarget textureTarget_;
  // Receives the world when it is drawn at a lower resolution (see DrawWorld).
  RenderTarget smallTarget_;
  glm::ivec2 size_{1};

  PictureChanges changes_;
  bool isNew_ = false;

  // The errors that are shown on the screen, one in each line.
  std::string dataErrors_;
  Subscription dataErrorSubscription_;
};

}  // namespace engine
