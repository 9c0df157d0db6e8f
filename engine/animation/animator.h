#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animator_controller.h"
#include "engine/animation/human_bone.h"
#include "engine/scene/component.h"

namespace engine {

class ClipBinding;

// Plays the clips of an AnimatorController. Other code sets parameters, which decide when the
// animator moves on to another state. Like ClipPlayer, it runs after the routines (coroutines) and
// before all OnLateFrame hooks.
class Animator final : public Component {
 public:
  static void Describe(TypeBuilder<Animator>& type);

  // A parameter's ID is a hash of its name.
  static constexpr int GetParameterId(std::string_view name) {
    std::uint32_t hash = 2166136261u;
    for (const char character : name) {
      hash = (hash ^ static_cast<std::uint8_t>(character)) * 16777619u;
    }
    return static_cast<int>(hash);
  }

  // Lets the methods below accept a parameter's name or its ID.
  class ParameterId {
   public:
    constexpr ParameterId(int id) : id_(id) {}                                        // NOLINT
    constexpr ParameterId(std::string_view name) : id_(GetParameterId(name)) {}       // NOLINT
    constexpr ParameterId(const char* name) : ParameterId(std::string_view(name)) {}  // NOLINT
    ParameterId(const std::string& name) : ParameterId(std::string_view(name)) {}     // NOLINT

    constexpr operator int() const { return id_; }  // NOLINT

   private:
    int id_;
  };

  const Ref<AnimatorController>& GetController() const { return controller_; }
  // Restarts the animator with the new controller.
  void SetController(const Ref<AnimatorController>& controller);

  // Returns the controller's parameters; none if there is no controller.
  const std::vector<AnimatorController::Parameter>& GetParameters() const;

  // A parameter that the controller does not have reads as 0 or false, and setting it does nothing.
  // These methods convert between the types: a boolean is 0 or 1.
  bool GetBool(ParameterId parameter) const { return GetValue(parameter) != 0; }
  void SetBool(ParameterId parameter, bool value) { SetValue(parameter, value ? 1 : 0); }
  float GetFloat(ParameterId parameter) const { return static_cast<float>(GetValue(parameter)); }
  void SetFloat(ParameterId parameter, float value) { SetValue(parameter, value); }
  int GetInteger(ParameterId parameter) const { return static_cast<int>(GetValue(parameter)); }
  void SetInteger(ParameterId parameter, int value) { SetValue(parameter, value); }
  // The trigger stays set until a transition uses it.
  void SetTrigger(ParameterId parameter) { SetValue(parameter, 1); }
  void ResetTrigger(ParameterId parameter) { SetValue(parameter, 0); }

  // Enters the state at once. Returns false if there is no such layer or state.
  bool Play(std::string_view state, std::size_t layer = 0, float normalisedTime = 0);
  // Advances the animation by this time and applies the new pose to the object. Called
  // automatically in every frame.
  void Advance(float seconds);

  // How many times the layer's current state has played, for example 2.5 times. Keeps growing after
  // a clip that does not loop has ended. 0 if there is no such layer.
  float GetNormalisedTime(std::size_t layer = 0) const;
  // Empty for a layer that does not exist.
  std::string_view GetStateName(std::size_t layer = 0) const;

  // Empty if the figure has no such bone.
  Ref<Transform> FindBone(HumanBone bone) const;

  void OnDisabled() override;
  void OnAnimate() override;

  float speed = 1;
  // Whether states and parameters are kept while the object is inactive. If false, they are reset.
  // Disabling only the animator never resets them.
  bool keepsStateWhileInactive = false;

 private:
  struct Playing {
    std::size_t state = 0;
    double timesPlayed = 0;
    // False until the state's first update, which must also raise the events at the very beginning
    // of the clip.
    bool hasStarted = false;
    // How far the fade from the previous state has come, from 0 to 1.
    float weight = 1;

    // The next update raises all events after this point, counted like `timesPlayed`.
    double GetReachedPoint() const;
  };
  struct Layer {
    Playing currentState;
    // Earlier states that are still fading out. There can be several, because a state can be left
    // before it has completely faded in.
    std::vector<Playing> before;
    float fadeDuration = 0;
    // Whether a new state has been entered, so that OnStateEntered must still be called on its
    // behaviours.
    bool entered = true;
    // For each state, its clip with the members that the clip animates. Null until the state is
    // first played.
    std::vector<std::shared_ptr<const ClipBinding>> bindings;
  };

  double GetValue(int id) const;
  void SetValue(int id, double value);
  double GetValueAt(std::size_t index) const;
  // Resets the parameters at once, and the states at the next call of Prepare.
  void Restart();
  // Creates the layers if they are missing or must be reset.
  void Prepare();

  using Behaviours = std::vector<std::shared_ptr<AnimatorStateBehaviour>>;

  double GetPlaybackSpeed(const AnimatorController::State& state) const;
  void AdvanceLayer(Layer& layer, const AnimatorController::Layer& plan, float seconds,
                    std::vector<AnimationClip::Event>& events, Behaviours& enteredBehaviours);
  static void CollectEnteredBehaviours(Layer& layer, const AnimatorController::Layer& plan,
                                       Behaviours& enteredBehaviours);
  // `events` may be nullptr.
  void AdvanceState(Playing& playing, const AnimatorController::State& state, double seconds,
                    std::vector<AnimationClip::Event>* events) const;
  void Fade(Layer& layer, const AnimatorController::Layer& plan, float seconds) const;
  void FollowTransitions(Layer& layer, const AnimatorController::Layer& plan, double previousPoint);
  bool IsAllowed(const AnimatorController::Transition& transition, const Playing& playing,
                 const AnimatorController::State& state, double previousPoint) const;
  static void Enter(Layer& layer, std::size_t state, double timesPlayed, float fadeDuration);
  // Sets the animated members to the current poses of all layers.
  void ApplyPoses();
  void Sample(std::size_t layerIndex, Playing playing);

  Ref<AnimatorController> controller_;
  // The values of the controller's parameters, in the same order. Empty until a parameter is set.
  std::vector<double> values_;
  // Empty until the first call of Play or Advance.
  std::vector<Layer> layers_;
  bool needsRestart_ = false;
};

}  // namespace engine
