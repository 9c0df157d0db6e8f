#pragma once

#include <functional>

#include "engine/base/event.h"
#include "framework/ui/layout/scaled_layout_element.h"

namespace Brumbold::Ui {

// Folds out to its full size and back to nothing. It starts folded, and says so once in its first
// frame.
class ResizableLayoutElement final : public ScaledLayoutElement {
 public:
  static void Describe(engine::TypeBuilder<ResizableLayoutElement>& type);

  // Begins from nothing unless the element is at its full size.
  void Expand();
  // Goes on from the present size.
  void Contract();
  // Whether it is at its full size or on the way there.
  bool Expanded() const { return targetExpansion_ == 1; }

  // Whether the size is moving.
  bool GetActive() const { return active_; }
  void SetActive(bool active) { active_ = active; }

  // Where the seconds of each frame come from; nothing for the game's own time.
  void SetDeltaTimeFunction(std::function<float()> function);

  // With the expansion that was reached: 0 or 1.
  engine::Event<float>& ElementHasResized() { return elementHasResized_; }
  // With the present expansion, on each step before that.
  engine::Event<float>& ElementIsResizing() { return elementIsResizing_; }

  float GetMinimumWidth() const override { return Fold(ScaledLayoutElement::GetMinimumWidth()); }
  float GetMinimumHeight() const override { return Fold(ScaledLayoutElement::GetMinimumHeight()); }
  float GetPreferredWidth() const override {
    return Fold(ScaledLayoutElement::GetPreferredWidth());
  }
  float GetPreferredHeight() const override {
    return Fold(ScaledLayoutElement::GetPreferredHeight());
  }
  float GetFlexibleWidth() const override { return Fold(LayoutElement::GetFlexibleWidth()); }
  float GetFlexibleHeight() const override { return Fold(LayoutElement::GetFlexibleHeight()); }

  void OnFrame() override;

 private:
  // A size that says nothing keeps saying so.
  float Fold(float size) const { return size >= 0 ? size * expansion_ : -1; }
  void Step();

  std::function<float()> deltaTimeFunction_;
  engine::EventSource<float> elementHasResized_;
  engine::EventSource<float> elementIsResizing_;
  float expansion_ = 0;
  float targetExpansion_ = 0;
  // Of the expansion, by second.
  float moveSpeed_ = 3;
  bool active_ = true;
};

}  // namespace Brumbold::Ui
