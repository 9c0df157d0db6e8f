/*
 * Computes what upgrades provide by joining two sources: AreaUpgrades gives the level, and the
 * tuning tables give the row for that level. Nothing is cached, so a new level shows in the next
 * call. The total fields of a row already include the levels below it, so one row per upgrade is
 * enough, and area figures add these rows to the area's base value where it has one. The gain
 * fields describe the step to a single level.
 */
#include "game/economy/area_values.h"

#include <algorithm>

#include "game/economy/area_upgrades.h"
#include "game/economy/tuning_tables.h"

namespace Game {

double AreaValues::GetUpgradeProductValue(AreaId areaId, std::string_view upgradeId) const {
  return GetCurrentLevel(areaId, upgradeId).totalValue;
}

double AreaValues::GetUpgradeCapacity(AreaId areaId, std::string_view upgradeId) const {
  return GetCurrentLevel(areaId, upgradeId).totalCapacity;
}

double AreaValues::GetUpgradeProcessingRate(AreaId areaId, std::string_view upgradeId) const {
  return GetCurrentLevel(areaId, upgradeId).totalRate;
}

double AreaValues::GetUpgradeTotalMisc(AreaId areaId, std::string_view upgradeId) const {
  return GetCurrentLevel(areaId, upgradeId).totalMisc;
}

double AreaValues::GetNextLevelUpgradeProductValueGain(AreaId areaId,
                                                       std::string_view upgradeId) const {
  return GetNextLevel(areaId, upgradeId).valueGain;
}

double AreaValues::GetNextLevelUpgradeCapacityGain(AreaId areaId,
                                                   std::string_view upgradeId) const {
  return GetNextLevel(areaId, upgradeId).capacityGain;
}

double AreaValues::GetNextLevelUpgradeRateGain(AreaId areaId, std::string_view upgradeId) const {
  return GetNextLevel(areaId, upgradeId).rateGain;
}

double AreaValues::GetNextLevelUpgradeMiscGain(AreaId areaId, std::string_view upgradeId) const {
  return GetNextLevel(areaId, upgradeId).miscGain;
}

// Level 0 means not built. An upgrade whose default level is above 0 counts as built from the
// start.
bool AreaValues::HasUpgradeBeenBuilt(AreaId areaId, std::string_view upgradeId) const {
  return upgrades_.GetUpgradeLevel(areaId, upgradeId) > 0;
}

int AreaValues::GetUpgradeVisualLevel(AreaId areaId, std::string_view upgradeId) const {
  return upgrades_.GetUpgradeLevel(areaId, upgradeId);
}

const std::string& AreaValues::GetGenericObjectId(AreaId areaId, std::string_view upgradeId) const {
  return tables_.GetUpgradeDefinition(areaId, upgradeId).genericId;
}

std::vector<std::string> AreaValues::GetAreaUpgrades(AreaId areaId) const {
  std::vector<std::string> ids;
  for (const UpgradeDefinition& upgrade : tables_.GetUpgradeDefinitions(areaId)) {
    ids.push_back(upgrade.id);
  }
  return ids;
}

double AreaValues::GetAreaProductValue(AreaId areaId) const {
  return tables_.GetArea(areaId)->baseValue + SumUpgrades(areaId, &UpgradeLevel::totalValue);
}

// Negative totals lower the result: a base of 30 with totals of -5 and -2 gives 23.
double AreaValues::GetAreaProcessingRate(AreaId areaId) const {
  return tables_.GetArea(areaId)->baseRate + SumUpgrades(areaId, &UpgradeLevel::totalRate);
}

double AreaValues::GetAreaCapacity(AreaId areaId) const {
  return tables_.GetArea(areaId)->baseCapacity + SumUpgrades(areaId, &UpgradeLevel::totalCapacity);
}

double AreaValues::GetAreaTotalMisc(AreaId areaId) const {
  return SumUpgrades(areaId, &UpgradeLevel::totalMisc);
}

// Weighs upgrades by their number of levels. With 1 of 1 and 0 of 9 levels reached, the result is
// 1 / 10 = 0.1, not the average of 1 and 0.
float AreaValues::GetAreaUpgradeCompletionPercentage(AreaId areaId) const {
  float level = 0;
  float maximum = 0;
  for (const UpgradeDefinition& upgrade : tables_.GetUpgradeDefinitions(areaId)) {
    level += static_cast<float>(upgrades_.GetUpgradeLevel(areaId, upgrade.id));
    maximum += static_cast<float>(upgrade.GetMaximumLevel());
  }
  // From 0 to 1. For an area without upgrades, such as a vendor, this is 0 / 0 and therefore NaN.
  // Menus check for upgrades first.
  return level / maximum;
}

int AreaValues::GetNumberOfUpgradesBuilt(AreaId areaId) const {
  const std::vector<UpgradeDefinition>& upgrades = tables_.GetUpgradeDefinitions(areaId);
  return static_cast<int>(std::count_if(
      upgrades.begin(), upgrades.end(),
      [&](const UpgradeDefinition& upgrade) { return HasUpgradeBeenBuilt(areaId, upgrade.id); }));
}

int AreaValues::GetAreaQueueSize(AreaId areaId) const {
  return tables_.GetArea(areaId)->queueSize;
}

const UpgradeLevel& AreaValues::GetCurrentLevel(AreaId areaId, std::string_view upgradeId) const {
  return tables_.GetUpgradeDefinition(areaId, upgradeId)
      .GetLevel(upgrades_.GetUpgradeLevel(areaId, upgradeId));
}

// Stops at the last row: with a maximum of 5, level 2 gives row 3, and level 5 gives min(6, 5) =
// 5, so no row past the end is requested.
const UpgradeLevel& AreaValues::GetNextLevel(AreaId areaId, std::string_view upgradeId) const {
  const UpgradeDefinition& upgrade = tables_.GetUpgradeDefinition(areaId, upgradeId);
  return upgrade.GetLevel(
      std::min(upgrades_.GetUpgradeLevel(areaId, upgradeId) + 1, upgrade.GetMaximumLevel()));
}

// The member pointer selects which total to add, so the area getters share one loop. Levels are
// read for the current world and zone. Without upgrades the sum is 0, which leaves just the area's
// base value.
double AreaValues::SumUpgrades(AreaId areaId, double UpgradeLevel::*total) const {
  double sum = 0;
  for (const UpgradeDefinition& upgrade : tables_.GetUpgradeDefinitions(areaId)) {
    sum += upgrade.GetLevel(upgrades_.GetUpgradeLevel(areaId, upgrade.id)).*total;
  }
  return sum;
}

}  // namespace Game
