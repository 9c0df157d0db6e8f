#include "engine/display/scene_painter.h"

#include <algorithm>
#include <glm/common.hpp>
#include <memory>
#include <optional>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/display/debug_line_mesh.h"
#include "engine/display/gui_controls.h"
#include "engine/fonts/text_layout.h"
#include "engine/pictures/screen_grabber.h"
#include "engine/platform/screen.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"
#include "engine/ui/immediate_gui.h"

namespace engine {

namespace {

class PictureGrabber final : public ScreenGrabber {
 public:
  explicit PictureGrabber(ScenePainter& picture) : picture_(picture) {}

  std::optional<PixelImage> Grab() override {
    picture_.Draw();
    return picture_.Read();
  }

 private:
  ScenePainter& picture_;
};

class PictureTextureRenderer final : public TextureRenderer {
 public:
  explicit PictureTextureRenderer(ScenePainter& picture) : picture_(picture) {}

  void Render(const Camera& camera, RenderTexture& target) override {
    // Update the layouts first, because elements that were created in this frame have none yet.
    Canvas::ForceUpdateCanvases();
    picture_.Draw(camera, target);
  }

 private:
  ScenePainter& picture_;
};

constexpr std::size_t maxDataErrorsLength = 2000;

// With PictureQuality::Fast, the world is drawn at a lower resolution and then enlarged, because it
// takes the longest to draw. Before it is enlarged, its shorter side should have this many pixels.
constexpr float fastWorldSide = 756;
// The minimum scale at which the world is drawn. The player would notice a lower resolution.
constexpr float minWorldScale = 0.7f;

float GetFastWorldScale(const glm::ivec2& size) {
  return std::clamp(fastWorldSide / static_cast<float>(std::min(size.x, size.y)), minWorldScale,
                    1.0f);
}

// Returns the matrix for canvases that cover the screen. It converts from pixels to clip space and
// ignores depths.
glm::mat4 GetOverlayMatrix(const glm::vec2& size) {
  glm::mat4 matrix(0);
  matrix[0][0] = 2 / size.x;
  matrix[1][1] = 2 / size.y;
  matrix[3] = glm::vec4(-1, -1, 0, 1);
  return matrix;
}

bool IsInWorld(const Canvas& canvas) {
  return canvas.GetRootCanvas()->GetRenderMode() == RenderMode::WorldSpace;
}

// Returns the part of the view, in pixels, that the canvas's graphics cover.
Rectangle GetSeenArea(const Canvas& canvas, const Rectangle& view, const glm::mat4& worldToClip) {
  glm::vec2 min = view.Max();
  glm::vec2 max = view.Min();
  for (const CanvasItem& item : canvas.GetItems()) {
    const glm::mat4 toClip = worldToClip * item.graphic->GetTransform()->GetLocalToWorld();
    for (const UiVertex& vertex : item.graphic->GetMesh().vertices) {
      // Behind the camera, `clip.w` is negative. The lower limit then moves the vertex far out of
      // the view, on the side to which its triangle extends.
      const glm::vec4 clip = toClip * glm::vec4(vertex.position, 1);
      // The position in the view, from (0, 0) in the lower left corner to (1, 1).
      const glm::vec2 part = glm::vec2(clip) / std::max(clip.w, 0.001f) * 0.5f + 0.5f;
      min = glm::min(min, view.Min() + part * view.Size());
      max = glm::max(max, view.Min() + part * view.Size());
    }
  }
  min = glm::max(glm::floor(min), view.Min());
  max = glm::min(glm::ceil(max), view.Max());
  // If the canvas is out of view, `max` may be less than `min`. Then return an empty area.
  return Rectangle::FromCorners(min, glm::max(min, max));
}

void SetViewport(const Rectangle& view) {
  glViewport(GLint(view.x), GLint(view.y), GLsizei(view.width), GLsizei(view.height));
}

// Clears the camera's part of the render target, and limits drawing to it.
void Clear(const Camera& camera, const Rectangle& view) {
  glEnable(GL_SCISSOR_TEST);
  glScissor(GLint(view.x), GLint(view.y), GLsizei(view.width), GLsizei(view.height));
  const Colour& colour = camera.clearColour;
  glClearColor(colour.red, colour.green, colour.blue, colour.alpha);
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT |
          (camera.clear == CameraClear::Colour ? GL_COLOR_BUFFER_BIT : 0));
  glDisable(GL_SCISSOR_TEST);
  SetViewport(view);
}

}  // namespace

ScenePainter::ScenePainter(PictureQuality quality)
    : quality_(quality),
      textures_(quality),
      canvasPainter_(textures_),
      worldPainter_(textures_, quality),
      target_(quality),
      textureTarget_(quality),
      smallTarget_(quality) {
}

void ScenePainter::RegisterServices(Services& services) {
  services.Replace<ScreenGrabber>(std::make_unique<PictureGrabber>(*this));
  services.Replace<TextureRenderer>(std::make_unique<PictureTextureRenderer>(*this));
  dataErrorSubscription_ = services.Get<Logger>().ExceptionReported().Subscribe(
      [this](const std::exception_ptr& exception, const auto&) { AddDataError(exception); });
}

void ScenePainter::AddDataError(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const FormatError& error) {
    // Show an error that occurs in every frame only once.
    const bool isNew = dataErrors_.find(error.what()) == std::string::npos;
    if (isNew && dataErrors_.size() < maxDataErrorsLength) {
      dataErrors_ += std::string(error.what()) + "\n";
    }
  } catch (...) {
    // This isn't an error in a data file, so don't show it.
  }
}

void ScenePainter::Draw() {
  const Screen& screen = GetService<Screen>();
  size_ = glm::max(glm::ivec2(screen.width, screen.height), glm::ivec2(1));
  if (!changes_.Detect(size_) && dataErrors_.empty()) {
    // The last picture is still up to date.
    return;
  }
  isNew_ = true;
  textures_.FreeDestroyed();
  worldPainter_.FreeDestroyed();
  const std::vector<Ref<Camera>> cameras = Camera::GetAllInOrder();
  // Draw into the textures first, because the cameras and canvases below may show them.
  for (const Ref<Camera>& camera : cameras) {
    if (camera->GetTargetTexture()) {
      Draw(*camera, *camera->GetTargetTexture());
    }
  }
  target_.Begin(size_);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  for (const Ref<Camera>& camera : cameras) {
    if (!camera->GetTargetTexture()) {
      DrawCamera(*camera, target_, size_);
    }
  }
  glViewport(0, 0, size_.x, size_.y);
  glDisable(GL_DEPTH_TEST);
  for (const Ref<Canvas>& canvas : Canvas::FindAllInOrder()) {
    if (canvas->IsOverlay()) {
      canvasPainter_.Draw(*canvas, GetOverlayMatrix(size_));
    }
  }
  if (GetService<ImmediateGui>().visible) {
    DrawGuiControls(canvasPainter_, size_, GetOverlayMatrix(size_));
  }
  if (!dataErrors_.empty()) {
    DrawDataErrors(GetOverlayMatrix(size_));
  }
}

// Draws the errors in white on a dark red bar along the top of the screen.
void ScenePainter::DrawDataErrors(const glm::mat4& pixelsToClip) {
  const glm::vec2 size(size_);
  TextBox box;
  box.fontSize = std::min(size.x, size.y) / 30;
  const float margin = box.fontSize;
  box.width = size.x - 2 * margin;
  TextFormat format;
  format.markup = TextMarkup::Plain;
  TextLayout layout;
  layout.SetText(dataErrors_, format);
  layout.Arrange(box);
  const float height = layout.GetSize().y;
  constexpr Colour darkRed{0.47f, 0, 0, 0.9f};
  canvasPainter_.Draw({0, size.y - height - 2 * margin, size.x, height + 2 * margin}, darkRed,
                      nullptr, pixelsToClip);
  TextPaint paint;
  paint.area = {margin, size.y - margin - height, box.width, height};
  canvasPainter_.Draw(layout, paint, pixelsToClip);
}

void ScenePainter::Draw(const Camera& camera, RenderTexture& texture) {
  const glm::ivec2 size(texture.GetWidth(), texture.GetHeight());
  textureTarget_.Begin(size);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  DrawCamera(camera, textureTarget_, size);
  texture.SetPixels(size.x, size.y, textureTarget_.ReadPixels());
}

void ScenePainter::DrawCamera(const Camera& camera, RenderTarget& target, const glm::ivec2& size) {
  const CameraView view(camera);
  const std::optional<glm::ivec2> smallSize = DrawWorld(camera, view, target, size);
  const Rectangle area = camera.GetPixelRectangle();
  if (GetService<DebugLines>().visible) {
    if (smallSize) {
      target.StretchDepths(smallTarget_, *smallSize, area, area);
    }
    DrawDebugLines(view);
  }
  for (const Ref<Canvas>& canvas : Canvas::FindAllInOrder()) {
    const bool isSeen = IsInWorld(*canvas) || canvas->GetEventCamera().Get() == &camera;
    if (isSeen && HasLayer(camera.cullingMask, canvas->GetSceneObject()->GetLayer())) {
      if (smallSize) {
        // Copy the world's depths behind the canvas, so that things in front of it hide it.
        target.StretchDepths(smallTarget_, *smallSize, area,
                             GetSeenArea(*canvas, area, view.worldToClip));
      }
      canvasPainter_.Draw(*canvas, view.worldToClip);
    }
  }
}

std::optional<glm::ivec2> ScenePainter::DrawWorld(const Camera& camera, const CameraView& view,
                                                  RenderTarget& target, const glm::ivec2& size) {
  const Rectangle area = camera.GetPixelRectangle();
  // Only draw at a lower resolution if the camera clears its area, because enlarging the result
  // overwrites everything there. With an empty culling mask, there is nothing to draw.
  const bool canDrawSmaller = quality_ == PictureQuality::Fast && &target == &target_ &&
                              camera.clear == CameraClear::Colour && camera.cullingMask != 0;
  const float scale = canDrawSmaller ? GetFastWorldScale(size) : 1;
  const bool isSmaller = scale < 1;
  // The scaled sizes of the whole target and of the camera's area in it.
  const glm::ivec2 scaledSize = glm::ceil(glm::vec2(size) * scale);
  const glm::ivec2 scaledArea = glm::ceil(area.Size() * scale);
  // The static layer is copied over the whole target, so only use it if the camera's area fills
  // that.
  std::optional<glm::ivec2> staticLayerSize;
  if (canDrawSmaller && scaledArea == scaledSize) {
    staticLayerSize = scaledSize;
  }
  worldPainter_.Prepare(camera, view, staticLayerSize);
  RenderTarget& drawn = isSmaller ? smallTarget_ : target;
  drawn.Begin(scaledSize);
  if (!worldPainter_.ShowStaticLayer(drawn)) {
    Clear(camera, isSmaller ? Rectangle::FromCorners({0, 0}, scaledArea) : area);
  }
  worldPainter_.Draw(view);
  if (!isSmaller) {
    return std::nullopt;
  }
  target.Begin(size);
  target.Stretch(smallTarget_, scaledArea, area);
  SetViewport(area);
  glEnable(GL_DEPTH_TEST);
  return scaledArea;
}

void ScenePainter::DrawDebugLines(const CameraView& view) {
  // First draw the lines that the world can hide, then those that are always in front.
  for (const bool depthTest : {true, false}) {
    UiMesh mesh;
    for (const DebugLine& line : GetService<DebugLines>().GetLines()) {
      if (line.depthTest == depthTest) {
        AddDebugLine(line, view, mesh);
      }
    }
    if (depthTest) {
      glEnable(GL_DEPTH_TEST);
    } else {
      glDisable(GL_DEPTH_TEST);
    }
    canvasPainter_.Draw(mesh, nullptr, nullptr, view.worldToClip);
  }
  glEnable(GL_DEPTH_TEST);
}

void ScenePainter::CopyToWindow(const glm::ivec2& windowSize) {
  target_.CopyToWindow(windowSize);
  isNew_ = false;
}

PixelImage ScenePainter::Read() {
  PixelImage image{size_.x, size_.y, {}};
  const std::vector<ByteColour> pixels = target_.ReadPixels();
  constexpr std::size_t channels = 3;
  image.pixels.reserve(pixels.size() * channels);
  // The first row of a PixelImage is at the top, but the first row of ReadPixels at the bottom.
  for (std::size_t row = std::size_t(size_.y); row-- > 0;) {
    for (std::size_t column = 0; column < std::size_t(size_.x); ++column) {
      const ByteColour& pixel = pixels[row * std::size_t(size_.x) + column];
      image.pixels.insert(image.pixels.end(), {pixel.red, pixel.green, pixel.blue});
    }
  }
  return image;
}

}  // namespace engine
