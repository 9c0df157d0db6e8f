/*
 * Describes clips to the type system, collects the events that playback passes, sends them to an
 * object's components, and converts steps to and from JSON. Animator gathers the events of all its
 * layers in one list with FindEvents, then hands that list to RaiseEvents.
 */
#include "engine/animation/animation_clip.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/scene_object.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(AnimationClip);

void AnimationClip::Describe(TypeBuilder<AnimationClip>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(AnimationClip, length, loops, tracks, events);
}

void AnimationClip::Track::Describe(TypeBuilder<Track>& type) {
  ENGINE_MEMBERS(Track, path, component, member, curve, steps);
}

void AnimationClip::Event::Describe(TypeBuilder<Event>& type) {
  ENGINE_MEMBERS(Event, time, method, text);
}

void AnimationClip::FindEvents(double after, double until, std::vector<Event>& found) const {
  for (const Event& event : events) {
    // An event outside of the clip belongs to its start or end.
    double moment = std::clamp(event.time, 0.0f, std::max(length, 0.0f));
    // With a length of 2, an event at 0.5 and `after` at 3, this adds (floor(1.25) + 1) * 2 = 4,
    // which gives 4.5. If `after` is exactly 2.5, the result is also 4.5, so the event is not
    // raised twice.
    if (loops && length > 0 && moment <= after) {
      // Move the event into the first loop that reaches it after `after`.
      moment += (std::floor((after - moment) / length) + 1) * length;
    }
    if (moment > after && moment <= until) {
      // Store the time since `after`, because RaiseEvents sorts the events of several clips.
      found.push_back({static_cast<float>(moment - after), event.method, event.text});
    }
  }
}

void RaiseEvents(const SceneObject& object, std::vector<AnimationClip::Event> events) {
  // A stable sort keeps events with equal times in the order in which they were added.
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
  // Parses the stored text, so that true is written as a boolean and not as a quoted string.
  return Json::array({WriteValue(value.time, context), ParseJson(value.value)});
}

void ValueTraits<AnimationClip::Step>::Read(AnimationClip::Step& value, const Json& json,
                                            JsonContext& context) {
  const Json& parts = GetArray(json, 2);
  ReadValue(value.time, parts[0], context);
  // The step does not know its member's type, so the value stays text: [0.25, false] gives the
  // time 0.25 and the text "false".
  value.value = FormatJson(parts[1]);
}

}  // namespace engine
