#include "framework/ui/layout/camera_viewport_fitter.h"

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/type/type_builder.h"
#include "engine/ui/screen_points.h"

namespace Brumbold::Ui {

void CameraViewportFitter::Describe(engine::TypeBuilder<CameraViewportFitter>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(CameraViewportFitter, rectTransform_, canvas_, targetCamera_);
}
ENGINE_REGISTER_TYPE(CameraViewportFitter);

void CameraViewportFitter::OnStart() {
  if (IsComplete()) {
    Refresh();
  } else {
    SetEnabled(false);
  }
}

void CameraViewportFitter::Refresh() {
  if (!IsComplete()) {
    return;
  }
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  const glm::vec2 screenSize(screen.width, screen.height);
  const engine::Ref<engine::Camera> canvasCamera = canvas_->GetEventCamera();
  // Find the smallest rectangle around the element's corners, in fractions of the screen's size.
  // Start with the opposite ends of the screen, so that the first corner on the screen replaces
  // both.
  glm::vec2 min(1);
  glm::vec2 max(0);
  for (const glm::vec3& corner : rectTransform_->GetWorldCorners()) {
    const glm::vec2 point = engine::WorldToScreenPoint(canvasCamera, corner) / screenSize;
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  targetCamera_->viewport = engine::Rectangle::FromCorners(min, max);
}

}  // namespace Brumbold::Ui
