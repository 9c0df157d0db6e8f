#pragma once

#include <functional>

#include "engine/base/event.h"
#include "framework/ui/layout/scaled_layout_element.h"

namespace Brumbold::Ui {

// A layout element that can expand to its full size and contract to nothing. It starts contracted,
// and raises ElementHasResized once in its first frame.
class ResizableLayoutElement final : public ScaledLayoutElement {
 public:
  static void Describe(engine::TypeBuilder<ResizableLayoutElement>& type);

  // Grows the element from size 0 to its full size, even if it is partly expanded already. Does
  // nothing if the element has its full size.
  void Expand();
  // Shrinks the element from its current size to 0.
  void Contract();
  // Whether the element is at its full size or expanding to it.
  bool Expanded() const { return targetExpansion_ == 1; }

  // Whether the size is changing.
  bool GetActive() const { return active_; }
  void SetActive(bool active) { active_ = active; }

  // `function` must return the seconds since the last frame. If it is empty, the game's own frame
  // time is used.
  void SetDeltaTimeFunction(std::function<float()> function);

  // Raised when a resize has finished. The argument is 1 if the element is expanded, 0 if it is
  // contracted.
  engine::Event<float>& ElementHasResized() { return elementHasResized_; }
  // Raised in each frame of a resize except the last one. The argument is the current size, from 0
  // to 1.
  engine::Event<float>& ElementIsResizing() { return elementIsResizing_; }

  float GetMinimumWidth() const override {
    return ScaleByExpansion(ScaledLayoutElement::GetMinimumWidth());
  }
  float GetMinimumHeight() const override {
    return ScaleByExpansion(ScaledLayoutElement::GetMinimumHeight());
  }
  float GetPreferredWidth() const override {
    return ScaleByExpansion(ScaledLayoutElement::GetPreferredWidth());
  }
  float GetPreferredHeight() const override {
    return ScaleByExpansion(ScaledLayoutElement::GetPreferredHeight());
  }
  float GetFlexibleWidth() const override {
    return ScaleByExpansion(LayoutElement::GetFlexibleWidth());
  }
  float GetFlexibleHeight() const override {
    return ScaleByExpansion(LayoutElement::GetFlexibleHeight());
  }

  void OnFrame() override;

 private:
  // Doesn't scale negative sizes, because they mean that no size is set.
  float ScaleByExpansion(float size) const { return size >= 0 ? size * expansion_ : -1; }
  void Step();

  std::function<float()> deltaTimeFunction_;
  engine::EventSource<float> elementHasResized_;
  engine::EventSource<float> elementIsResizing_;
  float expansion_ = 0;
  float targetExpansion_ = 0;
  // How much the expansion changes per second.
  float moveSpeed_ = 3;
  bool active_ = true;
};

}  // namespace Brumbold::Ui
