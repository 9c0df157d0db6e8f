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
// A member is set the way its class describes it: one that others must notice needs to be a
// described property, not a field. Setters are called in every frame, mostly with the present
// value.
class AnimationClip final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AnimationClip>& type);

  // From its time on, the member has this value.
  struct Step {
    float time = 0;
    // As JSON: the text "Open" with its quotation marks.
    std::string value;
  };

  struct Track {
    static void Describe(TypeBuilder<Track>& type);

    // The names from the animated object down, "Arm/Hand"; empty for the object itself.
    std::string path;
    // The class of the component or a base of it; empty for the object itself, which has "active".
    std::string component;
    // "fillAmount", or a part of one: "colour.alpha". A rotation has the Euler angles x, y and z in
    // degrees.
    std::string member;
    // Over seconds, for numbers.
    AnimationCurve curve;
    // By time; for values of all kinds. They go before the curve.
    std::vector<Step> steps;
  };

  // Calls a method on each component of the animated object that has it.
  struct Event {
    static void Describe(TypeBuilder<Event>& type);

    float time = 0;
    std::string method;
    // For methods that take one.
    std::string text;
  };

  // Adds the events after one moment and up to another one, each once. Both are seconds since the
  // clip began, over all its rounds; the times of the added events count from the first moment.
  void FindEvents(double after, double until, std::vector<Event>& found) const;

  // Seconds.
  float length = 1;
  bool loops = false;
  std::vector<Track> tracks;
  std::vector<Event> events;
};

// Raises the events in the order of their times.
void RaiseEvents(const SceneObject& object, std::vector<AnimationClip::Event> events);

// As [time, value].
template <>
struct ValueTraits<AnimationClip::Step> {
  static std::string GetName() { return "step"; }
  static Json Write(const AnimationClip::Step& value, JsonContext& context);
  static void Read(AnimationClip::Step& value, const Json& json, JsonContext& context);
};

}  // namespace engine
