#pragma once

#include "engine/ui/canvas_group.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// Lets an object shrink and fade out when a UiSelectorPopulatorEnable hides it. The object ignores
// touches during this animation, and is deactivated at its end. The object also needs a
// CanvasGroup.
class LeavingElement final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<LeavingElement>& type);

  // Shows or hides the object. If the object has a LeavingElement, it shrinks and fades out before
  // it is deactivated.
  static void SetShown(const engine::Ref<engine::SceneObject>& object, bool shown);

  void OnDisabled() override;

 private:
  void StartLeaving();
  void CancelLeaving();

  // The element that shrinks when the object is hidden.
  engine::Ref<engine::RectTransform> window_;
  float duration_ = 0.14f;
  float smallest_ = 0.8f;
  bool isLeaving_ = false;
};

}  // namespace Brumbold::Ui
