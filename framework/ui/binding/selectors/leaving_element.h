#pragma once

#include "engine/ui/canvas_group.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// What a selector hides shrinks and fades away before it is switched off. It takes no touches
// meanwhile. Beside a CanvasGroup.
class LeavingElement final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<LeavingElement>& type);

  // Switches the object on or off, the latter after a moment.
  static void SetShown(const engine::Ref<engine::SceneObject>& object, bool shown);

  void OnDisabled() override;

 private:
  void Leave();
  void Return();

  // What shrinks.
  engine::Ref<engine::RectTransform> window_;
  float duration_ = 0.14f;
  float smallest_ = 0.8f;
  bool isLeaving_ = false;
};

}  // namespace Brumbold::Ui
