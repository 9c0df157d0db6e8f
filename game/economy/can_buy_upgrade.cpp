/*
 * Asks AreaUpgrades three questions in a row, and the first no ends it, so the price is checked
 * last.
 */
#include "game/economy/can_buy_upgrade.h"

#include "game/economy/area_upgrades.h"

namespace Game {

bool CanBuyUpgrade(const AreaUpgrades& upgrades, AreaId area, std::string_view upgrade) {
  return upgrades.GetUpgradeLevel(area, upgrade) < upgrades.GetMaximumUpgradeLevel(area, upgrade) &&
         upgrades.CanUnlockAreaUpgrade(area, upgrade) && upgrades.CanAffordUpgrade(area, upgrade);
}

}  // namespace Game
