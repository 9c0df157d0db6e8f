#pragma once

#include <cstddef>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/animation/animated_member.h"
#include "engine/animation/animated_number.h"
#include "engine/animation/animation_clip.h"

namespace engine {

// A clip with the members that it changes, which are looked up once. The clip's tracks must stay as
// they are meanwhile.
class ClipBinding {
 public:
  // A track whose object does not exist is passed over; any other one that cannot be bound is
  // reported.
  ClipBinding(const Ref<AnimationClip>& clip, const SceneObject& root);

  const Ref<AnimationClip>& GetClip() const { return clip_; }

  // Gives the members the values that the clip has at that time. A weight below 1 leaves numbers
  // that part of the way from their present values; other values change from a half on.
  void Sample(float time, float weight = 1) const;

 private:
  struct Step {
    float time;
    std::shared_ptr<const void> value;
  };
  // What one track does to its member.
  struct Change {
    std::size_t track;
    // For a curve.
    AnimatedNumber number;
    std::vector<Step> steps;
  };
  // All changes of one member are made together, so that it is set once.
  struct Target {
    AnimatedMember member;
    bool isRotation;
    std::vector<Change> changes;
  };

  void Bind(std::size_t trackIndex, const SceneObject& object);
  void Turn(const Target& target, Transform& transform, float time, float weight) const;
  void Apply(const Target& target, void* value, float time, float weight) const;

  Ref<AnimationClip> clip_;
  std::vector<Target> targets_;
};

}  // namespace engine
