#pragma once

#include <string>

#include "engine/animation/animator.h"

namespace Brumbold::Ui {

class UiSelectorPopulatorAnimator;

// Passes events from the animations of a selector's state to the UiSelectorPopulatorAnimator that
// plays these animations.
class SelectorAnimator final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SelectorAnimator>& type);

  const engine::Ref<engine::Animator>& GetAnimator() const { return animator_; }
  void Initialise(const engine::Ref<UiSelectorPopulatorAnimator>& owner) { owner_ = owner; }

  // Called by animations, with the name of a state.
  void Trigger(const std::string& state);

 private:
  engine::Ref<engine::Animator> animator_;
  engine::Ref<UiSelectorPopulatorAnimator> owner_;
};

}  // namespace Brumbold::Ui
