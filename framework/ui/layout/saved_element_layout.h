#pragma once

#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// Remembers an element's position and size relative to its parent. Code that moves the element to
// certain screen pixels can thus restore it later, even if the window has been resized since.
class SavedElementLayout {
 public:
  SavedElementLayout() = default;
  explicit SavedElementLayout(const engine::RectTransform& element)
      : anchorMin_(element.GetAnchorMin()),
        anchorMax_(element.GetAnchorMax()),
        pivot_(element.GetPivot()),
        anchoredPosition_(element.GetAnchoredPosition()),
        sizeDelta_(element.GetSizeDelta()) {}

  void ApplyTo(engine::RectTransform& element) const {
    element.SetAnchorMin(anchorMin_);
    element.SetAnchorMax(anchorMax_);
    element.SetPivot(pivot_);
    element.SetAnchoredPosition(anchoredPosition_);
    element.SetSizeDelta(sizeDelta_);
  }

 private:
  glm::vec2 anchorMin_{0.5f};
  glm::vec2 anchorMax_{0.5f};
  glm::vec2 pivot_{0.5f};
  glm::vec2 anchoredPosition_{0};
  glm::vec2 sizeDelta_{0};
};

}  // namespace Brumbold::Ui
