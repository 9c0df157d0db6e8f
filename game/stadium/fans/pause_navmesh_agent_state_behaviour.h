#pragma once

#include "engine/animation/animator_controller.h"
#include "engine/type/type.h"

namespace Game {

// Stops a fan or lets them walk on when their animator enters a state. Hidden fans always stop.
class PauseNavmeshAgentStateBehaviour final : public engine::AnimatorStateBehaviour {
 public:
  static void Describe(engine::TypeBuilder<PauseNavmeshAgentStateBehaviour>& type);

  void OnStateEntered(engine::Animator& animator) const override;

 private:
  bool pauseAgent_ = false;
};

}  // namespace Game
