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

// Plays the clip of one state after the other, as the parameters say that others set here. Like the
// clip player's, its turn comes after the routines and before all late callbacks.
class Animator final : public Component {
 public:
  static void Describe(TypeBuilder<Animator>& type);

  // Parameters go by the number that belongs to their name.
  static constexpr int GetParameterId(std::string_view name) {
    std::uint32_t hash = 2166136261u;
    for (const char character : name) {
      hash = (hash ^ static_cast<std::uint8_t>(character)) * 16777619u;
    }
    return static_cast<int>(hash);
  }

  // A parameter by its name or number.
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
  // Begins anew with it.
  void SetController(const Ref<AnimatorController>& controller);

  // In the controller's order; none without a controller.
  const std::vector<AnimatorController::Parameter>& GetParameters() const;

  // Setting a parameter that the controller does not have does nothing; it reads as 0 or false. A
  // parameter may be used as another kind than its own: a boolean is 0 or 1.
  bool GetBool(ParameterId parameter) const { return GetValue(parameter) != 0; }
  void SetBool(ParameterId parameter, bool value) { SetValue(parameter, value ? 1 : 0); }
  float GetFloat(ParameterId parameter) const { return static_cast<float>(GetValue(parameter)); }
  void SetFloat(ParameterId parameter, float value) { SetValue(parameter, value); }
  int GetInteger(ParameterId parameter) const { return static_cast<int>(GetValue(parameter)); }
  void SetInteger(ParameterId parameter, int value) { SetValue(parameter, value); }
  // Stays set until a transition answers it.
  void SetTrigger(ParameterId parameter) { SetValue(parameter, 1); }
  void ResetTrigger(ParameterId parameter) { SetValue(parameter, 0); }

  // Enters the state at once. False when there is no such layer or state.
  bool Play(std::string_view state, std::size_t layer = 0, float normalisedTime = 0);
  // Goes on by that time and sets the pose, as each frame does.
  void Advance(float seconds);

  // How often the layer's state has played through, with the part of the present round; it goes on
  // growing past 1 at a clip's end. 0 for a layer that does not exist.
  float GetNormalisedTime(std::size_t layer = 0) const;
  // Empty for a layer that does not exist.
  std::string_view GetStateName(std::size_t layer = 0) const;

  // Empty when the figure has no such part.
  Ref<Transform> FindBone(HumanBone bone) const;

  void OnDisabled() override;
  void OnAnimate() override;

  float speed = 1;
  // Otherwise states and parameters begin anew when the object was inactive. Switching off the
  // animator alone only holds it.
  bool keepsStateWhileInactive = false;

 private:
  struct Playing {
    std::size_t state = 0;
    double rounds = 0;
    // False until the first step, which also raises the events at the start.
    bool begun = false;
    // How far its pose has taken the place of the one before.
    float weight = 1;
  };
  struct Layer {
    Playing now;
    // Whose pose turns into the present one's. Several when a state was left while it was still
    // coming: what was seen of it stays in the mixture.
    std::vector<Playing> before;
    float fadeDuration = 0;
    // The behaviours of the present state have not been told yet.
    bool entered = true;
    // By state; made when one is first played.
    std::vector<std::shared_ptr<const ClipBinding>> bindings;
  };

  double GetValue(int id) const;
  void SetValue(int id, double value);
  double GetValueAt(std::size_t index) const;
  void Restart();
  void Prepare();

  double GetPace(const AnimatorController::State& state) const;
  void Move(Playing& playing, const AnimatorController::State& state, double seconds,
            std::vector<AnimationClip::Event>* events) const;
  void Fade(Layer& layer, const AnimatorController::Layer& plan, float seconds) const;
  void FollowTransitions(Layer& layer, const AnimatorController::Layer& plan, double roundsBefore);
  bool IsAllowed(const AnimatorController::Transition& transition, const Playing& playing,
                 const AnimatorController::State& state, double roundsBefore) const;
  static void Enter(Layer& layer, std::size_t state, double rounds, float fadeDuration);
  void Sample(std::size_t layerIndex, Playing playing);

  Ref<AnimatorController> controller_;
  // By the controller's parameters; empty until one is set.
  std::vector<double> values_;
  // Empty until the first step.
  std::vector<Layer> layers_;
  bool restarts_ = false;
};

}  // namespace engine
