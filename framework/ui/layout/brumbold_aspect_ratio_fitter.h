#pragma once

#include "engine/ui/layout/aspect_ratio_fitter.h"

namespace Brumbold::Ui {

// An aspect ratio fitter that can use different ratios in portrait and landscape orientation.
class BrumboldAspectRatioFitter final : public engine::AspectRatioFitter {
 public:
  enum class Mode { Default = 0, Orientation = 1 };

  static void Describe(engine::TypeBuilder<BrumboldAspectRatioFitter>& type);

  void OnEnabled() override;
  void OnFrame() override;

 private:
  void ApplyScreenOrientation();

  Mode mode_ = Mode::Default;
  float portraitAspectRatio_ = 1;
  float landscapeAspectRatio_ = 1;
  bool isLandscape_ = false;
};
ENGINE_ENUMERATION(BrumboldAspectRatioFitter::Mode, Default, Orientation);

}  // namespace Brumbold::Ui
