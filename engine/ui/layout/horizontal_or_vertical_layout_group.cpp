/*
 * Works out how much room a row or column of children needs, then places the children in it, one
 * axis at a time. The two concrete groups at the end differ only in the stacking axis they pass to
 * the shared methods. Where it equals the handled axis, the children follow one another; otherwise
 * each is sized and aligned by itself. The calculation must run before the placing, because
 * PlaceAlongStack reads the stored sums, and both go through the children that the horizontal
 * calculation collected.
 */
#include "engine/ui/layout/horizontal_or_vertical_layout_group.h"

#include <algorithm>

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"

namespace engine {

void AxisFlags::Describe(TypeBuilder<AxisFlags>& type) {
  ENGINE_MEMBERS(AxisFlags, width, height);
}

void HorizontalOrVerticalLayoutGroup::Describe(TypeBuilder<HorizontalOrVerticalLayoutGroup>& type) {
  type.Base<LayoutGroup>();
  AddMember(type, "spacing", &HorizontalOrVerticalLayoutGroup::spacing_);
  AddMember(type, "controlChildSize", &HorizontalOrVerticalLayoutGroup::controlChildSize_);
  AddMember(type, "expandChildren", &HorizontalOrVerticalLayoutGroup::expandChildren_);
  AddMember(type, "useChildScale", &HorizontalOrVerticalLayoutGroup::useChildScale_);
}

// Stacked children add up, while across the stack the largest child alone decides. Three stacked
// children that each prefer 50, with spacing 10 and a padding sum of 20, give 3 * 60 + 20 - 10 =
// 190.
void HorizontalOrVerticalLayoutGroup::CalculateAlongAxis(LayoutAxis axis, LayoutAxis stacking) {
  const float padding = GetPadding().GetSum(axis);
  LayoutSizes needed;
  for (const Ref<RectTransform>& child : GetLayoutChildren()) {
    const LayoutSizes sizes = GetChildSizes(*child, axis);
    const float scale = GetChildScale(*child, axis);
    if (axis == stacking) {
      needed.minimum += sizes.minimum * scale + spacing_;
      needed.preferred += sizes.preferred * scale + spacing_;
      needed.flexible += sizes.flexible * scale;
    } else {
      needed.minimum = std::max(needed.minimum, sizes.minimum * scale);
      needed.preferred = std::max(needed.preferred, sizes.preferred * scale);
      needed.flexible = std::max(needed.flexible, sizes.flexible * scale);
    }
  }
  // The loop has also added spacing after the last child.
  const float lastSpacing = axis == stacking && !GetLayoutChildren().empty() ? spacing_ : 0;
  // Without children both sums are still 0 here, so an empty group needs exactly its padding.
  needed.minimum += padding - lastSpacing;
  needed.preferred = std::max(needed.minimum, needed.preferred + padding - lastSpacing);
  SetNeededSizes(axis, needed);
}

void HorizontalOrVerticalLayoutGroup::PlaceChildrenAlongAxis(LayoutAxis axis, LayoutAxis stacking) {
  if (axis == stacking) {
    PlaceAlongStack(axis);
  } else {
    PlaceAcrossStack(axis);
  }
}

void HorizontalOrVerticalLayoutGroup::PlaceAlongStack(LayoutAxis axis) {
  const float size = GetSize(axis);
  const LayoutSizes& needed = GetNeededSizes(axis);
  float position = GetPadding().GetStart(axis);
  float sizePerFlexibleUnit = 0;
  const float surplus = size - needed.preferred;
  if (surplus > 0) {
    if (needed.flexible > 0) {
      // The flexible sum counts each child times its scale, and so does the advance of `position`
      // below, so the children's growth adds up to the surplus. With a surplus of 90 and 3 units,
      // a unit is worth 30, and a child with 2 units grows by 60.
      sizePerFlexibleUnit = surplus / needed.flexible;
    } else {
      // Nothing can grow, so the stack is aligned as one block. GetStartOffset takes off the
      // padding itself, so it must not be part of the content size. For size 300, padding 10 + 10,
      // preferred 200 and centre alignment, the start is 10 + (300 - 180 - 20) * 0.5 = 60.
      position = GetStartOffset(axis, needed.preferred - GetPadding().GetSum(axis));
    }
  }
  // If there is less room than preferred, all children shrink towards their minimum by the same
  // fraction.
  const float preferredFraction = InverseLerp(needed.minimum, needed.preferred, size);
  // For a group of size 150 with minimum 100 and preferred 200 the fraction is 0.5, so a child
  // between 20 and 60 gets 40.
  for (const Ref<RectTransform>& child : GetLayoutChildren()) {
    const LayoutSizes sizes = GetChildSizes(*child, axis);
    const float cellSize = Lerp(sizes.minimum, sizes.preferred, preferredFraction) +
                           sizes.flexible * sizePerFlexibleUnit;
    PlaceInCell(*child, axis, position, cellSize);
    // The cell size is the size before scaling, but the next child must start after the room that
    // the scaled child covers.
    position += cellSize * GetChildScale(*child, axis) + spacing_;
  }
}

void HorizontalOrVerticalLayoutGroup::PlaceAcrossStack(LayoutAxis axis) {
  const float size = GetSize(axis);
  const float room = size - GetPadding().GetSum(axis);
  for (const Ref<RectTransform>& child : GetLayoutChildren()) {
    const LayoutSizes sizes = GetChildSizes(*child, axis);
    // A flexible child fills the group's whole room. Others don't become larger than they prefer.
    const float maxSize = sizes.flexible > 0 ? size : sizes.preferred;
    // The minimum wins over the room, so a large child may stick out of the group. With room 90, a
    // child that prefers 60 gets 60, a flexible one gets 90, and one with minimum 120 gets 120.
    const float cellSize = std::max(sizes.minimum, std::min(room, maxSize));
    const float scale = GetChildScale(*child, axis);
    PlaceInCell(*child, axis, GetStartOffset(axis, cellSize * scale), cellSize);
  }
}

// Calculating and placing both use these sizes, so the room asked for matches the room handed out.
// For a child that keeps its own size, minimum and preferred are equal, so interpolating between
// them can't shrink it.
LayoutSizes HorizontalOrVerticalLayoutGroup::GetChildSizes(const RectTransform& child,
                                                           LayoutAxis axis) const {
  LayoutSizes sizes;
  if (controlChildSize_.Has(axis)) {
    sizes = GetLayoutSizes(*child.GetSceneObject(), axis);
  } else {
    const float ownSize = child.GetSizeDelta()[static_cast<int>(axis)];
    sizes.minimum = ownSize;
    sizes.preferred = ownSize;
  }
  if (expandChildren_.Has(axis)) {
    // Raises small values only: a child with a flexible size of 3 still gets three times the share
    // of one that had 0.
    sizes.flexible = std::max(sizes.flexible, 1.0f);
  }
  return sizes;
}

float HorizontalOrVerticalLayoutGroup::GetChildScale(const RectTransform& child,
                                                     LayoutAxis axis) const {
  return useChildScale_.Has(axis) ? child.GetLocalScale()[static_cast<int>(axis)] : 1;
}

void HorizontalOrVerticalLayoutGroup::PlaceInCell(RectTransform& child, LayoutAxis axis,
                                                  float position, float cellSize) const {
  const float scale = GetChildScale(child, axis);
  if (controlChildSize_.Has(axis)) {
    PlaceChild(child, axis, position, cellSize, scale);
  } else {
    // The child keeps its own size, and is aligned within the cell.
    const float ownSize = child.GetSizeDelta()[static_cast<int>(axis)];
    // An own size of 40 in a cell of 100 with alignment 0.5 moves the child 30 further than the
    // cell's start.
    PlaceChild(child, axis, position + (cellSize - ownSize) * GetAlignment(axis), ownSize, scale);
  }
}

void HorizontalLayoutGroup::Describe(TypeBuilder<HorizontalLayoutGroup>& type) {
  type.Base<HorizontalOrVerticalLayoutGroup>();
}
ENGINE_REGISTER_TYPE(HorizontalLayoutGroup);

void HorizontalLayoutGroup::CalculateLayoutInputHorizontal() {
  // Must come first: it refills the list of children that the calculation and all later steps go
  // through.
  LayoutGroup::CalculateLayoutInputHorizontal();
  CalculateAlongAxis(LayoutAxis::Horizontal, LayoutAxis::Horizontal);
}

void HorizontalLayoutGroup::CalculateLayoutInputVertical() {
  // Uses the children collected by the horizontal step, so that step has to run earlier in the
  // same rebuild.
  CalculateAlongAxis(LayoutAxis::Vertical, LayoutAxis::Horizontal);
}

void HorizontalLayoutGroup::SetLayoutHorizontal() {
  PlaceChildrenAlongAxis(LayoutAxis::Horizontal, LayoutAxis::Horizontal);
}

void HorizontalLayoutGroup::SetLayoutVertical() {
  PlaceChildrenAlongAxis(LayoutAxis::Vertical, LayoutAxis::Horizontal);
}

void VerticalLayoutGroup::Describe(TypeBuilder<VerticalLayoutGroup>& type) {
  type.Base<HorizontalOrVerticalLayoutGroup>();
}
ENGINE_REGISTER_TYPE(VerticalLayoutGroup);

void VerticalLayoutGroup::CalculateLayoutInputHorizontal() {
  LayoutGroup::CalculateLayoutInputHorizontal();
  CalculateAlongAxis(LayoutAxis::Horizontal, LayoutAxis::Vertical);
}

void VerticalLayoutGroup::CalculateLayoutInputVertical() {
  CalculateAlongAxis(LayoutAxis::Vertical, LayoutAxis::Vertical);
}

void VerticalLayoutGroup::SetLayoutHorizontal() {
  PlaceChildrenAlongAxis(LayoutAxis::Horizontal, LayoutAxis::Vertical);
}

void VerticalLayoutGroup::SetLayoutVertical() {
  PlaceChildrenAlongAxis(LayoutAxis::Vertical, LayoutAxis::Vertical);
}

}  // namespace engine
