#pragma once

#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/event.h"
#include "game/rules/area_id.h"
#include "game/rules/upgrades.h"

namespace Game {

class Areas;
class Income;
class TuningTables;
class Zones;

// The menus can show production lines, but this game has none. Most functions therefore return
// constants, and ignore their `Where` parameters, which select an area, a world or a zone.
class ProductionLines {
 public:
  ProductionLines(const TuningTables& tables, const Zones& zones, const Areas& areas,
                  const Income& income)
      : tables_(tables), zones_(zones), areas_(areas), income_(income) {}
  ProductionLines(const ProductionLines&) = delete;
  ProductionLines& operator=(const ProductionLines&) = delete;

  template <typename... Where>
  bool CanUpgrade(IdleUpgrade /*upgrade*/, const Where&... /*where*/) const {
    return false;
  }
  // Whether any of the upgrades can be bought.
  bool CanUpgrade(const std::vector<IdleUpgrade>& upgrades, std::string_view extraId, int world,
                  int zone) const;
  template <typename... Where>
  void UpgradePremium(IdleUpgrade /*upgrade*/, const Where&... /*where*/) {}
  void DebugUpgrade(IdleUpgrade /*upgrade*/) {}
  engine::Event<IdleUpgrade, int>& UpgradeHasChangedLevel() { return upgradeHasChangedLevel_; }

  double GetUpgradeLevelDisplay(IdleUpgrade /*upgrade*/, std::string_view /*extraId*/ = {}) const {
    return 0;
  }
  template <typename... Where>
  std::optional<std::string> GetUpgradeLevelDisplayName(IdleUpgrade /*upgrade*/,
                                                        const Where&... /*where*/) const {
    return std::nullopt;
  }
  std::optional<std::string> GetUpgradeLevelDisplayMultiplier(IdleUpgrade /*upgrade*/,
                                                              std::string_view /*extraId*/) const {
    return std::nullopt;
  }
  double GetUpgradeLevelDisplayMultiplierDouble(IdleUpgrade /*upgrade*/,
                                                std::string_view /*extraId*/) const {
    return 0;
  }
  // Returns the levels of the last and the next milestone. Always empty, because this game has no
  // milestones.
  std::optional<std::pair<int, int>> GetMilestones(IdleUpgrade /*upgrade*/,
                                                   AreaId /*areaId*/) const {
    return std::nullopt;
  }

  double GetUpgradeSpeed(AreaId /*areaId*/, std::string_view /*upgradeId*/) const { return 0; }
  double GetNextLevelUpgradeSpeedGain(AreaId /*areaId*/, std::string_view /*upgradeId*/) const {
    return 0;
  }
  int GetAreaBuildTime(AreaId /*areaId*/) const { return 0; }
  int GetAreaBuildRushCost(AreaId /*areaId*/) const { return 1; }
  int GetAreaProcessingCapacity(IdleUpgrade /*upgrade*/, AreaId /*areaId*/) const { return 1; }
  int GetAreaProessingCapacityCap(IdleUpgrade upgrade, std::string_view areaId) const;

  void CompleteCycle() {}
  double GetProductValueWithoutDaily(std::string_view /*areaId*/, int /*zone*/ = 0) const {
    return 0;
  }
  template <typename... Where>
  double GetRate(IdleUpgrade /*upgrade*/, AreaId /*areaId*/, const Where&... /*where*/) const {
    return unlimited;
  }
  double GetVolume(IdleUpgrade /*rate*/, AreaId /*areaId*/, IdleUpgrade /*capacity1*/,
                   IdleUpgrade /*capacity2*/, int /*world*/, int /*zone*/) const {
    return unlimited;
  }
  double GetYield(AreaId areaId, int zone) const;
  // Returns the total yield of all unlocked zones, or 0 if the world isn't divided into zones.
  double GetYield() const;

 private:
  static constexpr double unlimited = std::numeric_limits<double>::max();

  const TuningTables& tables_;
  const Zones& zones_;
  const Areas& areas_;
  const Income& income_;
  engine::EventSource<IdleUpgrade, int> upgradeHasChangedLevel_;
};

}  // namespace Game
