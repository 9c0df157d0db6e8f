#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/timeline/timeline.h"

// Clips for cut scenes. When such a clip starts, it changes an animator or plays an animation. It
// ignores references to objects that don't exist.
namespace Brumbold {

// Enables or disables an animator.
class AnimatorEnablePlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<AnimatorEnablePlayableAsset>& type);

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::string animatorBehaviour_;
  bool toEnable_ = false;
};

// Plays one of the clips of a ClipPlayer.
class LegacyAnimationPlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<LegacyAnimationPlayableAsset>& type);

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::string legacyAnimation_;
  std::string animationName_;
};

// Activates animated objects, and puts each into the last pose of an animator state.
class SetAnimatorStatePlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<SetAnimatorStatePlayableAsset>& type);

  struct AnimatorStateReference {
    static void Describe(engine::TypeBuilder<AnimatorStateReference>& type);

    // Only used by the editor that created the data.
    bool error = false;
    std::string animator;
    int layer = 0;
    std::string stateName;
    // Whether to disable the animator afterwards, so that the pose stays.
    bool setAndDisable = false;
  };

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::vector<AnimatorStateReference> animatorStates_;
  // Only used by the editor that created the data, to recognise new entries.
  bool initialised_ = false;
  int arraySize_ = 0;
};

}  // namespace Brumbold
