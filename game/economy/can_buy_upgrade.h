#pragma once

#include <string_view>

#include "game/rules/area_id.h"

namespace Game {

class AreaUpgrades;

// Whether the player can buy the upgrade's next level now: it isn't at its maximum level, its
// prerequisites are built, and the player can afford it.
bool CanBuyUpgrade(const AreaUpgrades& upgrades, AreaId area, std::string_view upgrade);

}  // namespace Game
