#pragma once

#include "engine/ui/layout/layout_group.h"

namespace engine {

// Turns a setting on or off separately for the width and the height of the children.
struct AxisFlags {
  static void Describe(TypeBuilder<AxisFlags>& type);

  bool width = true;
  bool height = true;

  bool Has(LayoutAxis axis) const { return axis == LayoutAxis::Horizontal ? width : height; }
  bool operator==(const AxisFlags&) const = default;
};

// Places its children in a row or a column. Derived classes choose the direction with each call of
// the protected methods.
class HorizontalOrVerticalLayoutGroup : public LayoutGroup {
 public:
  static void Describe(TypeBuilder<HorizontalOrVerticalLayoutGroup>& type);

  float GetSpacing() const { return spacing_; }
  void SetSpacing(float spacing) { Change(spacing_, spacing); }
  // Whether the group resizes its children to the size that they ask for. Otherwise they keep their
  // present size.
  void SetControlsChildSize(const AxisFlags& flags) { Change(controlChildSize_, flags); }
  // Whether all children get a share of the room that is left over, even those with a flexible size
  // of 0.
  void SetExpandsChildren(const AxisFlags& flags) { Change(expandChildren_, flags); }
  // Whether scaling a child also changes how much room it takes.
  void SetUsesChildScale(const AxisFlags& flags) { Change(useChildScale_, flags); }

 protected:
  // `stacking` is Horizontal for a row of children, and Vertical for a column. Each call only
  // handles one `axis` of the children: x and width, or y and height.
  void CalculateAlongAxis(LayoutAxis axis, LayoutAxis stacking);
  void PlaceChildrenAlongAxis(LayoutAxis axis, LayoutAxis stacking);

  // Changes the spacing without marking the layout dirty. For derived classes that calculate it
  // during a layout rebuild.
  void SetSpacingWithinRebuild(float spacing) { spacing_ = spacing; }

 private:
  // Places the children along the row or column.
  void PlaceAlongStack(LayoutAxis axis);
  // Places the children across the row or column: each child has the whole width or height of the
  // group for itself.
  void PlaceAcrossStack(LayoutAxis axis);
  LayoutSizes GetChildSizes(const RectTransform& child, LayoutAxis axis) const;
  float GetChildScale(const RectTransform& child, LayoutAxis axis) const;
  void PlaceInCell(RectTransform& child, LayoutAxis axis, float position, float cellSize) const;

  float spacing_ = 0;
  AxisFlags controlChildSize_;
  AxisFlags expandChildren_;
  AxisFlags useChildScale_{false, false};
};

class HorizontalLayoutGroup : public HorizontalOrVerticalLayoutGroup {
 public:
  static void Describe(TypeBuilder<HorizontalLayoutGroup>& type);

  void CalculateLayoutInputHorizontal() override;
  void CalculateLayoutInputVertical() override;
  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;
};

class VerticalLayoutGroup : public HorizontalOrVerticalLayoutGroup {
 public:
  static void Describe(TypeBuilder<VerticalLayoutGroup>& type);

  void CalculateLayoutInputHorizontal() override;
  void CalculateLayoutInputVertical() override;
  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;
};

}  // namespace engine
