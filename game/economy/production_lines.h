#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "game/rules/areas.h"
#include "game/rules/upgrades.h"

namespace Game {

// Upgrades of production lines, which menus can show. This game has none: nothing can be bought,
// and there is nothing to tell.
class ProductionLines {
 public:
  bool CanUpgrade(IdleUpgrade /*upgrade*/, std::string_view /*extraId*/,
                  bool /*ignoreCost*/) const {
    return false;
  }
  double GetUpgradeLevelDisplay(IdleUpgrade /*upgrade*/, std::string_view /*extraId*/) const {
    return 0;
  }
  std::optional<std::string> GetUpgradeLevelDisplayMultiplier(IdleUpgrade /*upgrade*/,
                                                              std::string_view /*extraId*/) const {
    return std::nullopt;
  }
  // The last milestone and the next one.
  std::optional<std::pair<int, int>> GetMilestones(IdleUpgrade /*upgrade*/,
                                                   AreaId /*areaId*/) const {
    return std::nullopt;
  }
};

}  // namespace Game
