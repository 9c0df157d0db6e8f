#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/timeline/timeline.h"

// Clips of cut-scenes that work on animations when they start. What a name does not lead to is left
// out.
namespace Brumbold {

// Switches an animator on or off.
class AnimatorEnablePlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<AnimatorEnablePlayableAsset>& type);

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::string animatorBehaviour_;
  bool toEnable_ = false;
};

// Plays a clip of a clip player.
class LegacyAnimationPlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<LegacyAnimationPlayableAsset>& type);

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::string legacyAnimation_;
  std::string animationName_;
};

// Shows animators, each in the last pose of one of its states.
class SetAnimatorStatePlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<SetAnimatorStatePlayableAsset>& type);

  struct AnimatorStateReference {
    static void Describe(engine::TypeBuilder<AnimatorStateReference>& type);

    // Marks an entry for the editor that made it.
    bool error = false;
    std::string animator;
    int layer = 0;
    std::string stateName;
    // Whether the animator is switched off then, so that the pose stays.
    bool setAndDisable = false;
  };

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::vector<AnimatorStateReference> animatorStates_;
  // By these the editor tells which entries are new.
  bool initialised_ = false;
  int arraySize_ = 0;
};

}  // namespace Brumbold
