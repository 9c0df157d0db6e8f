#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/component.h"

namespace Game {

// Keeps the object's initial rotation in the world, even if its parents turn.
class DontRotate final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DontRotate>& type);

  void OnStart() override;
  // Late, because the parents may turn in the same frame.
  void OnLateFrame() override;

 private:
  glm::vec3 angles_{0};
};

}  // namespace Game
