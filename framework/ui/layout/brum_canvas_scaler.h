#pragma once

#include "engine/animation/animation_curve.h"
#include "engine/ui/canvas_scaler.h"

namespace Brumbold::Ui {

// Scales a canvas by the physical size of the device's screen. Derived classes provide the default
// screen sizes and resolution.
class BrumCanvasScaler : public engine::CanvasScaler {
 public:
  // How the canvas's scale depends on the size of the screen. Screen sizes are diagonals in inches.
  // On a screen with referenceScreenSize, the scale stays unchanged.
  struct ScaleValues {
    float minScreenSize = 0;
    float scaleMultiplierForMinScreenSize = 1;
    float maxScreenSize = 0;
    float scaleMultiplierForMaxScreenSize = 1;
    float referenceScreenSize = 0;
  };

  static void Describe(engine::TypeBuilder<BrumCanvasScaler>& type);

  void SetAdjustScaleFromPhysicalScreenSize(bool adjust);

  void SetDefaultScaleValues();
  engine::AnimationCurve GetScaleCurveFromDefaultValues() const;

  void OnCreated() override;

 protected:
  virtual ScaleValues GetDefaultScaleValues() const = 0;
  virtual glm::vec2 GetDefaultReferenceResolution() const = 0;

  float GetScreenSizeScale() const override;

 private:
  bool adjustScaleFromPhysicalScreenSize_ = true;
  bool setupWithDefaultValuesOnAwake_ = true;
  // Maps the screen's diagonal in inches to the multiplier for the canvas's scale.
  engine::AnimationCurve scaleScreenSizeCurve_;
};

}  // namespace Brumbold::Ui
