#pragma once

#include "engine/ui/canvas_scaler.h"
#include "framework/ui/data/adjust/ui_adjust_generic.h"

namespace Brumbold::Ui::UiAdjust {

// Adjusts whether a canvas scales with the screen's width (0), its height (1) or a mix of both.
// adjustDelta replaces the original value instead of being added to it.
class UiAdjustCanvasScalerWidthHeightMatch final : public UiAdjustFloat {
 public:
  ENGINE_BASES(UiAdjustCanvasScalerWidthHeightMatch, UiAdjustFloat);

 protected:
  void CacheUiComponent() override { cachedCanvasScaler_ = GetComponent<engine::CanvasScaler>(); }
  float GetCurrentUiValue() const override { return cachedCanvasScaler_->GetMatchWidthOrHeight(); }
  void SetUiValue(const float& value) override {
    cachedCanvasScaler_->SetMatchWidthOrHeight(value);
  }
  void ApplyAdjustDelta(const float& delta) override { SetUiValue(delta); }

 private:
  engine::Ref<engine::CanvasScaler> cachedCanvasScaler_;
};

}  // namespace Brumbold::Ui::UiAdjust
