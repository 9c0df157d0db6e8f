#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "game/rules/area_id.h"
#include "game/rules/upgrades.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class TuningTables;
class Wallet;
class Worlds;
class Zones;

// The levels of the areas' upgrades, and how the player buys them. Overloads without a world and
// zone use the current ones.
class AreaUpgrades {
 public:
  AreaUpgrades(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys,
               const Worlds& worlds, const Zones& zones, Wallet& wallet)
      : host_(host),
        tables_(tables),
        keys_(keys),
        worlds_(worlds),
        zones_(zones),
        wallet_(wallet) {}
  AreaUpgrades(const AreaUpgrades&) = delete;
  AreaUpgrades& operator=(const AreaUpgrades&) = delete;

  // GetUpgradeLevel returns at most the maximum level, even if a higher level is saved.
  int GetUpgradeLevel(AreaId areaId, std::string_view upgradeId, int world, int zone) const;
  int GetUpgradeLevel(AreaId areaId, std::string_view upgradeId) const;
  int GetUpgradeDefaultLevel(AreaId areaId, std::string_view upgradeId) const;
  int GetMaximumUpgradeLevel(AreaId areaId, std::string_view upgradeId) const;

  UpgradeType GetUpgradeType(AreaId areaId, std::string_view upgradeId) const;
  float GetAreaCostModifier(UpgradeType upgradeType, AreaId areaId) const;
  // The price of the next level.
  double GetUpgradeCost(AreaId areaId, std::string_view upgradeId, int world, int zone) const;
  bool CanAffordUpgrade(AreaId areaId, std::string_view upgradeId) const;

  // Whether the player has built everything that this upgrade requires. Only blocks of seats
  // require something: the previous block.
  bool CanUnlockAreaUpgrade(AreaId areaId, std::string_view upgradeId) const;
  std::optional<std::string> GetPreviousUpgrade(std::string_view upgradeId) const;

  // Buys the next level. Throws InvalidOperationError if the player can't afford it. The caller
  // must check everything else, such as the maximum level.
  void Upgrade(const std::string& upgradeId, AreaId areaId);
  void Upgrade(const std::string& upgradeId, AreaId areaId, int world, int zone);
  // Free upgrades, for debug tools and tests.
  void UpgradeNoCost(const std::string& upgradeId, AreaId areaId, int world, int zone);
  void UpgradeMaxNoCost(const std::string& upgradeId, AreaId areaId, int world, int zone);
  // Resets the upgrade to the level that new players start with.
  void ResetUpgrade(AreaId areaId, const std::string& upgradeId);

  // Arguments: the upgrade's ID, the area's name and the new level.
  engine::Event<const std::string&, const std::string&, int>& AreaUpgradeHasChangedLevel() {
    return areaUpgradeHasChangedLevel_;
  }

 private:
  void SaveLevel(const std::string& upgradeId, AreaId areaId, int world, int zone, int level);

  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  const Zones& zones_;
  Wallet& wallet_;
  engine::EventSource<const std::string&, const std::string&, int> areaUpgradeHasChangedLevel_;
};

}  // namespace Game
