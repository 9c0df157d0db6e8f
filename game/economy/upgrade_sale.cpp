/*
 * Combines three AreaUpgrades checks in a short-circuiting chain, so an upgrade at its maximum
 * level never reaches the price check.
 */
#include "game/economy/upgrade_sale.h"

#include "game/economy/area_upgrades.h"

namespace Game {

bool IsUpgradeForSale(const AreaUpgrades& upgrades, AreaId area, std::string_view upgrade) {
  return upgrades.GetUpgradeLevel(area, upgrade) < upgrades.GetMaximumUpgradeLevel(area, upgrade) &&
         upgrades.CanUnlockAreaUpgrade(area, upgrade) && upgrades.CanAffordUpgrade(area, upgrade);
}

}  // namespace Game
