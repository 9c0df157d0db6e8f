#pragma once

#include "engine/scene/component.h"
#include "game/menus/base/theme_collection.h"

namespace Game {

class IdleEconomy;

// The head of a building's menu, which has the colour of the building. Beside a BrumboldImage.
class BuildingHead final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<BuildingHead>& type);

  void Show(const IdleEconomy& game, AreaId area) const;

 private:
  // By the area; for stores by the name of what they sell.
  engine::Ref<ThemeCollection> themes_;
};

}  // namespace Game
