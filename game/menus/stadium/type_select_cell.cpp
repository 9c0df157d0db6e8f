/*
 * Fills a row with the name, description and picture of a store type, and passes the player's
 * choice to ManagementMenu::SelectCustom. Setup must run before Select, which uses the menu and
 * the type stored there.
 */
#include "game/menus/stadium/type_select_cell.h"

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/stadium/management_menu.h"

namespace Game {

void TypeSelectCell::Describe(engine::TypeBuilder<TypeSelectCell>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TypeSelectCell, title_, description_, select_, icon_);
  type.Method("Select", &TypeSelectCell::Select);
}
ENGINE_REGISTER_TYPE(TypeSelectCell);

void TypeSelectCell::Setup(StoreType storeType, const engine::Ref<ManagementMenu>& menu) {
  storeType_ = storeType;
  menu_ = menu;
  // The translation keys come from the enumerator's name: one called Abc would use abc_name and
  // abc_desc. Renaming an enumerator therefore requires new keys.
  const std::string name = engine::ToLower(engine::GetEnumerationName(storeType));
  title_->SetText(menu->Localise(name + "_name", buildingsSheet));
  description_->SetText(menu->Localise(name + "_desc", buildingsSheet));
  select_->SetText(menu->Localise("select", idleSheet));
  icon_->SetSprite(menu->GetController()->GetBuildingPictures()->GetStoretypeSprite(storeType));
}

void TypeSelectCell::Select() {
  menu_->SelectCustom(storeType_);
}

}  // namespace Game
