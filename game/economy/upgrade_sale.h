#pragma once

#include <string_view>

#include "game/rules/area_id.h"

namespace Game {

class AreaUpgrades;

// Whether the player could buy the upgrade's next level now: there is one, what has to stand before
// it is built, and the balance reaches its price.
bool IsUpgradeForSale(const AreaUpgrades& upgrades, AreaId area, std::string_view upgrade);

}  // namespace Game
