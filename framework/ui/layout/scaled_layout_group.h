#pragma once

#include "engine/ui/layout/horizontal_or_vertical_layout_group.h"
#include "framework/ui/widgets/reference_scale.h"

namespace Brumbold::Ui {

// A horizontal or vertical layout group whose spacing scales with another element. The padding
// doesn't scale.
template <typename Group>
class ScaledLayoutGroup : public Group {
 public:
  using Mode = ReferenceMode;

  float GetScale() const { return GetReferenceScale(referenceTransform_, mode_, targetSize_); }

  void CalculateLayoutInputHorizontal() override {
    this->SetSpacingWithinRebuild(unscaledSpacing_ * GetScale());
    Group::CalculateLayoutInputHorizontal();
  }

  void OnFrame() override { this->Change(appliedScale_, GetScale()); }

 protected:
  template <typename Class>
  static void DescribeScale(engine::TypeBuilder<Class>& type) {
    type.template Base<Group>();
    Group::AddMember(type, "referenceTransform", &ScaledLayoutGroup::referenceTransform_);
    Group::AddMember(type, "mode", &ScaledLayoutGroup::mode_);
    Group::AddMember(type, "targetSize", &ScaledLayoutGroup::targetSize_);
    Group::AddMember(type, "unscaledSpacing", &ScaledLayoutGroup::unscaledSpacing_);
  }

 private:
  engine::Ref<engine::RectTransform> referenceTransform_;
  Mode mode_ = Mode::Unscaled;
  float targetSize_ = 0;
  float unscaledSpacing_ = 0;
  // The scale that the current layout uses. If the scale changes, the layout is rebuilt.
  float appliedScale_ = 1;
};

class ScaledHorizontalLayoutGroup final : public ScaledLayoutGroup<engine::HorizontalLayoutGroup> {
 public:
  static void Describe(engine::TypeBuilder<ScaledHorizontalLayoutGroup>& type);
};

class ScaledVerticalLayoutGroup final : public ScaledLayoutGroup<engine::VerticalLayoutGroup> {
 public:
  static void Describe(engine::TypeBuilder<ScaledVerticalLayoutGroup>& type);
};

}  // namespace Brumbold::Ui
