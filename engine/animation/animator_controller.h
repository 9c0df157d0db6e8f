#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animation_clip.h"
#include "engine/assets/data_asset.h"
#include "engine/type/enumeration.h"

namespace engine {

class Animator;

// What else happens when an animator enters a state. It belongs to the controller, and so to all
// animators that use that.
class AnimatorStateBehaviour {
 public:
  ENGINE_BASES(AnimatorStateBehaviour);

  virtual ~AnimatorStateBehaviour() = default;
  virtual void OnStateEntered(Animator& animator) const = 0;
};

// Which clip an Animator plays, and what leads from one to the next.
//
//   { "type": "AnimatorController",
//     "parameters": [ { "name": "Open", "type": "Boolean" } ],
//     "layers": [ {
//       "states": [ { "name": "Closed", "clip": "Gate/Close" },
//                   { "name": "Opened", "clip": "Gate/Open" } ],
//       "transitions": [
//         { "from": "Closed", "to": "Opened", "conditions": [ { "parameter": "Open" } ] },
//         { "from": "Opened", "to": "Closed", "duration": 0.2,
//           "conditions": [ { "parameter": "Open", "comparison": "NotEqual" } ] } ] } ] }
class AnimatorController final : public DataAsset {
 public:
  static void Describe(TypeBuilder<AnimatorController>& type);

  // A trigger is a boolean that the transition which it allows takes back.
  enum class ParameterType { Float, Integer, Boolean, Trigger };
  struct Parameter {
    static void Describe(TypeBuilder<Parameter>& type);

    std::string name;
    ParameterType type = ParameterType::Float;
    // At the start; a true boolean is 1.
    double value = 0;
    int id = 0;
  };

  enum class Comparison { Equal, NotEqual, Greater, Less };
  // Of the parameter with the value.
  struct Condition {
    static void Describe(TypeBuilder<Condition>& type);

    std::string parameter;
    Comparison comparison = Comparison::Equal;
    double value = 1;
    std::size_t parameterIndex = 0;
  };

  struct State {
    static void Describe(TypeBuilder<State>& type);

    std::string name;
    // Without one, the state takes a second and changes nothing.
    Ref<AnimationClip> clip;
    // A negative speed plays from the end to the start, without the events.
    float speed = 1;
    // The parameter that the speed is multiplied by, if any.
    std::string speedParameter;
    std::vector<std::shared_ptr<AnimatorStateBehaviour>> behaviours;
    std::optional<std::size_t> speedParameterIndex;
  };

  struct Transition {
    static void Describe(TypeBuilder<Transition>& type);

    // Empty for any state but the wanted one. Only a trigger also begins the wanted one anew.
    std::string from;
    std::string to;
    // All must hold.
    std::vector<Condition> conditions;
    // The part of the clip that has to be played first: 1 for all of it. A looping clip can be left
    // at that point of each round.
    std::optional<float> exitTime;
    // Seconds in which the one pose turns into the other.
    float duration = 0;
    std::optional<std::size_t> fromIndex;
    std::size_t toIndex = 0;
  };

  // Layers play side by side; where two set the same member, the later one prevails.
  struct Layer {
    static void Describe(TypeBuilder<Layer>& type);

    // The first is the one that the layer begins in.
    std::vector<State> states;
    // The first that is allowed is taken.
    std::vector<Transition> transitions;
    // By state, those that may lead away from it.
    std::vector<std::vector<std::size_t>> exits;
  };

  // Turns the names into indexes; a format error when one leads nowhere. For controllers that are
  // not loaded, but made by code.
  void Resolve();
  void OnAfterLoad() override { Resolve(); }

  std::vector<Parameter> parameters;
  std::vector<Layer> layers;

 private:
  std::size_t FindParameter(const std::string& name) const;
};

ENGINE_ENUMERATION(AnimatorController::ParameterType, Float, Integer, Boolean, Trigger);
ENGINE_ENUMERATION(AnimatorController::Comparison, Equal, NotEqual, Greater, Less);

}  // namespace engine
