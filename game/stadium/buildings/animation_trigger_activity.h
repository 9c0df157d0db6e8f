#pragma once

#include <string>

#include "game/stadium/buildings/activity.h"

namespace Game {

// An activity for one fan, who plays a single animation.
class AnimationTriggerActivity final : public Activity {
 public:
  static void Describe(engine::TypeBuilder<AnimationTriggerActivity>& type);

  void StartActivity() override;

 private:
  std::string animationTrigger_;
};

}  // namespace Game
