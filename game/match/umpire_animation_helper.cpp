/*
 * Forwards a call registered by name to the Umpire above this object in the scene.
 */
#include "game/match/umpire_animation_helper.h"

#include "engine/type/type_builder.h"
#include "game/match/umpire.h"

namespace Game {

void UmpireAnimationHelper::Describe(engine::TypeBuilder<UmpireAnimationHelper>& type) {
  type.Base<engine::Component>();
  type.Method("HideCallout", &UmpireAnimationHelper::HideCallout);
}
ENGINE_REGISTER_TYPE(UmpireAnimationHelper);

void UmpireAnimationHelper::HideCallout() {
  if (!umpire_) {
    // Look the umpire up on the first call and keep it for later ones.
    umpire_ = GetSceneObject()->GetComponentInParent<Umpire>();
  }
  umpire_->HideCallout();
}

}  // namespace Game
