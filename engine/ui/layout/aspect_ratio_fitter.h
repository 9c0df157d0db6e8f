#pragma once

#include "engine/type/enumeration.h"
#include "engine/ui/layout/layout_component.h"
#include "engine/ui/layout_element_interface.h"

namespace engine {

enum class AspectMode {
  None = 0,
  WidthControlsHeight = 1,
  HeightControlsWidth = 2,
  FitInParent = 3,
  EnvelopeParent = 4
};
ENGINE_ENUMERATION(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent,
                   EnvelopeParent);

// Keeps the aspect ratio of its element fixed. It reacts at once to any change of size, not only at
// the next layout rebuild.
class AspectRatioFitter : public LayoutComponent, public ILayoutSelfController {
 public:
  static void Describe(TypeBuilder<AspectRatioFitter>& type);

  AspectMode GetAspectMode() const { return aspectMode_; }
  void SetAspectMode(AspectMode mode);
  // Width divided by height, clamped to 0.001..1000.
  float GetAspectRatio() const { return aspectRatio_; }
  void SetAspectRatio(float ratio);

  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override {}

  void OnEnabled() override;
  void OnParentChanged() override;
  void OnRectTransformChanged() override;

 private:
  void Fit();

  AspectMode aspectMode_ = AspectMode::None;
  float aspectRatio_ = 1;
  bool isFitting_ = false;
};

}  // namespace engine
