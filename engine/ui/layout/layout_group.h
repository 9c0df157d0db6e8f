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

  // Both sides of the axis.
  float GetSum(LayoutAxis axis) const {
    return static_cast<float>(axis == LayoutAxis::Horizontal ? left + right : top + bottom);
  }
  // The side at which children begin: left or top.
  float GetStart(LayoutAxis axis) const {
    return static_cast<float>(axis == LayoutAxis::Horizontal ? left : top);
  }

  bool operator==(const Padding&) const = default;
};

// Places the elements directly below its object, and tells the group above what room they need.
//
// A derived class works that room out in the two input passes, the horizontal one after a call to
// this class, and places the children in the two layout passes. All positions along an axis count
// from the left or the top of the group.
class LayoutGroup : public LayoutComponent, public ILayoutElement, public ILayoutController {
 public:
  static void Describe(TypeBuilder<LayoutGroup>& type);

  const Padding& GetPadding() const { return padding_; }
  void SetPadding(const Padding& padding) { Change(padding_, padding); }
  // Where the children stand in room that they don't fill.
  TextAnchor GetChildAlignment() const { return childAlignment_; }
  void SetChildAlignment(TextAnchor alignment) { Change(childAlignment_, alignment); }

  // Collects the children that take part.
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

  // What the group needs, padding included.
  const LayoutSizes& GetNeeded(LayoutAxis axis) const {
    return needed_[static_cast<std::size_t>(axis)];
  }
  void SetNeeded(LayoutAxis axis, const LayoutSizes& sizes) {
    needed_[static_cast<std::size_t>(axis)] = sizes;
  }

  // For a derived class that works its measures out within a rebuild, which needs no other one.
  void SetPaddingWithinRebuild(const Padding& padding) { padding_ = padding; }

  float GetSize(LayoutAxis axis) const;
  // 0 for left or top, 0.5 for the middle, 1 for right or bottom.
  float GetAlignment(LayoutAxis axis) const;
  // Where content of this size begins.
  float GetStartOffset(LayoutAxis axis, float contentSize) const;
  // The scale is that with which the child's size counts here.
  static void PlaceChild(RectTransform& child, LayoutAxis axis, float position, float size,
                         float scale = 1);

 private:
  Padding padding_;
  TextAnchor childAlignment_ = TextAnchor::UpperLeft;
  // Those of the last rebuild.
  std::vector<Ref<RectTransform>> children_;
  std::array<LayoutSizes, 2> needed_;
};

}  // namespace engine
