/*
 * Adjusts the base class's screen size scale with a multiplier read from a curve over the screen's
 * diagonal. Derived classes supply the numbers, from which SetDefaultScaleValues builds the curve
 * and sets the reference resolution. This happens in OnCreated, unless the component is set to
 * keep its described values.
 */
#include "framework/ui/layout/brum_canvas_scaler.h"

#include "engine/type/type_builder.h"
#include "framework/utilities/device/screen_size_helper.h"

namespace Brumbold::Ui {

void BrumCanvasScaler::Describe(engine::TypeBuilder<BrumCanvasScaler>& type) {
  type.Base<CanvasScaler>();
  ENGINE_MEMBERS(BrumCanvasScaler, adjustScaleFromPhysicalScreenSize_,
                 setupWithDefaultValuesOnAwake_, scaleScreenSizeCurve_);
}

void BrumCanvasScaler::SetAdjustScaleFromPhysicalScreenSize(bool adjust) {
  adjustScaleFromPhysicalScreenSize_ = adjust;
  MarkScaleDirty();
}

void BrumCanvasScaler::SetDefaultScaleValues() {
  SetScaleMode(engine::CanvasScaleMode::ScaleWithScreenSize);
  scaleScreenSizeCurve_ = GetScaleCurveFromDefaultValues();
  SetReferenceResolution(GetDefaultReferenceResolution());
  MarkScaleDirty();
}

engine::AnimationCurve BrumCanvasScaler::GetScaleCurveFromDefaultValues() const {
  // With a minimum of 4 inches and a multiplier of 1.2, a scale of 2 becomes 2.4 on a 4-inch
  // screen.
  const ScaleValues values = GetDefaultScaleValues();
  return engine::AnimationCurve({{values.minScreenSize, values.scaleMultiplierForMinScreenSize},
                                 {values.referenceScreenSize, 1},
                                 {values.maxScreenSize, values.scaleMultiplierForMaxScreenSize}});
}

// The defaults come from pure virtual functions, which a constructor of this class could not call.
void BrumCanvasScaler::OnCreated() {
  if (setupWithDefaultValuesOnAwake_) {
    SetDefaultScaleValues();
  }
}

float BrumCanvasScaler::GetScreenSizeScale() const {
  const float scale = CanvasScaler::GetScreenSizeScale();
  if (!adjustScaleFromPhysicalScreenSize_) {
    return scale;
  }
  const float inches = Helper::ScreenSizeHelper::GetPhysicalScreenSizeInInches();
  return scale * scaleScreenSizeCurve_.Evaluate(inches);
}

}  // namespace Brumbold::Ui
