/*
 * Takes the label's text from the GameMenu above it in the hierarchy, and leaves the old text in
 * place while that menu or its game is missing.
 */
#include "game/menus/base/menu_label.h"

#include "engine/type/type_builder.h"
#include "game/menus/base/game_menu.h"

namespace Game {

void MenuLabel::Describe(engine::TypeBuilder<MenuLabel>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(MenuLabel, key_, sheet_);
}
ENGINE_REGISTER_TYPE(MenuLabel);

void MenuLabel::Refresh() {
  const engine::Ref<GameMenu> menu = GetSceneObject()->GetComponentInParent<GameMenu>();
  if (menu && menu->GetGame()) {
    GetComponent<engine::TextGraphic>()->SetText(menu->Localise(key_, sheet_));
  }
}

}  // namespace Game
