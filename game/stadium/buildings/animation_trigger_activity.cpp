/*
 * Starts an activity in the usual way, then fires one configured trigger on the first fan and puts
 * that fan exactly where the activity's object stands.
 */
#include "game/stadium/buildings/animation_trigger_activity.h"

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Game {

void AnimationTriggerActivity::Describe(engine::TypeBuilder<AnimationTriggerActivity>& type) {
  type.Base<Activity>();
  ENGINE_MEMBERS(AnimationTriggerActivity, animationTrigger_);
}
ENGINE_REGISTER_TYPE(AnimationTriggerActivity);

void AnimationTriggerActivity::StartActivity() {
  // The base class goes first, because it makes the fan a child of this object. The trigger and
  // the place set below then have the last word.
  Activity::StartActivity();
  if (GetCurrentCharacters().empty() || !GetCurrentCharacters().front()) {
    return;
  }
  const FanReference fan = GetCurrentCharacters().front();
  fan->SetTrigger(animationTrigger_);
  // An earlier "Idle" trigger may still be set, and would end the animation at once.
  fan->ResetTrigger("Idle");
  const engine::Ref<engine::Transform>& place = fan->GetFanObject()->GetTransform();
  place->SetPosition(GetTransform()->GetPosition());
  place->SetRotation(GetTransform()->GetRotation());
}

}  // namespace Game
