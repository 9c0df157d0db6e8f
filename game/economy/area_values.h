#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/economy/upgrade_definition.h"
#include "game/rules/area_id.h"

namespace Game {

class AreaUpgrades;
class TuningTables;

// What the areas and their upgrades provide at their current levels, such as capacity and the value
// of a product. All values are for the current world and zone.
class AreaValues {
 public:
  AreaValues(const TuningTables& tables, const AreaUpgrades& upgrades)
      : tables_(tables), upgrades_(upgrades) {}
  AreaValues(const AreaValues&) = delete;
  AreaValues& operator=(const AreaValues&) = delete;

  double GetUpgradeProductValue(AreaId areaId, std::string_view upgradeId) const;
  double GetUpgradeCapacity(AreaId areaId, std::string_view upgradeId) const;
  double GetUpgradeProcessingRate(AreaId areaId, std::string_view upgradeId) const;
  double GetUpgradeTotalMisc(AreaId areaId, std::string_view upgradeId) const;

  // Return how much the next level would add. At the maximum level, return how much that level has
  // added.
  double GetNextLevelUpgradeProductValueGain(AreaId areaId, std::string_view upgradeId) const;
  double GetNextLevelUpgradeCapacityGain(AreaId areaId, std::string_view upgradeId) const;
  double GetNextLevelUpgradeRateGain(AreaId areaId, std::string_view upgradeId) const;
  double GetNextLevelUpgradeMiscGain(AreaId areaId, std::string_view upgradeId) const;

  bool HasUpgradeBeenBuilt(AreaId areaId, std::string_view upgradeId) const;
  int GetUpgradeVisualLevel(AreaId areaId, std::string_view upgradeId) const;
  const std::string& GetGenericObjectId(AreaId areaId, std::string_view upgradeId) const;

  // The IDs of the area's upgrades.
  std::vector<std::string> GetAreaUpgrades(AreaId areaId) const;
  double GetAreaProductValue(AreaId areaId) const;
  double GetAreaProcessingRate(AreaId areaId) const;
  double GetAreaCapacity(AreaId areaId) const;
  // A value whose meaning depends on the kind of area. For a stand, it is the number of seats.
  double GetAreaTotalMisc(AreaId areaId) const;
  // The fraction of all upgrade levels that the area has reached, from 0 to 1. NaN for an area
  // without upgrades.
  float GetAreaUpgradeCompletionPercentage(AreaId areaId) const;
  int GetNumberOfUpgradesBuilt(AreaId areaId) const;
  int GetAreaQueueSize(AreaId areaId) const;

 private:
  const UpgradeLevel& GetCurrentLevel(AreaId areaId, std::string_view upgradeId) const;
  const UpgradeLevel& GetNextLevel(AreaId areaId, std::string_view upgradeId) const;
  double SumUpgrades(AreaId areaId, double UpgradeLevel::*total) const;

  const TuningTables& tables_;
  const AreaUpgrades& upgrades_;
};

}  // namespace Game
