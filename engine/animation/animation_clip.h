#pragma once

#include <string>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "engine/assets/data_asset.h"

namespace engine {

class SceneObject;

// How the members of an object, and of the objects below it, change over time.
//
//   { "type": "AnimationClip", "length": 0.5, "tracks": [
//       { "component": "Transform", "member": "scale.x", "curve": [[0, 1, 0, 0], [0.5, 2, 0, 0]] },
//       { "path": "Lid", "member": "active", "steps": [[0, true], [0.25, false]] } ],
//     "events": [ { "time": 0.5, "method": "Trigger", "text": "Open" } ] }
//
// If a class has to react when an animated member changes, give the member a setter with
// TypeBuilder::Property. The setter is called in every frame, even if the value has not changed.
class AnimationClip final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AnimationClip>& type);

  // From `time` until the next step, the animated member has this value.
  struct Step {
    float time = 0;
    // The value as JSON, so a string includes its quotation marks.
    std::string value;
  };

  struct Track {
    static void Describe(TypeBuilder<Track>& type);

    // The path from the animated object down to the changed one, like "Arm/Hand"; empty for the
    // animated object itself.
    std::string path;
    // The class of the component that has the member, or one of its base classes. Empty for a
    // member of the object itself, such as "active".
    std::string component;
    // A member like "fillAmount", or a part of it like "colour.alpha". The parts x, y and z of a
    // rotation are Euler angles in degrees.
    std::string member;
    // How the member's value changes, if the member is a number. The curve's time is in seconds.
    AnimationCurve curve;
    // If not empty, these values replace the curve. The member jumps from one to the next, and can
    // have any type. They must be sorted by time.
    std::vector<Step> steps;
  };

  // Calls a method on every component of the animated object that has this method.
  struct Event {
    static void Describe(TypeBuilder<Event>& type);

    float time = 0;
    std::string method;
    // The argument of the method, if it takes one.
    std::string text;
  };

  // Adds the events that a playing clip reaches between `after` (excluded) and `until` (included)
  // to `found`. Both are in seconds since the clip started, and loops do not reset them. An event
  // is added only once, even if several loops reach it. In `found`, its `time` is the number of
  // seconds since `after`.
  void FindEvents(double after, double until, std::vector<Event>& found) const;

  // Seconds.
  float length = 1;
  bool loops = false;
  std::vector<Track> tracks;
  std::vector<Event> events;
};

// Calls the method of each event on the components of `object`, in the order of the events' times.
void RaiseEvents(const SceneObject& object, std::vector<AnimationClip::Event> events);

// Data files store a step as [time, value].
template <>
struct ValueTraits<AnimationClip::Step> {
  static std::string GetName() { return "step"; }
  static Json Write(const AnimationClip::Step& value, JsonContext& context);
  static void Read(AnimationClip::Step& value, const Json& json, JsonContext& context);
};

}  // namespace engine
