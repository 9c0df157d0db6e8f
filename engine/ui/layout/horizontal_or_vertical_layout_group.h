#pragma once

#include "engine/ui/layout/layout_group.h"

namespace engine {

// Which of a child's measures something applies to.
struct AxisFlags {
  static void Describe(TypeBuilder<AxisFlags>& type);

  bool width = true;
  bool height = true;

  bool Has(LayoutAxis axis) const { return axis == LayoutAxis::Horizontal ? width : height; }
  bool operator==(const AxisFlags&) const = default;
};

// Puts its children side by side or one below the other. The direction is an argument of each step,
// so that a derived class can turn the group while it is in use.
class HorizontalOrVerticalLayoutGroup : public LayoutGroup {
 public:
  static void Describe(TypeBuilder<HorizontalOrVerticalLayoutGroup>& type);

  float GetSpacing() const { return spacing_; }
  void SetSpacing(float spacing) { Change(spacing_, spacing); }
  // Children get the size that they ask for; otherwise they keep their own.
  void SetControlsChildSize(const AxisFlags& flags) { Change(controlChildSize_, flags); }
  // Children share the room that is left over, even those that don't ask for any.
  void SetExpandsChildren(const AxisFlags& flags) { Change(expandChildren_, flags); }
  // Children take as much room as their scale shows them.
  void SetUsesChildScale(const AxisFlags& flags) { Change(useChildScale_, flags); }

 protected:
  // `stacking` is the direction in which the children follow one another.
  void CalculateAlongAxis(LayoutAxis axis, LayoutAxis stacking);
  void PlaceChildrenAlongAxis(LayoutAxis axis, LayoutAxis stacking);

  // As SetPaddingWithinRebuild.
  void SetSpacingWithinRebuild(float spacing) { spacing_ = spacing; }

 private:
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
