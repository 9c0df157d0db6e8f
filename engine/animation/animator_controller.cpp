/*
 * Describes the members of a controller that are authored as data, and turns the names in that
 * data into indexes. Resolve gives each parameter its ID and then hands every layer to
 * ResolveLayer, which looks up states within that layer and parameters in the whole controller.
 * The derived members, such as `id`, `toIndex` and `exits`, are not described to the type system,
 * so Resolve must run again after names or lists change.
 */
#include "engine/animation/animator_controller.h"

#include "engine/animation/animator.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// If several entries share a name, the first one is found.
template <typename Entry>
std::size_t FindByName(const AnimatorController& controller, const std::vector<Entry>& entries,
                       const std::string& name) {
  for (std::size_t index = 0; index < entries.size(); ++index) {
    if (entries[index].name == name) {
      return index;
    }
  }
  throw FormatError("The animator controller \"" + controller.GetName() + "\" refers to \"" + name +
                    "\", which it does not have.");
}

}  // namespace

ENGINE_REGISTER_TYPE(AnimatorController);

void AnimatorController::Describe(TypeBuilder<AnimatorController>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(AnimatorController, parameters, layers);
}

void AnimatorController::Parameter::Describe(TypeBuilder<Parameter>& type) {
  ENGINE_MEMBERS(Parameter, name, type, value);
}

void AnimatorController::Condition::Describe(TypeBuilder<Condition>& type) {
  ENGINE_MEMBERS(Condition, parameter, comparison, value);
}

void AnimatorController::State::Describe(TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, name, clip, speed, speedParameter, behaviours);
}

void AnimatorController::Transition::Describe(TypeBuilder<Transition>& type) {
  ENGINE_MEMBERS(Transition, from, to, conditions, exitTime, duration);
}

void AnimatorController::Layer::Describe(TypeBuilder<Layer>& type) {
  ENGINE_MEMBERS(Layer, states, transitions);
}

// If a layer throws, the layers before it are already resolved, while those after it keep their
// former indexes.
void AnimatorController::Resolve() {
  for (Parameter& parameter : parameters) {
    parameter.id = Animator::GetParameterId(parameter.name);
  }
  for (Layer& layer : layers) {
    ResolveLayer(layer);
  }
}

void AnimatorController::ResolveLayer(Layer& layer) const {
  if (layer.states.empty()) {
    throw FormatError("A layer of the animator controller \"" + GetName() + "\" has no states.");
  }
  for (State& state : layer.states) {
    // Clear the old index first, because Resolve may run again after the name was removed.
    state.speedParameterIndex.reset();
    if (!state.speedParameter.empty()) {
      state.speedParameterIndex = FindParameter(state.speedParameter);
    }
  }
  for (Transition& transition : layer.transitions) {
    transition.fromIndex.reset();
    if (!transition.from.empty()) {
      transition.fromIndex = FindByName(*this, layer.states, transition.from);
    }
    // Unlike `from`, an empty `to` has no special meaning and is looked up like any other name.
    transition.toIndex = FindByName(*this, layer.states, transition.to);
    for (Condition& condition : transition.conditions) {
      condition.parameterIndex = FindParameter(condition.parameter);
    }
  }
  // List the transitions of each state now, so that animators don't search for them in every frame.
  layer.exits.assign(layer.states.size(), {});
  // Indexes are added in ascending order, which keeps the priority of the transitions. With two
  // states and transitions from state 0, from state 1 and from any state, `exits` becomes {0, 2}
  // and {1, 2}.
  for (std::size_t state = 0; state < layer.states.size(); ++state) {
    for (std::size_t index = 0; index < layer.transitions.size(); ++index) {
      const std::optional<std::size_t>& from = layer.transitions[index].fromIndex;
      const bool startsInAnyState = !from.has_value();
      if (startsInAnyState || *from == state) {
        layer.exits[state].push_back(index);
      }
    }
  }
}

std::size_t AnimatorController::FindParameter(const std::string& name) const {
  return FindByName(*this, parameters, name);
}

}  // namespace engine
