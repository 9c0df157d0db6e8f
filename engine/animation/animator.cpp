#include "engine/animation/animator.h"

#include <algorithm>
#include <cmath>
#include <optional>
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

// Returns the length in seconds. A state without a clip lasts one second.
float GetLength(const AnimatorController::State& state) {
  return state.clip ? state.clip->length : 1;
}

std::optional<std::size_t> FindParameter(
    const std::vector<AnimatorController::Parameter>& parameters, int id) {
  for (std::size_t index = 0; index < parameters.size(); ++index) {
    if (parameters[index].id == id) {
      return index;
    }
  }
  return std::nullopt;
}

// A new state counts as having reached a point slightly before its start, so that events at the
// very start are still raised.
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
  const std::optional<std::size_t> index = FindParameter(GetParameters(), id);
  return index ? GetValueAt(*index) : 0;
}

double Animator::GetValueAt(std::size_t index) const {
  return index < values_.size() ? values_[index] : controller_->parameters[index].value;
}

void Animator::SetValue(int id, double value) {
  const std::vector<AnimatorController::Parameter>& parameters = GetParameters();
  const std::optional<std::size_t> index = FindParameter(parameters, id);
  if (!index) {
    return;
  }
  // `values_` is empty until the first parameter is set. Start with the initial values.
  while (values_.size() < parameters.size()) {
    values_.push_back(parameters[values_.size()].value);
  }
  values_[*index] = value;
}

void Animator::Restart() {
  values_.clear();
  // Don't clear the layers here, because Advance may still be using them: a clip can deactivate its
  // own object, which calls this function.
  needsRestart_ = true;
}

void Animator::Prepare() {
  const std::size_t count = controller_ ? controller_->layers.size() : 0;
  if (!needsRestart_ && layers_.size() == count) {
    return;
  }
  needsRestart_ = false;
  layers_.assign(count, Layer());
  for (std::size_t index = 0; index < count; ++index) {
    layers_[index].bindings.resize(controller_->layers[index].states.size());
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
      constexpr float fadeDuration = 0;
      Enter(layers_[layer], index, normalisedTime, fadeDuration);
      return true;
    }
  }
  return false;
}

float Animator::GetNormalisedTime(std::size_t layer) const {
  if (needsRestart_ || layer >= layers_.size()) {
    return 0;
  }
  return static_cast<float>(layers_[layer].currentState.timesPlayed);
}

std::string_view Animator::GetStateName(std::size_t layer) const {
  if (!controller_ || layer >= controller_->layers.size()) {
    return {};
  }
  // Before the next call of Prepare, the layer is about to start in its first state.
  const bool isAboutToStart = needsRestart_ || layer >= layers_.size();
  const std::size_t state = isAboutToStart ? 0 : layers_[layer].currentState.state;
  return controller_->layers[layer].states[state].name;
}

Ref<Transform> Animator::FindBone(HumanBone bone) const {
  const std::string name = GetEnumerationName(bone);
  Ref<Transform> found;
  GetSceneObject()->VisitTree(Inactive::Include, [&](const SceneObject& object) {
    if (object.GetName() != name) {
      return false;
    }
    found = object.GetTransform();
    return true;  // Stops the search.
  });
  return found;
}

void Animator::OnDisabled() {
  if (GetSceneObject()->IsActiveInHierarchy()) {
    return;  // Only the animator was disabled, which just pauses it.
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
  Behaviours enteredBehaviours;
  for (std::size_t index = 0; index < layers_.size(); ++index) {
    AdvanceLayer(layers_[index], controller_->layers[index], seconds * speed, events,
                 enteredBehaviours);
  }

  // The code that is called below may destroy this animator. Its memory stays valid until the next
  // frame, but its behaviours must no longer run. The events are still raised, because they are for
  // all components of the object.
  const Ref<Animator> self(this);
  ApplyPoses();
  for (const std::shared_ptr<AnimatorStateBehaviour>& behaviour : enteredBehaviours) {
    if (behaviour != nullptr && self) {
      CatchAndLog(self, [&] { behaviour->OnStateEntered(*this); });
    }
  }
  RaiseEvents(*GetSceneObject(), std::move(events));
}

void Animator::ApplyPoses() {
  // Sample calls setters, which may change this animator. So check the number of layers and states
  // in every round.
  for (std::size_t index = 0; index < layers_.size() && !needsRestart_; ++index) {
    const Playing currentState = layers_[index].currentState;
    // Apply the earlier states first, so that each later state blends over them.
    for (std::size_t earlier = 0; index < layers_.size() && earlier < layers_[index].before.size();
         ++earlier) {
      Sample(index, layers_[index].before[earlier]);
    }
    Sample(index, currentState);
  }
}

void Animator::AdvanceLayer(Layer& layer, const AnimatorController::Layer& plan, float seconds,
                            std::vector<AnimationClip::Event>& events,
                            Behaviours& enteredBehaviours) {
  const double previousPoint = layer.currentState.GetReachedPoint();
  AdvanceState(layer.currentState, plan.states[layer.currentState.state], seconds, &events);
  Fade(layer, plan, seconds);
  // The current state may be new, because the animator has just started or Play was called. A
  // transition may then enter another one in the same update.
  CollectEnteredBehaviours(layer, plan, enteredBehaviours);
  FollowTransitions(layer, plan, previousPoint);
  CollectEnteredBehaviours(layer, plan, enteredBehaviours);
}

void Animator::CollectEnteredBehaviours(Layer& layer, const AnimatorController::Layer& plan,
                                        Behaviours& enteredBehaviours) {
  if (!layer.entered) {
    return;
  }
  layer.entered = false;
  const Behaviours& entered = plan.states[layer.currentState.state].behaviours;
  enteredBehaviours.insert(enteredBehaviours.end(), entered.begin(), entered.end());
}

double Animator::Playing::GetReachedPoint() const {
  return hasStarted ? timesPlayed : timesPlayed + justBeforeStart;
}

double Animator::GetPlaybackSpeed(const AnimatorController::State& state) const {
  return state.speed * (state.speedParameterIndex ? GetValueAt(*state.speedParameterIndex) : 1);
}

void Animator::AdvanceState(Playing& playing, const AnimatorController::State& state,
                            double seconds, std::vector<AnimationClip::Event>* events) const {
  const double length = GetLength(state);
  const double pace = GetPlaybackSpeed(state);
  const double previousPoint = playing.GetReachedPoint();
  if (length > 0) {
    // This also grows if the clip plays backwards. Sample then mirrors the time.
    playing.timesPlayed += std::abs(pace) * seconds / length;
  } else {
    // A clip without a length has ended as soon as it starts.
    playing.timesPlayed = std::max(1.0, playing.timesPlayed);
  }
  // A clip that plays backwards raises no events.
  if (events != nullptr && state.clip && pace > 0) {
    state.clip->FindEvents(previousPoint * length, playing.timesPlayed * length, *events);
  }
  playing.hasStarted = true;
}

void Animator::Fade(Layer& layer, const AnimatorController::Layer& plan, float seconds) const {
  if (layer.before.empty()) {
    return;
  }
  // The time is negative if the animator plays backwards, but the fade must still go on.
  layer.currentState.weight += std::abs(seconds) / layer.fadeDuration;
  if (layer.currentState.weight >= 1) {
    layer.currentState.weight = 1;
    layer.before.clear();
  }
  for (Playing& playing : layer.before) {
    // The earlier states keep moving while they fade out, but raise no more events.
    AdvanceState(playing, plan.states[playing.state], seconds, nullptr);
  }
}

void Animator::FollowTransitions(Layer& layer, const AnimatorController::Layer& plan,
                                 double previousPoint) {
  for (const std::size_t index : plan.exits[layer.currentState.state]) {
    const AnimatorController::Transition& transition = plan.transitions[index];
    if (!IsAllowed(transition, layer.currentState, plan.states[layer.currentState.state],
                   previousPoint)) {
      continue;
    }
    // Reset the triggers, so that each of them starts only one transition.
    for (const AnimatorController::Condition& condition : transition.conditions) {
      const AnimatorController::Parameter& parameter =
          controller_->parameters[condition.parameterIndex];
      if (parameter.type == AnimatorController::ParameterType::Trigger) {
        SetValue(parameter.id, 0);
      }
    }
    constexpr double timesPlayed = 0;
    Enter(layer, transition.toIndex, timesPlayed, transition.duration);
    return;
  }
}

bool Animator::IsAllowed(const AnimatorController::Transition& transition, const Playing& playing,
                         const AnimatorController::State& state, double previousPoint) const {
  bool isTriggered = false;
  for (const AnimatorController::Condition& condition : transition.conditions) {
    if (!Holds(condition.comparison, GetValueAt(condition.parameterIndex), condition.value)) {
      return false;
    }
    isTriggered |= controller_->parameters[condition.parameterIndex].type ==
                   AnimatorController::ParameterType::Trigger;
  }
  // Only a trigger may restart the current state. Other conditions can stay true, and would restart
  // it in every frame.
  const bool startsInAnyState = !transition.fromIndex.has_value();
  if (startsInAnyState && transition.toIndex == playing.state && !isTriggered) {
    return false;
  }
  if (!transition.exitTime) {
    return true;
  }
  const double exitTime = *transition.exitTime;
  if (playing.timesPlayed < exitTime) {
    return false;
  }
  if (state.clip && state.clip->loops) {
    // Every loop reaches the exit time once. Only allow the transition in an update that does so.
    return std::floor(playing.timesPlayed - exitTime) > std::floor(previousPoint - exitTime);
  }
  return true;
}

void Animator::Enter(Layer& layer, std::size_t state, double timesPlayed, float fadeDuration) {
  const bool fadesIn = fadeDuration > 0;
  if (fadesIn) {
    if (layer.before.size() == maxFadingStates) {
      layer.before.erase(layer.before.begin());
      // The oldest state is the pose that all others blend over, so it needs the full weight.
      layer.before.front().weight = 1;
    }
    layer.before.push_back(layer.currentState);
  } else {
    layer.before.clear();
  }
  layer.currentState = {
      .state = state, .timesPlayed = timesPlayed, .weight = fadesIn ? 0.0f : 1.0f};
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
  std::shared_ptr<const ClipBinding>& storedBinding = layers_[layerIndex].bindings[playing.state];
  if (storedBinding == nullptr) {
    storedBinding = std::make_shared<const ClipBinding>(state.clip, *GetSceneObject());
  }
  // Keep the binding alive while it sets the animated members, because a setter may deactivate this
  // object, which clears `storedBinding`.
  const std::shared_ptr<const ClipBinding> binding = storedBinding;

  double playedPart = state.clip->loops ? playing.timesPlayed - std::floor(playing.timesPlayed)
                                        : std::min(playing.timesPlayed, 1.0);
  const bool playsBackwards = GetPlaybackSpeed(state) < 0;
  if (playsBackwards) {
    playedPart = 1 - playedPart;
  }
  binding->Sample(static_cast<float>(playedPart * state.clip->length), playing.weight);
}

}  // namespace engine
