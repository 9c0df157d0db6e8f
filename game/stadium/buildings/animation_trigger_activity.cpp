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
  Activity::StartActivity();
  if (const FanReference fan =
          GetCurrentCharacters().empty() ? FanReference() : GetCurrentCharacters().front()) {
    fan->SetTrigger(animationTrigger_);
    fan->ResetTrigger("Idle");
    const engine::Ref<engine::Transform>& place = fan->GetFanObject()->GetTransform();
    place->SetPosition(GetTransform()->GetPosition());
    place->SetRotation(GetTransform()->GetRotation());
  }
}

}  // namespace Game
