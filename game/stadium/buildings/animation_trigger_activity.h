#pragma once

#include <string>

#include "game/stadium/buildings/activity.h"

namespace Game {

// One fan does one thing, an animation of his.
class AnimationTriggerActivity final : public Activity {
 public:
  static void Describe(engine::TypeBuilder<AnimationTriggerActivity>& type);

  void StartActivity() override;

 private:
  std::string animationTrigger_;
};

}  // namespace Game
