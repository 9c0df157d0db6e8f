#pragma once

#include "engine/scene/component.h"

namespace Game {

// Plays the AudioSource on the same object whenever a peg of the prize wheel passes the pointer.
class WheelPegs final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<WheelPegs>& type);

  void OnEnabled() override;
  void OnLateFrame() override;

 private:
  // Returns how many pegs have passed the pointer since the wheel was last upright.
  int GetPassedPegs() const;

  // How many pegs the wheel has.
  int count_ = 1;

  int passedPegs_ = 0;
};

}  // namespace Game
