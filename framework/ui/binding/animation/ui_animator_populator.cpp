/*
 * Forwards values assigned in a data node to an animator, and tells the node when the animator's
 * state has played to its end. Setup connects the node's slots to the animator, so triggers,
 * parameters and speed reach it as they are assigned. Refresh polls the playback time to detect
 * the end.
 */
#include "framework/ui/binding/animation/ui_animator_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiAnimatorPopulator::Describe(engine::TypeBuilder<UiAnimatorPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeAnimator>>();
  type.Member("animatorData", &UiAnimatorPopulator::node_);
  ENGINE_MEMBERS(UiAnimatorPopulator, animator_);
}

ENGINE_REGISTER_TYPE(UiAnimatorPopulator);

template <typename T, typename Apply>
void UiAnimatorPopulator::BindToAnimator(DataValue<T>& slot, Apply apply) {
  if (slot.IsAssigned()) {
    apply(*animator_, slot.GetValue());
  }
  // The subscription outlives this call, so the lambda holds its own copy of apply.
  AddSubscription(slot.OnAssigned().Subscribe([this, apply](const T& /*from*/, const T& to) {
    // Setup has checked the animator, but it may be gone by the time a value is assigned.
    if (animator_) {
      apply(*animator_, to);
    }
  }));
}

bool UiAnimatorPopulator::Setup() {
  if (!node_ || !animator_) {
    return false;
  }
  // Otherwise, deactivating the object would reset the values that the node has set.
  animator_->keepsStateWhileInactive = true;
  BindToAnimator(node_->triggerValue, [](engine::Animator& animator, const std::string& trigger) {
    animator.SetTrigger(trigger);
  });
  BindToAnimator(node_->stringBoolValue,
                 [](engine::Animator& animator, const StringBoolPair& pair) {
                   animator.SetBool(pair.key, pair.value);
                 });
  BindToAnimator(node_->stringFloatValue,
                 [](engine::Animator& animator, const StringFloatPair& pair) {
                   animator.SetFloat(pair.key, pair.value);
                 });
  BindToAnimator(node_->stringIntValue, [](engine::Animator& animator, const StringIntPair& pair) {
    animator.SetInteger(pair.key, pair.value);
  });
  BindToAnimator(node_->animatorSpeedValue,
                 [](engine::Animator& animator, float speed) { animator.speed = speed; });
  layerToCheckValue_ = IntegerValue(node_, node_->layerToCheckValue, 0);
  return true;
}

void UiAnimatorPopulator::Refresh() {
  if (!animator_) {
    return;
  }
  const auto layer = static_cast<std::size_t>(layerToCheckValue_.GetValue());
  // A frame may step past the end, such as from 0.98 to 1.03, so this can't test for exactly 1.
  const bool isAtEnd = animator_->GetNormalisedTime(layer) >= 1;
  // Times of 0.9, 1.0 and 1.1 in successive refreshes report the end once, at 1.0. A time below 1
  // allows the next report.
  const bool hasJustEnded = isAtEnd && !stateReachedEnd_;
  // Stored before StateComplete runs, so that a refresh caused by that call wouldn't report the
  // same end again.
  stateReachedEnd_ = isAtEnd;
  if (hasJustEnded) {
    node_->StateComplete();
  }
}

}  // namespace Brumbold::Ui
