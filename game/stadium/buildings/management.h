#pragma once

#include "engine/scene/component.h"

namespace Game {

// Shows an arrow at the office, where the player buys areas, while they can afford a new one.
class Management final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Management>& type);

  engine::Routine OnStartRoutine() override;

 private:
  engine::Ref<engine::SceneObject> arrow_;
};

}  // namespace Game
