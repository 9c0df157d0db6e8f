#pragma once

#include "engine/scene/component.h"
#include "game/menus/base/theme_collection.h"

namespace Game {

class IdleEconomy;

// The header of a building's menu, in the building's colour. Needs a BrumboldImage on the same
// object.
class BuildingHead final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<BuildingHead>& type);

  void Show(const IdleEconomy& game, AreaId area) const;

 private:
  const ThemeCollection::Theme& GetTheme(const IdleEconomy& game, AreaId area) const;

  // The themes of the areas. Stores use the theme of their type instead, because their colour
  // depends on what they sell.
  engine::Ref<ThemeCollection> themes_;
};

}  // namespace Game
