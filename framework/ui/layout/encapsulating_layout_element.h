#pragma once

#include <vector>

#include "engine/ui/layout/layout_element.h"

namespace Brumbold::Ui {

// A layout element that is as large as the largest of its children, up to a maximum size. It can
// resize smoothly. The object needs no layout group, so the children can be placed freely.
class EncapsulatingLayoutElement final : public engine::LayoutElement {
 public:
  static void Describe(engine::TypeBuilder<EncapsulatingLayoutElement>& type);

  // -1 for no limit.
  void SetMaximumSize(float width, float height);
  void SetSmoothResizeDuration(float seconds) { smoothResizeDuration_ = seconds; }
  bool SmoothResize() const { return smoothResizeDuration_ > 0; }

  // Measures the children immediately. If forceRebuild is true, rebuilds the layout first.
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
  // A size that moves smoothly to its target.
  struct Eased {
    float target = 0;
    float current = 0;
  };

  bool NeedsRefresh() const;
  void Refresh();
  Sizes MeasureChildren() const;
  // Moves eased.current one step towards `value`, and returns the new eased.current. This function
  // is const because the getters that call it are.
  float ResizeSmoothly(float value, Eased& eased) const;

  float maximumWidth_ = -1;
  float maximumHeight_ = -1;
  float smoothResizeDuration_ = 0;

  // The active children at the last refresh, and the layout elements that determine their sizes.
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
  // Seconds since the current smooth resize began.
  mutable float smoothTimer_ = 0;
};

}  // namespace Brumbold::Ui
