#pragma once

#include "engine/ui/layout_group.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold {

// Arranges its active children like the spokes of a wheel: each from the group's centre to the top
// edge, then turned.
class RadialLayoutGroup final : public engine::LayoutGroup {
 public:
  static void Describe(engine::TypeBuilder<RadialLayoutGroup>& type);

  // The arc over which the children are spread, in degrees. A full circle has one gap more.
  float angle = 360;
  // The first child's place, clockwise from the top.
  float angleOffset = 0;
  // The width of a spoke by half the group's width.
  float segmentRatio = 1;

  void OnEnabled() override { Arrange(); }
  void CalculateHorizontalInput() override { Arrange(); }
  void CalculateVerticalInput() override { Arrange(); }

 private:
  void Arrange();
  int GetSegmentCount() const;
};

}  // namespace Brumbold
