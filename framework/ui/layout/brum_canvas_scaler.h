#pragma once

#include "engine/animation/animation_curve.h"
#include "engine/ui/canvas_scaler.h"

namespace Brumbold::Ui {

// Makes everything larger or smaller by the size of the screen in the player's hand. A derived
// class says for which screens its layout is made.
class BrumCanvasScaler : public engine::CanvasScaler {
 public:
  // Diagonals in inches; the reference one has the multiplier 1.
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
  // From the screen's diagonal in inches to the multiplier.
  engine::AnimationCurve scaleScreenSizeCurve_;
};

}  // namespace Brumbold::Ui
