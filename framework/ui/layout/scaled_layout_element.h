#pragma once

#include "engine/ui/layout/layout_element.h"
#include "framework/ui/widgets/reference_scale.h"

namespace Brumbold::Ui {

// Its sizes grow with another element. The flexible ones, being shares, do not.
class ScaledLayoutElement : public engine::LayoutElement {
 public:
  using Mode = ReferenceMode;

  static void Describe(engine::TypeBuilder<ScaledLayoutElement>& type);

  // The sizes are as authored where the reference measures the target size.
  void SetReference(const engine::Ref<engine::RectTransform>& reference, Mode mode,
                    float targetSize);

  float GetScale() const { return GetReferenceScale(referenceTransform_, mode_, targetSize_); }

  float GetMinimumWidth() const override { return LayoutElement::GetMinimumWidth() * GetScale(); }
  float GetMinimumHeight() const override { return LayoutElement::GetMinimumHeight() * GetScale(); }
  float GetPreferredWidth() const override {
    return LayoutElement::GetPreferredWidth() * GetScale();
  }
  float GetPreferredHeight() const override {
    return LayoutElement::GetPreferredHeight() * GetScale();
  }

  void OnFrame() override { Change(shownScale_, GetScale()); }

 private:
  engine::Ref<engine::RectTransform> referenceTransform_;
  Mode mode_ = Mode::Unscaled;
  float targetSize_ = 0;
  // The layout is made anew for another one.
  float shownScale_ = 1;
};

}  // namespace Brumbold::Ui
