#pragma once

#include "engine/scene/component.h"

namespace Game {

// Fades a canvas in and out. Animations and buttons in data files can call its methods. Needs an
// Animator with the parameter "Show" on the same object.
class TutorialCanvasListener final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TutorialCanvasListener>& type);

  void Show();
  // Fades out, then deactivates the object.
  void Hide();
  // Deactivates the object at once. Hide calls this after the fade-out.
  void HideDelayed();

 private:
  engine::Ref<engine::SceneObject> toHide_;
};

}  // namespace Game
