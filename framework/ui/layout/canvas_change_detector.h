#pragma once

#include <glm/vec3.hpp>

#include "engine/ui/canvas.h"

namespace Brumbold::Ui {

// Detects when an element's canvas has changed its size or scale. Positions in screen pixels that
// were stored earlier are then outdated.
class CanvasChangeDetector {
 public:
  // Call this from the component's own OnCanvasHierarchyChanged.
  void OnCanvasHierarchyChanged() { mayHaveChanged_ = true; }

  // Returns whether the canvas's size or scale has changed since the last call. The first call
  // returns true.
  bool AcquireCanvasChanged(const engine::Component& element) {
    if (!mayHaveChanged_) {
      return false;
    }
    mayHaveChanged_ = false;
    const engine::Ref<engine::Canvas> canvas =
        element.GetSceneObject()->GetComponentInParent<engine::Canvas>();
    if (!canvas) {
      return false;
    }
    const engine::Ref<engine::Canvas> root = canvas->GetRootCanvas();
    const glm::vec3 before = pixels_;
    pixels_ = {root->GetPixelRectangle().Size(), root->GetScaleFactor()};
    return pixels_ != before;
  }

 private:
  bool mayHaveChanged_ = true;
  // The canvas's width and height in pixels, and its scale factor.
  glm::vec3 pixels_{0};
};

}  // namespace Brumbold::Ui
