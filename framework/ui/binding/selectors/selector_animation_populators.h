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

// Plays the clip that belongs to the selector's state. If animateSingleClip_ is set, that component
// shows the clip instead, and its node controls the playback position.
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
  // Whether to animate the first state, and states that follow a state without a clip. Only used
  // with animationObject_.
  bool animateAtStartup_ = true;
  State* currentState_ = nullptr;
  bool playing_ = false;
  engine::Subscription stateChangeSubscription_;
};

// For selectors that can be in several states at the same time. Each state has a boolean parameter
// in an animator, which is true while the selector is in that state. A change of state ends when
// the animations have called "Trigger" with the name of each state that was entered or left.
class UiSelectorPopulatorAnimator final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    // If empty, the parameter is set on defaultAnimator_.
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
