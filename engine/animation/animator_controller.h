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

// Code that runs when an animator enters a state. Behaviours belong to the controller, so all
// animators with this controller share them.
class AnimatorStateBehaviour {
 public:
  ENGINE_BASES(AnimatorStateBehaviour);

  virtual ~AnimatorStateBehaviour() = default;
  virtual void OnStateEntered(Animator& animator) const = 0;
};

// The states of an Animator, the clip that each state plays, and the transitions between them.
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

  // A trigger is a boolean that is reset by the transition that uses it.
  enum class ParameterType { Float, Integer, Boolean, Trigger };
  struct Parameter {
    static void Describe(TypeBuilder<Parameter>& type);

    std::string name;
    ParameterType type = ParameterType::Float;
    // The initial value; 1 for a boolean that is true.
    double value = 0;
    int id = 0;
  };

  enum class Comparison { Equal, NotEqual, Greater, Less };
  // A comparison of a parameter with a value, such as "speed is greater than 2".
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
    // A state without a clip lasts one second and animates nothing.
    Ref<AnimationClip> clip;
    // A negative speed plays backwards from the end, without raising events.
    float speed = 1;
    // The speed is multiplied by this parameter, if there is one.
    std::string speedParameter;
    std::vector<std::shared_ptr<AnimatorStateBehaviour>> behaviours;
    std::optional<std::size_t> speedParameterIndex;
  };

  struct Transition {
    static void Describe(TypeBuilder<Transition>& type);

    // The state in which the transition can start; empty for any state.
    //
    // If it is empty and the state `to` is already playing, only a trigger can restart that state.
    // Other conditions can stay true, and would restart it in every frame.
    std::string from;
    std::string to;
    // The transition can only start if all conditions are true.
    std::vector<Condition> conditions;
    // If set, the transition waits until this part of the clip has played: 0.5 is half of it. If
    // the clip loops, the transition can only start in a frame that reaches this point.
    std::optional<float> exitTime;
    // How many seconds the fade from the old state to the new one takes.
    float duration = 0;
    std::optional<std::size_t> fromIndex;
    std::size_t toIndex = 0;
  };

  // Layers play at the same time. If two layers set the same member, the later layer wins.
  struct Layer {
    static void Describe(TypeBuilder<Layer>& type);

    // The layer starts in the first state.
    std::vector<State> states;
    // If several transitions are possible at the same time, the first one in this list is used.
    std::vector<Transition> transitions;
    // For each state, the indexes of the transitions that can start there.
    std::vector<std::vector<std::size_t>> exits;
  };

  // Looks up all states and parameters that are referred to by name. Throws FormatError if a name
  // is unknown. Call this after creating a controller in code. For loaded controllers, it happens
  // automatically.
  void Resolve();
  void OnAfterLoad() override { Resolve(); }

  std::vector<Parameter> parameters;
  std::vector<Layer> layers;

 private:
  void ResolveLayer(Layer& layer) const;
  std::size_t FindParameter(const std::string& name) const;
};

ENGINE_ENUMERATION(AnimatorController::ParameterType, Float, Integer, Boolean, Trigger);
ENGINE_ENUMERATION(AnimatorController::Comparison, Equal, NotEqual, Greater, Less);

}  // namespace engine
