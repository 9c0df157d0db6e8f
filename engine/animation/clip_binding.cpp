#include "engine/animation/clip_binding.h"

#include <algorithm>
#include <string>

#include "engine/assets/scene_reader.h"
#include "engine/base/logger.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/transform.h"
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

const SceneObject* FindAnimatedObject(const SceneObject& root, std::string_view path) {
  const SceneObject* found = &root;
  if (!path.empty()) {
    for (const std::string_view name : Split(path, '/')) {
      found = FindChild(*found, name).Get();
      if (found == nullptr) {
        break;
      }
    }
  }
  return found;
}

}  // namespace

ClipBinding::ClipBinding(const Ref<AnimationClip>& clip, const SceneObject& root) : clip_(clip) {
  for (std::size_t index = 0; index < clip->tracks.size(); ++index) {
    if (const SceneObject* const object = FindAnimatedObject(root, clip->tracks[index].path)) {
      CatchAndLog(clip, [&] { Bind(index, *object); });
    }
  }
}

void ClipBinding::Bind(std::size_t trackIndex, const SceneObject& object) {
  const AnimationClip::Track& track = clip_->tracks[trackIndex];
  const std::string_view name = track.member;
  const std::size_t dot = name.find('.');
  const std::string_view part = dot == name.npos ? "" : name.substr(dot + 1);
  const AnimatedMember member(object, track.component, name.substr(0, dot));
  const ValueType& type = member.GetValueType();

  Change change{trackIndex, {}, {}};
  if (track.steps.empty() || !part.empty()) {
    change.number = AnimatedNumber::Find(type, part);
  }
  SceneReader reader;
  for (const AnimationClip::Step& step : track.steps) {
    const std::shared_ptr<void> value = part.empty() ? type.Create() : std::make_shared<float>();
    const ValueType& stepType = part.empty() ? type : ValueTypeOf<float>();
    reader.ReadPart(track.member,
                    [&] { stepType.Read(value.get(), ParseJson(step.value), reader); });
    change.steps.push_back({step.time, value});
  }

  auto target = std::find_if(targets_.begin(), targets_.end(),
                             [&](const Target& known) { return known.member == member; });
  if (target == targets_.end()) {
    target = targets_.insert(target, {member, member.FindRotatedTransform() != nullptr, {}});
  }
  target->changes.push_back(std::move(change));
}

void ClipBinding::Sample(float time, float weight) const {
  for (const Target& target : targets_) {
    if (!clip_) {
      return;
    }
    if (!target.isRotation) {
      target.member.Change([&](void* value) { Apply(target, value, time, weight); });
    } else if (Transform* const transform = target.member.FindRotatedTransform()) {
      ApplyRotation(target, *transform, time, weight);
    }
  }
}

void ClipBinding::ApplyRotation(const Target& target, Transform& transform, float time,
                                float weight) const {
  const glm::vec3 present = transform.GetLocalAngles();
  glm::vec3 wanted = present;
  Apply(target, &wanted, time, 1);
  if (weight >= 1) {
    if (wanted != present) {
      transform.SetLocalAngles(wanted);
    }
    return;
  }
  // Set the angles together with the rotation. If the transform calculated them from the rotation,
  // it could find other angles for the same rotation. Angles that are not animated would then
  // change.
  glm::vec3 angles;
  for (int axis = 0; axis < 3; ++axis) {
    angles[axis] = present[axis] + DeltaAngle(present[axis], wanted[axis]) * weight;
  }
  transform.SetLocalRotation(Slerp(transform.GetLocalRotation(), RotationFromEuler(wanted), weight),
                             angles);
}

void ClipBinding::Apply(const Target& target, void* value, float time, float weight) const {
  for (const Change& change : target.changes) {
    const AnimatedNumber& number = change.number;
    if (change.steps.empty()) {
      const float wanted = clip_->tracks[change.track].curve.Evaluate(time);
      const float present = weight < 1 ? number.Get(value) : wanted;
      number.Set(value, present + (wanted - present) * weight);
      continue;
    }
    const auto next =
        std::upper_bound(change.steps.begin(), change.steps.end(), time,
                         [](float sought, const Step& step) { return sought < step.time; });
    if (next == change.steps.begin() || weight < 0.5f) {
      continue;
    }
    const void* const wanted = (next - 1)->value.get();
    if (number.set != nullptr) {
      number.Set(value, *static_cast<const float*>(wanted));
    } else {
      CopyContext context;
      target.member.GetValueType().Copy(value, wanted, context);
    }
  }
}

}  // namespace engine
