/*
 * Sets up a canvas scaler for a 1440p or 1080p reference that follows the screen's orientation.
 * Setup runs when the component is enabled and again when OnFrame finds that the orientation has
 * changed, both times before the base class does its own work.
 */
#include "framework/ui/layout/brumbold_canvas_scaler.h"

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/screen_shape.h"

namespace Brumbold::Ui {

void BrumboldCanvasScaler::Describe(engine::TypeBuilder<BrumboldCanvasScaler>& type) {
  type.Base<CanvasScaler>();
  ENGINE_MEMBERS(BrumboldCanvasScaler, mode_);
}
ENGINE_REGISTER_TYPE(BrumboldCanvasScaler);

void BrumboldCanvasScaler::Setup() {
  // Must come first, because SetupAuto reads it to choose the orientation.
  isLandscape_ = IsScreenLandscape();
  if (mode_ == Mode::Auto1440p) {
    SetupAuto(2560, 1440);
  } else if (mode_ == Mode::Auto1080p) {
    SetupAuto(1920, 1080);
  }
}

void BrumboldCanvasScaler::SetupAuto(float landscapeWidth, float landscapeHeight) {
  SetScaleMode(engine::CanvasScaleMode::ScaleWithScreenSize);
  SetScreenMatchMode(engine::ScreenMatchMode::Expand);
  // Portrait swaps the two sides, so Auto1080p uses 1080 by 1920.
  SetReferenceResolution(isLandscape_ ? glm::vec2(landscapeWidth, landscapeHeight)
                                      : glm::vec2(landscapeHeight, landscapeWidth));
}

void BrumboldCanvasScaler::OnEnabled() {
  Setup();
  CanvasScaler::OnEnabled();
}

void BrumboldCanvasScaler::OnFrame() {
  if (IsScreenLandscape() != isLandscape_) {
    Setup();
  }
  CanvasScaler::OnFrame();
}

}  // namespace Brumbold::Ui
