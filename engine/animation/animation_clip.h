#pragma once

#include <string>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "engine/object/data_asset.h"
#include "engine/scene/transform.h"
#include "engine/type/enumeration.h"

namespace engine {

// All within the parent; the rotation as Euler angles in degrees.
enum class AnimatedProperty { Position, Rotation, Scale };
ENGINE_ENUMERATION(AnimatedProperty, Position, Rotation, Scale);

// A recorded movement of an object and the objects below it.
class AnimationClip final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AnimationClip>& type);

  struct Track {
    static void Describe(TypeBuilder<Track>& type);

    // The names from the animated object down, "Arm/Hand"; empty for the object itself.
    std::string path;
    AnimatedProperty property = AnimatedProperty::Position;
    // Over seconds. A curve without keys leaves its axis alone.
    AnimationCurve x;
    AnimationCurve y;
    AnimationCurve z;
  };

  // Seconds.
  float length = 1;
  bool loops = false;
  std::vector<Track> tracks;
};

// A clip with the objects that it moves, which are looked up once.
class ClipBinding {
 public:
  ClipBinding() = default;
  ClipBinding(const Ref<AnimationClip>& clip, const SceneObject& root);

  const Ref<AnimationClip>& GetClip() const { return clip_; }

  // Puts the objects where the clip has them at that time.
  void Sample(float time) const;

 private:
  Ref<AnimationClip> clip_;
  // One for each track; empty where there is no such object.
  std::vector<Ref<Transform>> targets_;
};

}  // namespace engine
