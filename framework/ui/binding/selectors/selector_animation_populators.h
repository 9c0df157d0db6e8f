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

// Plays the clip that belongs to the selector's state. If animateSingleClip_ is set, only passes
// the clip to that component, whose data node then controls the playback.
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
  void Play(const State& state);
  void ReportComplete();

  std::vector<State> stateList_;
  engine::Ref<engine::ClipPlayer> animationObject_;
  engine::Ref<UiAnimatePopulatorSingleClip> animateSingleClip_;
  // Whether animationObject_ also plays the clip of the selector's first state. A state counts as
  // the first one if the state before it has no entry in stateList_.
  bool animateAtStartup_ = true;
  State* currentState_ = nullptr;
  bool playing_ = false;
  engine::Subscription stateChangeSubscription_;
};

// For selectors that can be in several states at the same time. Each state has a boolean parameter
// in an animator, which is true while the selector is in that state.
//
// When a state is entered or left, its animation must call "Trigger" with the name of the state.
// The change of state ends when all animations have done so.
class UiSelectorPopulatorAnimator final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    // The component with the animator that has this state's parameter. If empty, defaultAnimator_
    // is used.
    engine::Ref<SelectorAnimator> selectorAnimator;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorAnimator>& type);

  void Trigger(const std::string& state);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  const State* FindLastState(std::string_view name) const;
  void SetActive(const std::string& name, bool isActive) const;

  engine::Ref<engine::Animator> defaultAnimator_;
  std::vector<State> stateList_;
  std::optional<std::string> previousState_;
  std::vector<std::string> previousStateSet_;
  std::vector<std::string> waitingStateSet_;
  std::string changingStates_;
};

// Sets several boolean parameters of an animator for each state. If a state has no entry, the
// parameters stay unchanged.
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
