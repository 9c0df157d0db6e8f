/*
 * Resizes an element so that its width divided by its height stays at a fixed ratio. Both setters
 * and the handlers for enabling, a new parent and a changed rectangle lead to Fit, which applies
 * the mode immediately. Fit's own changes can trigger the rectangle handler again, so `isFitting_`
 * guards it.
 */
#include "engine/ui/layout/aspect_ratio_fitter.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace engine {

void AspectRatioFitter::Describe(TypeBuilder<AspectRatioFitter>& type) {
  type.Base<LayoutComponent>();
  type.Base<ILayoutSelfController>();
  type.Property("aspectMode", &AspectRatioFitter::GetAspectMode, &AspectRatioFitter::SetAspectMode);
  type.Property("aspectRatio", &AspectRatioFitter::GetAspectRatio,
                &AspectRatioFitter::SetAspectRatio);
}
ENGINE_REGISTER_TYPE(AspectRatioFitter);

void AspectRatioFitter::SetAspectMode(AspectMode mode) {
  if (aspectMode_ != mode) {
    aspectMode_ = mode;
    Fit();
  }
}

void AspectRatioFitter::SetAspectRatio(float ratio) {
  // The lower limit keeps the ratio above zero, because Fit divides by it.
  const float clamped = std::clamp(ratio, 0.001f, 1000.0f);
  if (aspectRatio_ != clamped) {
    aspectRatio_ = clamped;
    Fit();
  }
}

void AspectRatioFitter::OnEnabled() {
  LayoutComponent::OnEnabled();
  Fit();
}

// A new parent can have a different size, on which FitInParent and EnvelopeParent depend.
void AspectRatioFitter::OnParentChanged() {
  LayoutComponent::OnParentChanged();
  Fit();
}

void AspectRatioFitter::OnRectTransformChanged() {
  Fit();
}

// Changes made while the component is inactive have no effect at first; OnEnabled catches up on
// them.
void AspectRatioFitter::Fit() {
  const Ref<RectTransform> element = GetRectTransform();
  // Avoid endless recursion: when the fitter resizes the element, OnRectTransformChanged calls this
  // method again.
  if (isFitting_ || !element || !IsActiveAndEnabled()) {
    return;
  }
  isFitting_ = true;
  switch (aspectMode_) {
    case AspectMode::None:
      break;
    case AspectMode::WidthControlsHeight:
      // With a width of 200 and a ratio of 2, the height becomes 100.
      element->SetSize(LayoutAxis::Vertical, element->GetRectangle().width / aspectRatio_);
      break;
    case AspectMode::HeightControlsWidth:
      element->SetSize(LayoutAxis::Horizontal, element->GetRectangle().height * aspectRatio_);
      break;
    case AspectMode::FitInParent:
    case AspectMode::EnvelopeParent: {
      const glm::vec2 parent = element->GetParentRectangle().Size();
      const glm::vec2 asWideAsParent(parent.x, parent.x / aspectRatio_);
      const glm::vec2 asHighAsParent(parent.y * aspectRatio_, parent.y);
      // One of these two sizes fits into the parent, and the other one covers it.
      const bool isParentWider = parent.x > asHighAsParent.x;
      // For a parent of 400 x 200 and a ratio of 1, the candidates are 400 x 400 and 200 x 200.
      // The parent is wider than 200, so 200 x 200 fits and 400 x 400 covers.
      const glm::vec2 fitting = isParentWider ? asHighAsParent : asWideAsParent;
      const glm::vec2 covering = isParentWider ? asWideAsParent : asHighAsParent;
      const glm::vec2 size = aspectMode_ == AspectMode::FitInParent ? fitting : covering;
      // Stretch the element to the parent's size, and then correct the difference.
      element->SetAnchorMin({0, 0});
      element->SetAnchorMax({1, 1});
      element->SetAnchoredPosition({0, 0});
      // With the anchors at the parent's corners, the size delta is the difference from the
      // parent's size: 200 x 200 in a parent of 400 x 200 needs (-200, 0).
      element->SetSizeDelta(size - parent);
      break;
    }
  }
  // Each case must get here. A return inside the switch would leave the flag set, and later calls
  // would do nothing.
  isFitting_ = false;
}

}  // namespace engine
