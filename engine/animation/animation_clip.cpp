#include "engine/animation/animation_clip.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/scene_object.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(AnimationClip);

void AnimationClip::Describe(TypeBuilder<AnimationClip>& type) {
  type.Base<DataAsset>();
  type.Member("length", &AnimationClip::length);
  type.Member("loops", &AnimationClip::loops);
  type.Member("tracks", &AnimationClip::tracks);
  type.Member("events", &AnimationClip::events);
}

void AnimationClip::Track::Describe(TypeBuilder<Track>& type) {
  type.Member("path", &Track::path);
  type.Member("component", &Track::component);
  type.Member("member", &Track::member);
  type.Member("curve", &Track::curve);
  type.Member("steps", &Track::steps);
}

void AnimationClip::Event::Describe(TypeBuilder<Event>& type) {
  type.Member("time", &Event::time);
  type.Member("method", &Event::method);
  type.Member("text", &Event::text);
}

void AnimationClip::FindEvents(double after, double until, std::vector<Event>& found) const {
  for (const Event& event : events) {
    double moment = std::clamp(event.time, 0.0f, std::max(length, 0.0f));
    if (loops && length > 0 && moment <= after) {
      moment += (std::floor((after - moment) / length) + 1) * length;
    }
    if (moment > after && moment <= until) {
      found.push_back({static_cast<float>(moment - after), event.method, event.text});
    }
  }
}

void RaiseEvents(const SceneObject& object, std::vector<AnimationClip::Event> events) {
  std::stable_sort(events.begin(), events.end(),
                   [](const AnimationClip::Event& first, const AnimationClip::Event& second) {
                     return first.time < second.time;
                   });
  for (const AnimationClip::Event& event : events) {
    object.SendMessage(event.method, event.text);
  }
}

Json ValueTraits<AnimationClip::Step>::Write(const AnimationClip::Step& value,
                                             JsonContext& context) {
  return Json::array({WriteValue(value.time, context), ParseJson(value.value)});
}

void ValueTraits<AnimationClip::Step>::Read(AnimationClip::Step& value, const Json& json,
                                            JsonContext& context) {
  const Json& parts = GetArray(json, 2);
  ReadValue(value.time, parts[0], context);
  value.value = FormatJson(parts[1]);
}

}  // namespace engine
