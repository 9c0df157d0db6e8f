/*
 * Gives an aspect ratio fitter the ratio that matches the screen's orientation. The ratio is set
 * before the base class is enabled. After that, OnFrame compares the orientation with the stored
 * one and sets the ratio again only when it differs.
 */
#include "framework/ui/layout/brumbold_aspect_ratio_fitter.h"

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/screen_shape.h"

namespace Brumbold::Ui {

void BrumboldAspectRatioFitter::Describe(engine::TypeBuilder<BrumboldAspectRatioFitter>& type) {
  type.Base<AspectRatioFitter>();
  ENGINE_MEMBERS(BrumboldAspectRatioFitter, mode_, portraitAspectRatio_, landscapeAspectRatio_);
}
ENGINE_REGISTER_TYPE(BrumboldAspectRatioFitter);

void BrumboldAspectRatioFitter::OnEnabled() {
  ApplyScreenOrientation();
  AspectRatioFitter::OnEnabled();
}

void BrumboldAspectRatioFitter::OnFrame() {
  if (IsScreenLandscape() != isLandscape_) {
    ApplyScreenOrientation();
  }
}

void BrumboldAspectRatioFitter::ApplyScreenOrientation() {
  // Stored in Default mode too, otherwise OnFrame would see a difference in each frame.
  isLandscape_ = IsScreenLandscape();
  if (mode_ == Mode::Orientation) {
    SetAspectRatio(isLandscape_ ? landscapeAspectRatio_ : portraitAspectRatio_);
  }
}

}  // namespace Brumbold::Ui
