#pragma once

#include <glm/vec3.hpp>

#include "engine/ui/canvas.h"

namespace Brumbold::Ui {

// Tells somebody who keeps pixels of the screen that an element has others now, as its canvas has
// another size or scale.
class CanvasPixels {
 public:
  // From the component's hook of the same name.
  void OnCanvasHierarchyChanged() { mayHaveChanged_ = true; }

  // Since the last call, the first one included.
  bool HaveChanged(const engine::Component& element) {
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
  glm::vec3 pixels_{0};
};

}  // namespace Brumbold::Ui
