/*
 * Registers the soak initialiser with the engine's type system and makes it acquire an
 * IdleGameManager as the manager of the game.
 */
#include "game/soak/soak_initialiser.h"

#include "engine/type/type_builder.h"
#include "game/idle/idle_game_manager.h"

namespace Game::Soak {

void SoakInitialiser::Describe(engine::TypeBuilder<SoakInitialiser>& type) {
  type.Base<IdleTemplateInitialiser>();
}
ENGINE_REGISTER_TYPE(SoakInitialiser);

engine::Ref<Template::BaseTemplateGameManager> SoakInitialiser::AcquireGameManager() {
  return AcquireManager<IdleGameManager>();
}

}  // namespace Game::Soak
