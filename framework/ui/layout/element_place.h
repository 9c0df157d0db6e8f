#pragma once

#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// Where an element is and how large, by its parent's rectangle: whoever ties the element to pixels
// of the screen can bring it back, also after the window has been resized.
class ElementPlace {
 public:
  ElementPlace() = default;
  explicit ElementPlace(const engine::RectTransform& element)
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
