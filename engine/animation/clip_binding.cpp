#include "engine/animation/clip_binding.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "engine/assets/authored_reader.h"
#include "engine/assets/scene_reader.h"
#include "engine/base/logger.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

ClipBinding::ClipBinding(const Ref<AnimationClip>& clip, const SceneObject& root) : clip_(clip) {
  for (std::size_t index = 0; index < clip->tracks.size(); ++index) {
    const std::string& path = clip->tracks[index].path;
    const SceneObject* const object = path.empty() ? &root : FindDescendant(root, path).Get();
    // Not every object that plays the clip has all the parts that the clip animates.
    if (object != nullptr) {
      CatchAndLog(clip, [&] { Bind(index, *object); });
    }
  }
}

void ClipBinding::Bind(std::size_t trackIndex, const SceneObject& object) {
  const AnimationClip::Track& track = clip_->tracks[trackIndex];
  // The track can change a part of the member, such as "alpha" in "colour.alpha".
  const std::string_view address = track.member;
  const std::size_t dot = address.find('.');
  const std::string_view part = dot == address.npos ? "" : address.substr(dot + 1);
  const AnimatedMember member(object, track.component, address.substr(0, dot));
  Change change = CreateChange(trackIndex, member.GetValueType(), part);
  // Other tracks may already change other parts of the same member.
  auto target = std::find_if(targets_.begin(), targets_.end(),
                             [&](const Target& known) { return known.member == member; });
  if (target == targets_.end()) {
    target = targets_.insert(target, {member, member.FindRotatedTransform() != nullptr, {}});
  }
  target->changes.push_back(std::move(change));
}

ClipBinding::Change ClipBinding::CreateChange(std::size_t trackIndex, const ValueType& memberType,
                                              std::string_view part) const {
  const AnimationClip::Track& track = clip_->tracks[trackIndex];
  Change change{trackIndex, {}, {}};
  // Steps for the whole member can have any type. Everything else must be a number.
  const bool hasWholeSteps = !track.steps.empty() && part.empty();
  if (!hasWholeSteps) {
    change.number = AnimatedNumber::Find(memberType, part);
  }
  const ValueType& stepType = hasWholeSteps ? memberType : ValueTypeOf<float>();
  SceneReader reader;
  for (const AnimationClip::Step& step : track.steps) {
    const std::shared_ptr<void> value = stepType.Create();
    reader.ReadPart(track.member,
                    [&] { stepType.Read(value.get(), ParseJson(step.value), reader); });
    change.steps.push_back({step.time, value});
  }
  return change;
}

void ClipBinding::Sample(float time, float weight) const {
  for (const Target& target : targets_) {
    // A setter that was called for the previous target may have destroyed the clip.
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
  constexpr float fullWeight = 1;
  Apply(target, &wanted, time, fullWeight);
  if (weight >= fullWeight) {
    // Setting the same angles again would make all descendants update their positions.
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
    const bool followsCurve = change.steps.empty();
    if (followsCurve) {
      ApplyCurve(change, value, time, weight);
    } else if (weight >= 0.5f) {
      // Steps cannot be mixed with the current value, so they are applied completely or not at all.
      ApplySteps(change, target.member.GetValueType(), value, time);
    }
  }
}

void ClipBinding::ApplyCurve(const Change& change, void* value, float time, float weight) const {
  const float wanted = clip_->tracks[change.track].curve.Evaluate(time);
  if (weight >= 1) {
    // Don't interpolate, because that could cause rounding errors.
    change.number.Set(value, wanted);
    return;
  }
  const float present = change.number.Get(value);
  change.number.Set(value, present + (wanted - present) * weight);
}

void ClipBinding::ApplySteps(const Change& change, const ValueType& memberType, void* value,
                             float time) {
  const auto next =
      std::upper_bound(change.steps.begin(), change.steps.end(), time,
                       [](float sought, const Step& step) { return sought < step.time; });
  const bool isBeforeFirstStep = next == change.steps.begin();
  if (isBeforeFirstStep) {
    return;
  }
  const void* const wanted = std::prev(next)->value.get();
  const bool changesOnlyPart = change.number.set != nullptr;
  if (changesOnlyPart) {
    change.number.Set(value, *static_cast<const float*>(wanted));
  } else {
    CopyContext context;
    memberType.Copy(value, wanted, context);
  }
}

}  // namespace engine
