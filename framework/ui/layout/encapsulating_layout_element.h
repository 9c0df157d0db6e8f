#pragma once

#include <vector>

#include "engine/ui/layout/layout_element.h"

namespace Brumbold::Ui {

// Is as large as the largest of its children, within limits, and can take its time to follow them.
// Its children may place themselves: no group is needed.
class EncapsulatingLayoutElement final : public engine::LayoutElement {
 public:
  static void Describe(engine::TypeBuilder<EncapsulatingLayoutElement>& type);

  // -1 for no limit.
  void SetMaximumSize(float width, float height);
  void SetSmoothResizeDuration(float seconds) { smoothResizeDuration_ = seconds; }
  bool SmoothResize() const { return smoothResizeDuration_ > 0; }

  // Measures the children at once; after a layout of their own where that is asked for.
  void ForceRefresh(bool forceRebuild);

  float GetMinimumWidth() const override;
  float GetMinimumHeight() const override;
  float GetPreferredWidth() const override;
  float GetPreferredHeight() const override;

  void OnEnabled() override;
  void OnChildrenChanged() override;
  void OnLateFrame() override;

 private:
  struct Sizes {
    float preferredWidth = 0;
    float preferredHeight = 0;
    float minimumWidth = 0;
    float minimumHeight = 0;

    bool operator==(const Sizes&) const = default;
  };
  // A size on its way.
  struct Eased {
    float target = 0;
    float current = 0;
  };

  bool HasReasonToRefresh() const;
  void Refresh();
  Sizes MeasureChildren() const;
  // Each question brings the answer a little nearer to the value.
  float Ease(float value, Eased& eased) const;

  float maximumWidth_ = -1;
  float maximumHeight_ = -1;
  float smoothResizeDuration_ = 0;

  // The children that were counted last, and what speaks for each.
  std::vector<engine::Ref<engine::SceneObject>> children_;
  std::vector<engine::Ref<engine::ILayoutElement>> elements_;
  Sizes largest_;
  bool dirty_ = true;
  bool forceRebuild_ = true;

  mutable Eased preferredWidth_;
  mutable Eased preferredHeight_;
  mutable Eased minimumWidth_;
  mutable Eased minimumHeight_;
  mutable bool smooth_ = false;
  // Seconds into the present easing.
  mutable float smoothTimer_ = 0;
};

}  // namespace Brumbold::Ui
