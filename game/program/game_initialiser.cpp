/*
 * Hooks this game into the shared start-up through two overrides: Configure registers the main
 * menu panel, and AcquireGameManager passes the concrete manager type to the base class's
 * AcquireManager.
 */
#include "game/program/game_initialiser.h"

#include "engine/type/type_builder.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/idle_game_manager.h"

namespace Game {

void GameIdleTemplateInitialiser::Describe(engine::TypeBuilder<GameIdleTemplateInitialiser>& type) {
  type.Base<IdleTemplateInitialiser>();
}
ENGINE_REGISTER_TYPE(GameIdleTemplateInitialiser);

void GameIdleTemplateInitialiser::Configure() {
  MainMenuPanel::Register();
}

engine::Ref<Template::BaseTemplateGameManager> GameIdleTemplateInitialiser::AcquireGameManager() {
  return AcquireManager<IdleGameManager>();
}

}  // namespace Game
