#pragma once

#include "engine/ui/layout/layout_component.h"
#include "engine/ui/layout_element_interface.h"

namespace engine {

// Sets the minimum, preferred and flexible size of its element. If a value is below 0, the object's
// other components decide.
//
// Derived classes may override the getters to return other sizes than the stored ones. The setters
// always change the stored ones.
class LayoutElement : public LayoutComponent, public ILayoutElement, public ILayoutIgnorer {
 public:
  static void Describe(TypeBuilder<LayoutElement>& type);

  float GetMinimumWidth() const override { return minimumWidth_; }
  void SetMinimumWidth(float width) { Change(minimumWidth_, width); }
  float GetMinimumHeight() const override { return minimumHeight_; }
  void SetMinimumHeight(float height) { Change(minimumHeight_, height); }
  float GetPreferredWidth() const override { return preferredWidth_; }
  void SetPreferredWidth(float width) { Change(preferredWidth_, width); }
  float GetPreferredHeight() const override { return preferredHeight_; }
  void SetPreferredHeight(float height) { Change(preferredHeight_, height); }
  float GetFlexibleWidth() const override { return flexibleWidth_; }
  void SetFlexibleWidth(float width) { Change(flexibleWidth_, width); }
  float GetFlexibleHeight() const override { return flexibleHeight_; }
  void SetFlexibleHeight(float height) { Change(flexibleHeight_, height); }

  int GetLayoutPriority() const override { return layoutPriority_; }
  void SetLayoutPriority(int priority) { Change(layoutPriority_, priority); }

  bool IgnoresLayout() const override { return ignoreLayout_; }
  void SetIgnoresLayout(bool ignores) { Change(ignoreLayout_, ignores); }

 private:
  float minimumWidth_ = -1;
  float minimumHeight_ = -1;
  float preferredWidth_ = -1;
  float preferredHeight_ = -1;
  float flexibleWidth_ = -1;
  float flexibleHeight_ = -1;
  // Higher than the priority of graphics and layout groups, so that the sizes in this component
  // replace theirs.
  int layoutPriority_ = 1;
  bool ignoreLayout_ = false;
};

}  // namespace engine
