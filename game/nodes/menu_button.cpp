/*
 * Describes the menu button to the engine's type system as an ordinary button with one extra
 * member, menuId.
 */
#include "game/nodes/menu_button.h"

#include "engine/type/type_builder.h"

namespace Game {

void UiDataStorageNodeIdleMenuButton::Describe(
    engine::TypeBuilder<UiDataStorageNodeIdleMenuButton>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodeButton>();
  ENGINE_MEMBERS(UiDataStorageNodeIdleMenuButton, menuId);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeIdleMenuButton);

}  // namespace Game
