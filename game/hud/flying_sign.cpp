#include "game/hud/flying_sign.h"

#include "engine/type/type_builder.h"
#include "engine/ui/graphic.h"

namespace Game {

ENGINE_REGISTER_TYPE(FlyingSign);

void FlyingSign::RefreshTransform() {
  UiTransformPopulator::RefreshTransform();
  GetComponent<engine::Graphic>()->SetEnabled(transformData_->screenPositionWeight > 0);
}

}  // namespace Game
