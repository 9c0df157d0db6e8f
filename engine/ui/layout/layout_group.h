#pragma once

#include <array>
#include <vector>

#include "engine/fonts/text_anchor.h"
#include "engine/ui/layout/layout_component.h"
#include "engine/ui/layout/layout_sizes.h"
#include "engine/ui/layout_element_interface.h"

namespace engine {

struct Padding {
  static void Describe(TypeBuilder<Padding>& type);

  int left = 0;
  int right = 0;
  int top = 0;
  int bottom = 0;

  // The padding on both sides together.
  float GetSum(LayoutAxis axis) const {
    return static_cast<float>(axis == LayoutAxis::Horizontal ? left + right : top + bottom);
  }
  // The padding before the first child: on the left or at the top.
  float GetStart(LayoutAxis axis) const {
    return static_cast<float>(axis == LayoutAxis::Horizontal ? left : top);
  }

  bool operator==(const Padding&) const = default;
};

// The base of the layout groups. Places the children of its object, and tells the layout group
// above how much room they need.
//
// Derived classes calculate the needed room in CalculateLayoutInputHorizontal and
// CalculateLayoutInputVertical, and place the children in SetLayoutHorizontal and
// SetLayoutVertical.
class LayoutGroup : public LayoutComponent, public ILayoutElement, public ILayoutController {
 public:
  static void Describe(TypeBuilder<LayoutGroup>& type);

  const Padding& GetPadding() const { return padding_; }
  void SetPadding(const Padding& padding) { Change(padding_, padding); }
  // Where the children are placed if they don't fill the group.
  TextAnchor GetChildAlignment() const { return childAlignment_; }
  void SetChildAlignment(TextAnchor alignment) { Change(childAlignment_, alignment); }

  // Collects the children that are part of the layout. An override must call this first.
  void CalculateLayoutInputHorizontal() override;
  float GetMinimumWidth() const override { return needed_[0].minimum; }
  float GetPreferredWidth() const override { return needed_[0].preferred; }
  float GetFlexibleWidth() const override { return needed_[0].flexible; }
  float GetMinimumHeight() const override { return needed_[1].minimum; }
  float GetPreferredHeight() const override { return needed_[1].preferred; }
  float GetFlexibleHeight() const override { return needed_[1].flexible; }

  void OnRectTransformChanged() override;
  void OnChildrenChanged() override;

 protected:
  const std::vector<Ref<RectTransform>>& GetLayoutChildren() const { return children_; }

  // The room that the group needs, including its padding.
  const LayoutSizes& GetNeededSizes(LayoutAxis axis) const {
    return needed_[static_cast<std::size_t>(axis)];
  }
  void SetNeededSizes(LayoutAxis axis, const LayoutSizes& sizes) {
    needed_[static_cast<std::size_t>(axis)] = sizes;
  }

  // Changes the padding without marking the layout dirty. For derived classes that calculate it
  // during a layout rebuild.
  void SetPaddingWithinRebuild(const Padding& padding) { padding_ = padding; }

  float GetSize(LayoutAxis axis) const;
  // 0 for left or top, 0.5 for the middle, 1 for right or bottom.
  float GetAlignment(LayoutAxis axis) const;
  // Returns the position at which content of this size starts.
  float GetStartOffset(LayoutAxis axis, float contentSize) const;
  // `position` is measured from the left or the top of the group. `scale` is the child's own scale
  // if the layout takes it into account, otherwise 1.
  static void PlaceChild(RectTransform& child, LayoutAxis axis, float position, float size,
                         float scale = 1);

 private:
  Padding padding_;
  TextAnchor childAlignment_ = TextAnchor::UpperLeft;
  // The children at the last rebuild.
  std::vector<Ref<RectTransform>> children_;
  std::array<LayoutSizes, 2> needed_;
};

}  // namespace engine
