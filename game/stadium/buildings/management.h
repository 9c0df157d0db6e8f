#pragma once

#include "engine/scene/component.h"

namespace Game {

// Points at the office, where the player buys areas, while there is one to be had.
class Management final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Management>& type);

  engine::Routine OnStartRoutine() override;

 private:
  engine::Ref<engine::SceneObject> arrow_;
};

}  // namespace Game
