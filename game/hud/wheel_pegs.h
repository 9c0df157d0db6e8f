#pragma once

#include "engine/scene/component.h"

namespace Game {

// The pegs around the prize wheel, which are heard while it turns. Beside an audio source.
class WheelPegs final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<WheelPegs>& type);

  void OnEnabled() override;
  void OnLateFrame() override;

 private:
  int GetPassed() const;

  int count_ = 1;

  // By the pointer.
  int passed_ = 0;
};

}  // namespace Game
