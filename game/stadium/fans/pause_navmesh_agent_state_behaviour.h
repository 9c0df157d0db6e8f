#pragma once

#include "engine/animation/animator_controller.h"
#include "engine/type/type.h"

namespace Game {

// Of an animator's state in which a fan stands still, or walks again. Hidden fans always stand.
class PauseNavmeshAgentStateBehaviour final : public engine::AnimatorStateBehaviour {
 public:
  static void Describe(engine::TypeBuilder<PauseNavmeshAgentStateBehaviour>& type);

  void OnStateEntered(engine::Animator& animator) const override;

 private:
  bool pauseAgent_ = false;
};

}  // namespace Game
