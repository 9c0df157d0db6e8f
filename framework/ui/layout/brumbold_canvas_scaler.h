#pragma once

#include "engine/ui/canvas_scaler.h"

namespace Brumbold::Ui {

// A canvas scaler that can use a common screen resolution as its reference, in the screen's current
// orientation.
class BrumboldCanvasScaler final : public engine::CanvasScaler {
 public:
  // Default keeps the settings from the data file.
  enum class Mode { Default = 0, Auto1080p = 1, Auto1440p = 2 };

  static void Describe(engine::TypeBuilder<BrumboldCanvasScaler>& type);

  void SetMode(Mode mode) { mode_ = mode; }
  void Setup();

  void OnEnabled() override;
  void OnFrame() override;

 private:
  void SetupAuto(float landscapeWidth, float landscapeHeight);

  Mode mode_ = Mode::Default;
  bool isLandscape_ = false;
};
ENGINE_ENUMERATION(BrumboldCanvasScaler::Mode, Default, Auto1080p, Auto1440p);

}  // namespace Brumbold::Ui
