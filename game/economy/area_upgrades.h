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

// The levels of the areas' upgrades, and their purchase. Without a world and zone an operation
// means the current ones.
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

  // Never above the maximum, whatever is stored.
  int GetUpgradeLevel(AreaId areaId, std::string_view upgradeId, int world, int zone) const;
  int GetUpgradeLevel(AreaId areaId, std::string_view upgradeId) const;
  int GetUpgradeDefaultLevel(AreaId areaId, std::string_view upgradeId) const;
  int GetMaximumUpgradeLevel(AreaId areaId, std::string_view upgradeId) const;

  UpgradeType GetUpgradeType(AreaId areaId, std::string_view upgradeId) const;
  float GetAreaCostModifier(UpgradeType upgradeType, AreaId areaId) const;
  // Of the next level.
  double GetUpgradeCost(AreaId areaId, std::string_view upgradeId, int world, int zone) const;
  bool CanAffordUpgrade(AreaId areaId, std::string_view upgradeId) const;

  // A block of seats opens when the one before it is begun.
  bool CanUnlockAreaUpgrade(AreaId areaId, std::string_view upgradeId) const;
  std::optional<std::string> GetPreviousUpgrade(std::string_view upgradeId) const;

  // Buys the next level. Too little money is an invalid-operation error; maximum and order are the
  // menus' business.
  void Upgrade(const std::string& upgradeId, AreaId areaId);
  void Upgrade(const std::string& upgradeId, AreaId areaId, int world, int zone);
  // For debug tools and the tutorial.
  void UpgradeNoCost(const std::string& upgradeId, AreaId areaId, int world, int zone);
  void UpgradeMaxNoCost(const std::string& upgradeId, AreaId areaId, int world, int zone);
  // Back to the level that it has from the start.
  void ResetUpgrade(AreaId areaId, const std::string& upgradeId);

  // The upgrade's id, the area's name and the new level.
  engine::Event<const std::string&, const std::string&, int>& AreaUpgradeHasChangedLevel() {
    return areaUpgradeHasChangedLevel_;
  }

 private:
  void StoreLevel(const std::string& upgradeId, AreaId areaId, int world, int zone, int level);

  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  const Zones& zones_;
  Wallet& wallet_;
  engine::EventSource<const std::string&, const std::string&, int> areaUpgradeHasChangedLevel_;
};

}  // namespace Game
