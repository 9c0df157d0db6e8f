#pragma once

#include <cstddef>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/animation/animated_member.h"
#include "engine/animation/animated_number.h"
#include "engine/animation/animation_clip.h"

namespace engine {

// A clip together with the members that it changes, which are looked up only once. Don't change the
// clip's tracks while the binding exists.
class ClipBinding {
 public:
  // Ignores tracks whose object does not exist. Logs an error for tracks with other mistakes, such
  // as an unknown member.
  ClipBinding(const Ref<AnimationClip>& clip, const SceneObject& root);

  const Ref<AnimationClip>& GetClip() const { return clip_; }

  // Sets all members that the clip animates to their values at this time. With a `weight` of 0.5,
  // numbers that follow a curve move only halfway from their current values to the clip's. Values
  // that change in steps cannot be mixed: they are set if `weight` is at least 0.5.
  void Sample(float time, float weight = 1) const;

 private:
  struct Step {
    float time;
    std::shared_ptr<const void> value;
  };
  // What one track does to its member.
  struct Change {
    std::size_t track;
    // The number that the track animates, for example the x of a position. Not set if `steps` holds
    // values for the whole member, for example positions.
    AnimatedNumber number;
    std::vector<Step> steps;
  };
  // All changes to one member. They are applied together, so that the member is set only once.
  struct Target {
    AnimatedMember member;
    bool isRotation;
    std::vector<Change> changes;
  };

  void Bind(std::size_t trackIndex, const SceneObject& object);
  // `memberType` is the type of the track's member. `part` is the part of it that the track
  // changes, such as "x", or empty for the whole member.
  Change CreateChange(std::size_t trackIndex, const ValueType& memberType,
                      std::string_view part) const;
  void ApplyRotation(const Target& target, Transform& transform, float time, float weight) const;
  // Applies all changes to `value`, which is the member itself or a copy of its value.
  void Apply(const Target& target, void* value, float time, float weight) const;
  void ApplyCurve(const Change& change, void* value, float time, float weight) const;
  static void ApplySteps(const Change& change, const ValueType& memberType, void* value,
                         float time);

  Ref<AnimationClip> clip_;
  std::vector<Target> targets_;
};

}  // namespace engine
