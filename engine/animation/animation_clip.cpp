#include "engine/animation/animation_clip.h"

#include "engine/maths/rotation.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

Ref<SceneObject> FindChild(const SceneObject& parent, std::string_view name) {
  for (std::size_t index = 0; index < parent.GetChildCount(); ++index) {
    const Ref<SceneObject> child = parent.GetChild(index);
    if (child->GetName() == name) {
      return child;
    }
  }
  return {};
}

Ref<Transform> FindTarget(const SceneObject& root, std::string_view path) {
  if (path.empty()) {
    return root.GetTransform();
  }
  Ref<SceneObject> found;
  for (const std::string_view name : Split(path, '/')) {
    found = FindChild(found ? *found : root, name);
    if (!found) {
      return {};
    }
  }
  return found->GetTransform();
}

glm::vec3 Evaluate(const AnimationClip::Track& track, float time, const glm::vec3& present) {
  const auto evaluate = [time](const AnimationCurve& curve, float value) {
    return curve.GetKeys().empty() ? value : curve.Evaluate(time);
  };
  return {evaluate(track.x, present.x), evaluate(track.y, present.y), evaluate(track.z, present.z)};
}

}  // namespace

ENGINE_REGISTER_TYPE(AnimationClip);

void AnimationClip::Describe(TypeBuilder<AnimationClip>& type) {
  type.Base<DataAsset>();
  type.Member("length", &AnimationClip::length);
  type.Member("loops", &AnimationClip::loops);
  type.Member("tracks", &AnimationClip::tracks);
}

void AnimationClip::Track::Describe(TypeBuilder<Track>& type) {
  type.Member("path", &Track::path);
  type.Member("property", &Track::property);
  type.Member("x", &Track::x);
  type.Member("y", &Track::y);
  type.Member("z", &Track::z);
}

ClipBinding::ClipBinding(const Ref<AnimationClip>& clip, const SceneObject& root) : clip_(clip) {
  for (const AnimationClip::Track& track : clip->tracks) {
    targets_.push_back(FindTarget(root, track.path));
  }
}

void ClipBinding::Sample(float time) const {
  if (!clip_) {
    return;
  }
  for (std::size_t index = 0; index < targets_.size(); ++index) {
    if (!targets_[index]) {
      continue;
    }
    Transform& target = *targets_[index];
    const AnimationClip::Track& track = clip_->tracks[index];
    switch (track.property) {
      case AnimatedProperty::Position:
        target.SetLocalPosition(Evaluate(track, time, target.GetLocalPosition()));
        break;
      case AnimatedProperty::Rotation:
        target.SetLocalRotation(
            RotationFromEuler(Evaluate(track, time, EulerFromRotation(target.GetLocalRotation()))));
        break;
      case AnimatedProperty::Scale:
        target.SetLocalScale(Evaluate(track, time, target.GetLocalScale()));
        break;
    }
  }
}

}  // namespace engine
