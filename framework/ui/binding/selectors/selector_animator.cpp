/*
 * Forwards Trigger calls from animations to the UiSelectorPopulatorAnimator that has registered
 * itself with Initialise.
 */
#include "framework/ui/binding/selectors/selector_animator.h"

#include "engine/type/type_builder.h"
#include "framework/ui/binding/selectors/selector_animation_populators.h"

namespace Brumbold::Ui {

void SelectorAnimator::Describe(engine::TypeBuilder<SelectorAnimator>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(SelectorAnimator, animator_);
  type.Method("Trigger", &SelectorAnimator::Trigger);
}

ENGINE_REGISTER_TYPE(SelectorAnimator);

void SelectorAnimator::Trigger(const std::string& state) {
  // Triggers that arrive before an owner is set are dropped.
  if (owner_) {
    owner_->Trigger(state);
  }
}

}  // namespace Brumbold::Ui
