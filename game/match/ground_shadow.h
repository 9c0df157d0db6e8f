#pragma once

#include "engine/scene/component.h"

namespace Game {

// Keeps a shadow flat on the ground below its parent.
class Shadow final : public engine::Component {
 public:
  ENGINE_BASES(Shadow, engine::Component);

  void OnStart() override;
  void OnLateFrame() override;

 private:
  float startY_ = 0;
};

}  // namespace Game
