#pragma once

#include "engine/ui/layout/horizontal_or_vertical_layout_group.h"
#include "framework/ui/widgets/reference_scale.h"

namespace Brumbold::Ui {

// Stacks its children horizontally or vertically. The direction can depend on the screen's
// orientation.
class BrumboldLayoutGroup : public engine::HorizontalOrVerticalLayoutGroup {
 public:
  // VerticalUnrotated means vertical in portrait orientation and horizontal in landscape
  // orientation. HorizontalUnrotated means the opposite. When the player turns the device, the
  // direction therefore stays the same relative to the device.
  enum class Mode { Vertical = 0, Horizontal = 1, VerticalUnrotated = 2, HorizontalUnrotated = 3 };

  static void Describe(engine::TypeBuilder<BrumboldLayoutGroup>& type);

  void SetMode(Mode mode) { Change(mode_, mode); }
  bool IsVertical() const;

  int GetLayoutPriority() const override { return priority_; }
  void CalculateLayoutInputHorizontal() override;
  void CalculateLayoutInputVertical() override;
  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;

 private:
  engine::LayoutAxis GetStacking() const;

  Mode mode_ = Mode::Vertical;
  int priority_ = 0;
};
ENGINE_ENUMERATION(BrumboldLayoutGroup::Mode, Vertical, Horizontal, VerticalUnrotated,
                   HorizontalUnrotated);

// A BrumboldLayoutGroup whose spacing and padding scale with the size of another element.
class ScaledBrumboldLayoutGroup final : public BrumboldLayoutGroup {
 public:
  using ScaleMode = ReferenceMode;

  static void Describe(engine::TypeBuilder<ScaledBrumboldLayoutGroup>& type);

  float GetScale() const { return GetReferenceScale(referenceTransform_, scaleMode_, targetSize_); }

  void CalculateLayoutInputHorizontal() override;

  void OnFrame() override { Change(appliedScale_, GetScale()); }

 private:
  float unscaledSpacing_ = 0;
  engine::Padding unscaledPadding_;
  ScaleMode scaleMode_ = ScaleMode::Unscaled;
  engine::Ref<engine::RectTransform> referenceTransform_;
  float targetSize_ = 0;
  // The scale that the current layout uses. If the scale changes, the layout is rebuilt.
  float appliedScale_ = 1;
};

}  // namespace Brumbold::Ui
