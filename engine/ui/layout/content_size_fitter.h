#pragma once

#include "engine/type/enumeration.h"
#include "engine/ui/layout/layout_component.h"
#include "engine/ui/layout_element_interface.h"

namespace engine {

enum class SizeFit { Unconstrained = 0, MinimumSize = 1, PreferredSize = 2 };
ENGINE_ENUMERATION(SizeFit, Unconstrained, MinimumSize, PreferredSize);

// Resizes its element to the minimum or preferred size that the object's other components ask for.
class ContentSizeFitter : public LayoutComponent, public ILayoutSelfController {
 public:
  static void Describe(TypeBuilder<ContentSizeFitter>& type);

  void SetVerticalFit(SizeFit fit) { Change(verticalFit_, fit); }

  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;

  void OnRectTransformChanged() override;

 private:
  void Fit(LayoutAxis axis, SizeFit fit) const;

  SizeFit horizontalFit_ = SizeFit::Unconstrained;
  SizeFit verticalFit_ = SizeFit::Unconstrained;
};

}  // namespace engine
