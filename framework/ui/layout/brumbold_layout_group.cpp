/*
 * Measures and places children along a direction that is worked out from the mode and, for the
 * Unrotated modes, the screen's orientation. The four layout functions pass the axis they handle
 * and the stacking axis to the base class. The scaled variant first sets spacing and padding from
 * their unscaled values, then continues with the same steps.
 */
#include "framework/ui/layout/brumbold_layout_group.h"

#include <cmath>

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/screen_shape.h"

namespace Brumbold::Ui {

using engine::LayoutAxis;

void BrumboldLayoutGroup::Describe(engine::TypeBuilder<BrumboldLayoutGroup>& type) {
  type.Base<HorizontalOrVerticalLayoutGroup>();
  AddMember(type, "mode", &BrumboldLayoutGroup::mode_);
  AddMember(type, "priority", &BrumboldLayoutGroup::priority_);
}
ENGINE_REGISTER_TYPE(BrumboldLayoutGroup);

bool BrumboldLayoutGroup::IsVertical() const {
  switch (mode_) {
    case Mode::Vertical:
      return true;
    case Mode::Horizontal:
      return false;
    case Mode::VerticalUnrotated:
      return !IsScreenLandscape();
    case Mode::HorizontalUnrotated:
      return IsScreenLandscape();
  }
  // Reached only if mode_ holds a number that is not in the enumeration, since each named mode
  // returns above.
  throw engine::NotImplementedError("There is no such mode of a layout group.");
}

// Asks again on each call, so each layout step uses the orientation of that moment.
LayoutAxis BrumboldLayoutGroup::GetStacking() const {
  return IsVertical() ? LayoutAxis::Vertical : LayoutAxis::Horizontal;
}

void BrumboldLayoutGroup::CalculateLayoutInputHorizontal() {
  LayoutGroup::CalculateLayoutInputHorizontal();
  // The first axis is the one being measured, the second the one along which the children are
  // stacked. If they differ, this measures across the stack.
  CalculateAlongAxis(LayoutAxis::Horizontal, GetStacking());
}

void BrumboldLayoutGroup::CalculateLayoutInputVertical() {
  CalculateAlongAxis(LayoutAxis::Vertical, GetStacking());
}

void BrumboldLayoutGroup::SetLayoutHorizontal() {
  PlaceChildrenAlongAxis(LayoutAxis::Horizontal, GetStacking());
}

void BrumboldLayoutGroup::SetLayoutVertical() {
  PlaceChildrenAlongAxis(LayoutAxis::Vertical, GetStacking());
}

void ScaledBrumboldLayoutGroup::Describe(engine::TypeBuilder<ScaledBrumboldLayoutGroup>& type) {
  type.Base<BrumboldLayoutGroup>();
  AddMember(type, "unscaledSpacing", &ScaledBrumboldLayoutGroup::unscaledSpacing_);
  AddMember(type, "unscaledPadding", &ScaledBrumboldLayoutGroup::unscaledPadding_);
  AddMember(type, "scaleMode", &ScaledBrumboldLayoutGroup::scaleMode_);
  AddMember(type, "referenceTransform", &ScaledBrumboldLayoutGroup::referenceTransform_);
  AddMember(type, "targetSize", &ScaledBrumboldLayoutGroup::targetSize_);
}
ENGINE_REGISTER_TYPE(ScaledBrumboldLayoutGroup);

void ScaledBrumboldLayoutGroup::CalculateLayoutInputHorizontal() {
  // Read once, so that spacing and all four paddings use the same scale.
  const float scale = GetScale();
  const auto scalePadding = [scale](int padding) {
    // Padding is in whole numbers. In the default rounding mode, halves go to the even neighbour:
    // 5 * 0.5 = 2.5 becomes 2, and 5 * 1.5 = 7.5 becomes 8.
    return static_cast<int>(std::nearbyint(static_cast<float>(padding) * scale));
  };
  // The layout is being rebuilt now, so these changes must not request another rebuild.
  SetSpacingWithinRebuild(unscaledSpacing_ * scale);
  SetPaddingWithinRebuild({scalePadding(unscaledPadding_.left),
                           scalePadding(unscaledPadding_.right), scalePadding(unscaledPadding_.top),
                           scalePadding(unscaledPadding_.bottom)});
  // Must come after the new spacing and padding are set, so that the measurement can use them.
  BrumboldLayoutGroup::CalculateLayoutInputHorizontal();
}

}  // namespace Brumbold::Ui
