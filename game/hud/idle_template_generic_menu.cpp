/*
 * Finds the game manager through the kernel's initialiser while the prefab instance initialises,
 * so that derived menus can reach it with GetGameManager from then on.
 */
#include "game/hud/idle_template_generic_menu.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/ui/data/ui_manager_services.h"
#include "game/idle/idle_game_manager.h"

namespace Game {

void IdleTemplateGenericMenu::Describe(engine::TypeBuilder<IdleTemplateGenericMenu>& type) {
  type.Base<UiPrefabInstance>();
  // Close is virtual, so a call through this pointer reaches the override of a derived menu.
  type.Method("Close", &IdleTemplateGenericMenu::Close);
}
ENGINE_REGISTER_TYPE(IdleTemplateGenericMenu);

void IdleTemplateGenericMenu::OnInitialise() {
  UiPrefabInstance::OnInitialise();
  gameManager_ =
      GetManager().As<Brumbold::BaseManager>()->GetInitialiser()->GetManager<IdleGameManager>();
}

}  // namespace Game
