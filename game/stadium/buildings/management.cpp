/*
 * Once a second, shows or hides an arrow, depending on whether the player can unlock something.
 */
#include "game/stadium/buildings/management.h"

#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "game/stadium/buildings/buildings_controller.h"

namespace Game {

void Management::Describe(engine::TypeBuilder<Management>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Management, arrow_);
}
ENGINE_REGISTER_TYPE(Management);

engine::Routine Management::OnStartRoutine() {
  engine::Ref<BuildingsController> buildings;
  while (true) {
    co_await engine::Seconds(1);
    if (!buildings) {
      buildings = engine::GetService<engine::Scenes>().FindComponent<BuildingsController>();
    }
    // The controller is looked up again each second until it is found, and then kept. Until it has
    // a game, the arrow stays as it is.
    if (arrow_ && buildings && buildings->GetGame()) {
      arrow_->SetActive(buildings->CanUnlockSomething());
    }
  }
}

}  // namespace Game
