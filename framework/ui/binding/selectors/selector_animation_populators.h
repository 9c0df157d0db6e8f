#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "framework/ui/binding/animation/ui_animate_populator_single_clip.h"
#include "framework/ui/binding/selectors/selector_animator.h"
#include "framework/ui/binding/ui_selector_populator.h"

// UI components that play animations when the state of a selector changes. A selector is a data
// node with several named states.
namespace Brumbold::Ui {

// Plays an animation clip when the selector's state changes. If animateSingleClip_ is set, that
// component shows the clip, and its data node controls the playback.
class UiSelectorPopulatorAnimation final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    engine::Ref<engine::AnimationClip> animation;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorAnimation>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  void EnterState(const std::string& name);
  void Play(const State& state);
  void OnSingleClipStateChanged();
  void ReportComplete();

  std::vector<State> stateList_;
  engine::Ref<engine::ClipPlayer> animationObject_;
  engine::Ref<UiAnimatePopulatorSingleClip> animateSingleClip_;
  // Whether animationObject_ also plays a clip for the selector's first state.
  bool animateAtStartup_ = true;
  State* currentState_ = nullptr;
  // Whether animationObject_ plays a clip whose end hasn't been reported yet.
  bool playing_ = false;
  engine::Subscription stateChangeSubscription_;
};

// Passes the state of a selector to animators. Each state has a boolean parameter, which is true
// while the selector is in this state. The selector can be in several states at the same time.
class UiSelectorPopulatorAnimator final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    // Provides the animator for this state. If empty, defaultAnimator_ is used.
    engine::Ref<SelectorAnimator> selectorAnimator;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorAnimator>& type);

  // Called by animations, with the name of a state that the selector has entered or left. The
  // change of state ends when Trigger has been called for each of these states.
  void Trigger(const std::string& state);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  const State* FindLastState(std::string_view name) const;
  // Returns the names of the states in `stateString` that are in stateList_, without duplicates.
  std::vector<std::string> GetKnownStates(std::string_view stateString) const;
  // Sets the animator parameter that belongs to this state.
  void SetActive(const std::string& state, bool isActive) const;
  // Reports that the selector is entering or leaving these states.
  void StartChange(const std::vector<std::string>& changedStates);

  engine::Ref<engine::Animator> defaultAnimator_;
  std::vector<State> stateList_;
  // The selector's state string in the last refresh, and those of its states that are in
  // stateList_.
  std::optional<std::string> previousState_;
  std::vector<std::string> activeStates_;
  // The states that the selector has entered or left, and for which Trigger hasn't been called yet.
  std::vector<std::string> waitingStates_;
  // The same states, as they were when the change started, separated by commas.
  std::string changingStates_;
};

// Sets boolean parameters of an animator when the selector's state changes. stateList_ contains the
// parameters for each state. If a state has no entry, the parameters stay unchanged.
class UiSelectorPopulatorBoolAnimator final : public UiSelectorPopulator {
 public:
  struct AnimationTrigger {
    static void Describe(engine::TypeBuilder<AnimationTrigger>& type);

    std::string parameter;
    bool parameterState = false;
  };
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    std::vector<AnimationTrigger> animatorTriggers;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorBoolAnimator>& type);

 protected:
  void Refresh() override;

 private:
  std::vector<State> stateList_;
  engine::Ref<engine::Animator> animator_;
  const State* currentState_ = nullptr;
};

}  // namespace Brumbold::Ui
