#include "engine/animation/animator.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/animation/clip_binding.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

bool Holds(AnimatorController::Comparison comparison, double value, double wanted) {
  switch (comparison) {
    case AnimatorController::Comparison::Equal:
      return value == wanted;
    case AnimatorController::Comparison::NotEqual:
      return value != wanted;
    case AnimatorController::Comparison::Greater:
      return value > wanted;
    case AnimatorController::Comparison::Less:
      return value < wanted;
  }
  return false;
}

float GetLength(const AnimatorController::State& state) {
  return state.clip ? state.clip->length : 1;
}

// A new state starts slightly before 0, so that events at time 0 are still raised.
constexpr double justBeforeStart = -1e-9;

// The maximum number of earlier states that fade out at the same time.
constexpr std::size_t maxFadingStates = 4;

}  // namespace

ENGINE_REGISTER_TYPE(Animator);

void Animator::Describe(TypeBuilder<Animator>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(Animator, controller_, speed, keepsStateWhileInactive);
}

void Animator::SetController(const Ref<AnimatorController>& controller) {
  controller_ = controller;
  Restart();
}

const std::vector<AnimatorController::Parameter>& Animator::GetParameters() const {
  static const std::vector<AnimatorController::Parameter> none;
  return controller_ ? controller_->parameters : none;
}

double Animator::GetValue(int id) const {
  const std::vector<AnimatorController::Parameter>& parameters = GetParameters();
  for (std::size_t index = 0; index < parameters.size(); ++index) {
    if (parameters[index].id == id) {
      return GetValueAt(index);
    }
  }
  return 0;
}

double Animator::GetValueAt(std::size_t index) const {
  return index < values_.size() ? values_[index] : controller_->parameters[index].value;
}

void Animator::SetValue(int id, double value) {
  const std::vector<AnimatorController::Parameter>& parameters = GetParameters();
  for (std::size_t index = 0; index < parameters.size(); ++index) {
    if (parameters[index].id == id) {
      while (values_.size() < parameters.size()) {
        values_.push_back(parameters[values_.size()].value);
      }
      values_[index] = value;
      return;
    }
  }
}

void Animator::Restart() {
  values_.clear();
  // Don't clear the layers here, because Advance may still be using them: a clip can deactivate its
  // own object, which calls this function.
  needsRestart_ = true;
}

void Animator::Prepare() {
  const std::size_t count = controller_ ? controller_->layers.size() : 0;
  if (needsRestart_ || layers_.size() != count) {
    needsRestart_ = false;
    layers_.assign(count, Layer());
    for (std::size_t index = 0; index < count; ++index) {
      layers_[index].bindings.resize(controller_->layers[index].states.size());
    }
  }
}

bool Animator::Play(std::string_view state, std::size_t layer, float normalisedTime) {
  Prepare();
  if (layer >= layers_.size()) {
    return false;
  }
  const std::vector<AnimatorController::State>& states = controller_->layers[layer].states;
  for (std::size_t index = 0; index < states.size(); ++index) {
    if (states[index].name == state) {
      Enter(layers_[layer], index, normalisedTime, 0);
      return true;
    }
  }
  return false;
}

float Animator::GetNormalisedTime(std::size_t layer) const {
  return needsRestart_ || layer >= layers_.size()
             ? 0
             : static_cast<float>(layers_[layer].currentState.timesPlayed);
}

std::string_view Animator::GetStateName(std::size_t layer) const {
  if (!controller_ || layer >= controller_->layers.size()) {
    return {};
  }
  const bool isAtStart = needsRestart_ || layer >= layers_.size();
  return controller_->layers[layer].states[isAtStart ? 0 : layers_[layer].currentState.state].name;
}

Ref<Transform> Animator::FindBone(HumanBone bone) const {
  const std::string name = GetEnumerationName(bone);
  Ref<Transform> found;
  GetSceneObject()->VisitTree(Inactive::Include, [&](const SceneObject& object) {
    if (object.GetName() == name) {
      found = object.GetTransform();
    }
    return static_cast<bool>(found);
  });
  return found;
}

void Animator::OnDisabled() {
  if (GetSceneObject()->IsActiveInHierarchy()) {
    return;
  }
  if (!keepsStateWhileInactive) {
    Restart();
  }
  // Look up the animated objects again later, because they may change while this object is
  // inactive.
  for (Layer& layer : layers_) {
    std::fill(layer.bindings.begin(), layer.bindings.end(), nullptr);
  }
}

void Animator::OnAnimate() {
  Advance(GetService<FrameTime>().deltaTime);
}

void Animator::Advance(float seconds) {
  Prepare();
  std::vector<AnimationClip::Event> events;
  std::vector<std::shared_ptr<AnimatorStateBehaviour>> behaviours;
  for (std::size_t index = 0; index < layers_.size(); ++index) {
    Layer& layer = layers_[index];
    const AnimatorController::Layer& plan = controller_->layers[index];
    const double previousTimesPlayed = layer.currentState.hasStarted
                                           ? layer.currentState.timesPlayed
                                           : layer.currentState.timesPlayed + justBeforeStart;
    AdvanceState(layer.currentState, plan.states[layer.currentState.state], seconds * speed,
                 &events);
    Fade(layer, plan, seconds * speed);
    const auto collectBehaviours = [&] {
      if (std::exchange(layer.entered, false)) {
        const auto& entered = plan.states[layer.currentState.state].behaviours;
        behaviours.insert(behaviours.end(), entered.begin(), entered.end());
      }
    };
    collectBehaviours();
    FollowTransitions(layer, plan, previousTimesPlayed);
    collectBehaviours();
  }

  // Keep a reference, because the code that is called below may change or destroy this animator.
  const Ref<Animator> self(this);
  for (std::size_t index = 0; index < layers_.size() && !needsRestart_; ++index) {
    const Playing currentState = layers_[index].currentState;
    for (std::size_t earlier = 0; index < layers_.size() && earlier < layers_[index].before.size();
         ++earlier) {
      Sample(index, layers_[index].before[earlier]);
    }
    Sample(index, currentState);
  }
  for (const std::shared_ptr<AnimatorStateBehaviour>& behaviour : behaviours) {
    if (behaviour != nullptr && self) {
      CatchAndLog(self, [&] { behaviour->OnStateEntered(*this); });
    }
  }
  RaiseEvents(*GetSceneObject(), std::move(events));
}

double Animator::GetPlaybackSpeed(const AnimatorController::State& state) const {
  return state.speed * (state.speedParameterIndex ? GetValueAt(*state.speedParameterIndex) : 1);
}

void Animator::AdvanceState(Playing& playing, const AnimatorController::State& state,
                            double seconds, std::vector<AnimationClip::Event>* events) const {
  const double length = GetLength(state);
  const double pace = GetPlaybackSpeed(state);
  const double before = playing.timesPlayed;
  playing.timesPlayed =
      length > 0 ? before + std::abs(pace) * seconds / length : std::max(1.0, before);
  if (events != nullptr && state.clip && pace > 0) {
    state.clip->FindEvents((playing.hasStarted ? before : before + justBeforeStart) * length,
                           playing.timesPlayed * length, *events);
  }
  playing.hasStarted = true;
}

void Animator::Fade(Layer& layer, const AnimatorController::Layer& plan, float seconds) const {
  if (layer.before.empty()) {
    return;
  }
  layer.currentState.weight += std::abs(seconds) / layer.fadeDuration;
  if (layer.currentState.weight >= 1) {
    layer.currentState.weight = 1;
    layer.before.clear();
  }
  for (Playing& playing : layer.before) {
    AdvanceState(playing, plan.states[playing.state], seconds, nullptr);
  }
}

void Animator::FollowTransitions(Layer& layer, const AnimatorController::Layer& plan,
                                 double previousTimesPlayed) {
  for (const std::size_t index : plan.exits[layer.currentState.state]) {
    const AnimatorController::Transition& transition = plan.transitions[index];
    if (!IsAllowed(transition, layer.currentState, plan.states[layer.currentState.state],
                   previousTimesPlayed)) {
      continue;
    }
    for (const AnimatorController::Condition& condition : transition.conditions) {
      const AnimatorController::Parameter& parameter =
          controller_->parameters[condition.parameterIndex];
      if (parameter.type == AnimatorController::ParameterType::Trigger) {
        SetValue(parameter.id, 0);
      }
    }
    Enter(layer, transition.toIndex, 0, transition.duration);
    return;
  }
}

bool Animator::IsAllowed(const AnimatorController::Transition& transition, const Playing& playing,
                         const AnimatorController::State& state, double previousTimesPlayed) const {
  bool isTriggered = false;
  for (const AnimatorController::Condition& condition : transition.conditions) {
    if (!Holds(condition.comparison, GetValueAt(condition.parameterIndex), condition.value)) {
      return false;
    }
    isTriggered |= controller_->parameters[condition.parameterIndex].type ==
                   AnimatorController::ParameterType::Trigger;
  }
  if (!transition.fromIndex && transition.toIndex == playing.state && !isTriggered) {
    return false;
  }
  if (!transition.exitTime) {
    return true;
  }
  const double exitTime = *transition.exitTime;
  if (state.clip && state.clip->loops) {
    return playing.timesPlayed >= exitTime &&
           std::floor(playing.timesPlayed - exitTime) > std::floor(previousTimesPlayed - exitTime);
  }
  return playing.timesPlayed >= exitTime;
}

void Animator::Enter(Layer& layer, std::size_t state, double timesPlayed, float fadeDuration) {
  if (fadeDuration > 0) {
    if (layer.before.size() == maxFadingStates) {
      layer.before.erase(layer.before.begin());
      layer.before.front().weight = 1;
    }
    layer.before.push_back(layer.currentState);
  } else {
    layer.before.clear();
  }
  layer.currentState = {state, timesPlayed, false, layer.before.empty() ? 1.0f : 0.0f};
  layer.fadeDuration = fadeDuration;
  layer.entered = true;
}

void Animator::Sample(std::size_t layerIndex, Playing playing) {
  if (needsRestart_ || layerIndex >= layers_.size()) {
    return;
  }
  const AnimatorController::State& state = controller_->layers[layerIndex].states[playing.state];
  if (!state.clip) {
    return;
  }
  std::shared_ptr<const ClipBinding>& known = layers_[layerIndex].bindings[playing.state];
  if (known == nullptr) {
    known = std::make_shared<const ClipBinding>(state.clip, *GetSceneObject());
  }
  double part = state.clip->loops ? playing.timesPlayed - std::floor(playing.timesPlayed)
                                  : std::min(playing.timesPlayed, 1.0);
  if (GetPlaybackSpeed(state) < 0) {
    part = 1 - part;
  }
  const std::shared_ptr<const ClipBinding> binding = known;
  binding->Sample(static_cast<float>(part * state.clip->length), playing.weight);
}

}  // namespace engine
