#pragma once

#include "engine/ui/layout/layout_group.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold {

// Arranges its active children like the spokes of a wheel. Each child reaches from the centre to
// the edge.
class RadialLayoutGroup final : public engine::LayoutGroup {
 public:
  static void Describe(engine::TypeBuilder<RadialLayoutGroup>& type);

  // The arc over which the children are spread, in degrees. In a full circle, the gap between the
  // last and the first child is the same as all others.
  float GetAngle() const { return angle_; }
  void SetAngle(float angle) { Change(angle_, angle); }
  // The angle of the first child, clockwise from the top.
  float GetAngleOffset() const { return angleOffset_; }
  void SetAngleOffset(float offset) { Change(angleOffset_, offset); }
  // The width of a child divided by half the group's width.
  float GetSegmentRatio() const { return segmentRatio_; }
  void SetSegmentRatio(float ratio) { Change(segmentRatio_, ratio); }

  void OnEnabled() override;
  void CalculateLayoutInputHorizontal() override { Arrange(); }
  void CalculateLayoutInputVertical() override { Arrange(); }
  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override {}

 private:
  void Arrange();
  int GetSegmentCount() const;

  float angle_ = 360;
  float angleOffset_ = 0;
  float segmentRatio_ = 1;
};

}  // namespace Brumbold
