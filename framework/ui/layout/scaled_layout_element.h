#pragma once

#include "engine/ui/layout/layout_element.h"
#include "framework/ui/widgets/reference_scale.h"

namespace Brumbold::Ui {

// A layout element whose sizes scale with another element. Flexible sizes don't scale, because they
// are only relative to those of other elements.
class ScaledLayoutElement : public engine::LayoutElement {
 public:
  using Mode = ReferenceMode;

  static void Describe(engine::TypeBuilder<ScaledLayoutElement>& type);

  // Sets the element whose width or height determines the scale. The scale is 1 if that width or
  // height is targetSize.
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

  void OnFrame() override { Change(appliedScale_, GetScale()); }

 private:
  engine::Ref<engine::RectTransform> referenceTransform_;
  Mode mode_ = Mode::Unscaled;
  float targetSize_ = 0;
  // The scale that the current layout uses. If the scale changes, the layout is rebuilt.
  float appliedScale_ = 1;
};

}  // namespace Brumbold::Ui
