/*
 * Reads and writes upgrade levels in the save game and sells the next level for currency. No level
 * is kept in memory: GetUpgradeLevel and SaveLevel meet through the same key, built from upgrade,
 * area, world and zone. The price comes from the tuning row of the current level, scaled by an
 * area modifier that GetUpgradeType selects. Paid upgrades check the wallet first, then change the
 * wallet and the save, and only then raise the event, so listeners see the finished state. Free
 * upgrades skip the wallet and the save request but raise the same event.
 */
#include "game/economy/area_upgrades.h"

#include <cmath>

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"

namespace Game {

// The default level applies until a level is saved. The last two arguments keep the result between
// 0 and the maximum level, so a save made with a longer level table still leads to an existing
// row.
int AreaUpgrades::GetUpgradeLevel(AreaId areaId, std::string_view upgradeId, int world,
                                  int zone) const {
  const UpgradeDefinition& upgrade = tables_.GetUpgradeDefinition(areaId, upgradeId);
  return ReadSavedInt(host_.GetSaveGameManager(),
                      keys_.GetUpgradeLevelKey(upgradeId, areaId, world, zone),
                      upgrade.defaultLevel, 0, upgrade.GetMaximumLevel());
}

int AreaUpgrades::GetUpgradeLevel(AreaId areaId, std::string_view upgradeId) const {
  return GetUpgradeLevel(areaId, upgradeId, worlds_.GetWorld(), zones_.GetZone());
}

int AreaUpgrades::GetUpgradeDefaultLevel(AreaId areaId, std::string_view upgradeId) const {
  return tables_.GetUpgradeDefinition(areaId, upgradeId).defaultLevel;
}

int AreaUpgrades::GetMaximumUpgradeLevel(AreaId areaId, std::string_view upgradeId) const {
  return tables_.GetUpgradeDefinition(areaId, upgradeId).GetMaximumLevel();
}

// Checks capacity, rate and value in this order, and the first match wins, so an upgrade that
// improves both capacity and value is priced as Capacity. Requires at least one level, because
// back() on an empty vector is undefined.
UpgradeType AreaUpgrades::GetUpgradeType(AreaId areaId, std::string_view upgradeId) const {
  // The totals of the last level contain everything that the upgrade improves.
  const UpgradeLevel& last = tables_.GetUpgradeDefinition(areaId, upgradeId).levels.back();
  // Capacities are whole numbers, so a fraction doesn't count.
  if (std::trunc(last.totalCapacity) != 0) {
    return UpgradeType::Capacity;
  }
  // Don't check for "> 0", because training upgrades have negative rates: they reduce the seconds
  // per skill point.
  if (last.totalRate != 0) {
    return UpgradeType::Rate;
  }
  return last.totalValue > 0 ? UpgradeType::Value : UpgradeType::Misc;
}

// The area needs a row in the tuning data for the default case too, because the row is
// dereferenced before the switch.
float AreaUpgrades::GetAreaCostModifier(UpgradeType upgradeType, AreaId areaId) const {
  const MetaDataStorageIdleAreasController& area = *tables_.GetArea(areaId);
  switch (upgradeType) {
    case UpgradeType::Capacity:
      return area.capacityCostModifier;
    case UpgradeType::Rate:
      return area.rateCostModifier;
    case UpgradeType::Value:
      return area.valueCostModifier;
    default:
      // The price of other upgrades isn't modified.
      return 1;
  }
}

// The level must be read for the same world and zone that the purchase is for. With a row cost of
// 200 and a modifier of 0.5, the price is 100.
double AreaUpgrades::GetUpgradeCost(AreaId areaId, std::string_view upgradeId, int world,
                                    int zone) const {
  const int level = GetUpgradeLevel(areaId, upgradeId, world, zone);
  const double cost = tables_.GetUpgradeDefinition(areaId, upgradeId).GetLevel(level).cost;
  return cost * GetAreaCostModifier(GetUpgradeType(areaId, upgradeId), areaId);
}

bool AreaUpgrades::CanAffordUpgrade(AreaId areaId, std::string_view upgradeId) const {
  return GetUpgradeCost(areaId, upgradeId, worlds_.GetWorld(), zones_.GetZone()) <=
         wallet_.GetCurrency();
}

// Looks just one step back: stand_seats_a3 needs stand_seats_a2 at level 1 or higher, and
// stand_seats_a1 isn't checked again. An upgrade without a predecessor passes at once.
bool AreaUpgrades::CanUnlockAreaUpgrade(AreaId areaId, std::string_view upgradeId) const {
  const std::optional<std::string> previous = GetPreviousUpgrade(upgradeId);
  return !previous || GetUpgradeLevel(areaId, *previous) > 0;
}

std::optional<std::string> AreaUpgrades::GetPreviousUpgrade(std::string_view upgradeId) const {
  // The only blocks of seats that must be built in order, each with the block before it.
  static constexpr std::pair<std::string_view, std::string_view> blocks[] = {
      {"stand_seats_a2", "stand_seats_a1"},
      {"stand_seats_a3", "stand_seats_a2"},
      {"stand_seats_b2", "stand_seats_b1"},
      {"stand_seats_b3", "stand_seats_b2"}};
  for (const auto& [block, previous] : blocks) {
    if (block == upgradeId) {
      return std::string(previous);
    }
  }
  return std::nullopt;
}

void AreaUpgrades::Upgrade(const std::string& upgradeId, AreaId areaId) {
  Upgrade(upgradeId, areaId, worlds_.GetWorld(), zones_.GetZone());
}

void AreaUpgrades::Upgrade(const std::string& upgradeId, AreaId areaId, int world, int zone) {
  // Get the price before the new level is saved, because it depends on the saved level.
  const double cost = GetUpgradeCost(areaId, upgradeId, world, zone);
  // Throws if the money is short, so it must come before the first change to the wallet or the
  // save.
  wallet_.RequireCurrency(cost, "upgrade", upgradeId);
  const int level = GetUpgradeLevel(areaId, upgradeId, world, zone) + 1;
  wallet_.SetCurrency(wallet_.GetCurrency() - cost);
  SaveLevel(upgradeId, areaId, world, zone, level);
  const std::string areaName = engine::GetEnumerationName(areaId);
  wallet_.LogCurrencySink("Upgrade", upgradeId, cost);
  host_.LogIdleUpgrade("Upgrade", areaName, upgradeId, level, cost);
  host_.ShowUpgradeInterstitial();
  areaUpgradeHasChangedLevel_.Raise(upgradeId, areaName, level);
  // This only requests the save, which happens as soon as no finger touches the screen.
  host_.SavePurchase();
  host_.CheckForSocialDialog();
}

void AreaUpgrades::UpgradeNoCost(const std::string& upgradeId, AreaId areaId, int world, int zone) {
  const int level = GetUpgradeLevel(areaId, upgradeId, world, zone) + 1;
  SaveLevel(upgradeId, areaId, world, zone, level);
  areaUpgradeHasChangedLevel_.Raise(upgradeId, engine::GetEnumerationName(areaId), level);
}

void AreaUpgrades::UpgradeMaxNoCost(const std::string& upgradeId, AreaId areaId, int world,
                                    int zone) {
  const int level = GetMaximumUpgradeLevel(areaId, upgradeId);
  SaveLevel(upgradeId, areaId, world, zone, level);
  areaUpgradeHasChangedLevel_.Raise(upgradeId, engine::GetEnumerationName(areaId), level);
}

// Writes the default level explicitly and raises no event.
void AreaUpgrades::ResetUpgrade(AreaId areaId, const std::string& upgradeId) {
  SaveLevel(upgradeId, areaId, worlds_.GetWorld(), zones_.GetZone(),
            GetUpgradeDefaultLevel(areaId, upgradeId));
}

void AreaUpgrades::SaveLevel(const std::string& upgradeId, AreaId areaId, int world, int zone,
                             int level) {
  host_.GetSaveGameManager().SetInt(keys_.GetUpgradeLevelKey(upgradeId, areaId, world, zone),
                                    level);
}

}  // namespace Game
