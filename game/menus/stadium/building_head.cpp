/*
 * Colours the header of a building's menu with the primary colour of a theme. The theme is found
 * by the area itself or, for a store, by the name of the goods it sells.
 */
#include "game/menus/stadium/building_head.h"

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/club/idle_economy.h"
#include "game/economy/areas.h"
#include "game/economy/tuning_tables.h"

namespace Game {

void BuildingHead::Describe(engine::TypeBuilder<BuildingHead>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(BuildingHead, themes_);
}
ENGINE_REGISTER_TYPE(BuildingHead);

void BuildingHead::Show(const IdleEconomy& game, AreaId area) const {
  GetComponent<Brumbold::Ui::BrumboldImage>()->SetColour(GetTheme(game, area).primaryColour);
}

const ThemeCollection::Theme& BuildingHead::GetTheme(const IdleEconomy& game, AreaId area) const {
  // Test for noArea first, so that the tuning tables aren't asked for an area that doesn't exist.
  // BuildingMenu passes noArea when it has no building.
  const bool isStore =
      area != noArea && game.tuning->GetArea(area)->areaClass == AreaClass::Area_Store;
  if (!isStore) {
    return themes_->GetTheme(area);
  }
  const StoreType goods = game.areas->GetAreaCustomType(engine::GetEnumerationName(area));
  return themes_->GetTheme(engine::GetEnumerationName(goods));
}

}  // namespace Game
