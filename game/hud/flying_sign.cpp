/*
 * Hides the icon's graphic whenever the transform data gives the screen position no weight, and
 * shows it while the weight is above 0.
 */
#include "game/hud/flying_sign.h"

#include "engine/type/type_builder.h"

namespace Game {

ENGINE_REGISTER_TYPE(FlyingSign);

bool FlyingSign::Setup() {
  graphic_ = GetComponent<engine::Graphic>();
  return UiTransformPopulator::Setup();
}

void FlyingSign::RefreshTransform() {
  UiTransformPopulator::RefreshTransform();
  // Runs after the base class has refreshed the transform; a weight of exactly 0 hides the
  // graphic.
  graphic_->SetEnabled(transformData_->screenPositionWeight > 0);
}

}  // namespace Game
