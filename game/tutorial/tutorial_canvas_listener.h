#pragma once

#include "engine/scene/component.h"

namespace Game {

// Lets authored events fade a canvas in and out. Stands beside an animator with a parameter "Show".
class TutorialCanvasListener final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TutorialCanvasListener>& type);

  void Show();
  // The object itself goes once it has faded.
  void Hide();
  // At once.
  void HideDelayed();

 private:
  engine::Ref<engine::SceneObject> toHide_;
};

}  // namespace Game
