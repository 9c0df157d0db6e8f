#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "framework/ui/binding/animation/ui_animate_populator_single_clip.h"
#include "framework/ui/binding/selectors/selector_animator.h"
#include "framework/ui/binding/ui_selector_populator.h"

// Selectors that move something.
namespace Brumbold::Ui {

// Plays the clip of the state: with a clip player, or as the clip of an animate populator, whose
// node then says how far it is.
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
  // Otherwise the player leaves out the first state, and each that follows one without a clip.
  bool animateAtStartup_ = true;
  State* currentState_ = nullptr;
  bool playing_ = false;
  engine::Subscription nextChange_;
};

// Sets a boolean for each of the states that a selector is in at once. The change has ended when an
// event "Trigger" has come for each state that was entered or left, with its name.
class UiSelectorPopulatorAnimator final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    // Otherwise the state is one of the default animator's.
    engine::Ref<SelectorAnimator> selectorAnimator;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorAnimator>& type);

  void Trigger(const std::string& state);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  const State* FindNamed(std::string_view name) const;
  void SetActive(const std::string& name, bool isActive) const;

  engine::Ref<engine::Animator> defaultAnimator_;
  std::vector<State> stateList_;
  std::optional<std::string> previousState_;
  std::vector<std::string> previousStateSet_;
  std::vector<std::string> waitingStateSet_;
  std::string previousWaitingStates_;
};

// Sets several booleans for each state, and leaves them when no state matches.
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
