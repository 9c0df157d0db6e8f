/*
 * Adds up the yield of the production lines, counting each unlocked area once per unlocked zone,
 * and answers whether a list of upgrades has one that can be bought.
 */
#include "game/economy/production_lines.h"

#include <algorithm>

#include "game/economy/areas.h"
#include "game/economy/income.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/zones.h"

namespace Game {

// Asks the template overload about each upgrade. That one returns false, so the result is false
// for every list, even an empty one.
bool ProductionLines::CanUpgrade(const std::vector<IdleUpgrade>& upgrades, std::string_view extraId,
                                 int world, int zone) const {
  return std::ranges::any_of(
      upgrades, [&](IdleUpgrade upgrade) { return CanUpgrade(upgrade, extraId, world, zone); });
}

int ProductionLines::GetAreaProessingCapacityCap(IdleUpgrade upgrade,
                                                 std::string_view /*areaId*/) const {
  constexpr int largest = 10;
  return upgrade == IdleUpgrade::ProcessingCapacity1 || upgrade == IdleUpgrade::ProcessingCapacity2
             ? largest
             : 1;
}

double ProductionLines::GetYield(AreaId areaId, int /*zone*/) const {
  return income_.GetProductValue(engine::GetEnumerationName(areaId)) *
         GetRate(IdleUpgrade::ProcessingRate, areaId);
}

double ProductionLines::GetYield() const {
  if (!tables_.HasZones()) {
    // Only worlds that are divided into zones have production lines.
    return 0;
  }
  double yield = 0;
  for (int zone = 0; zone < tables_.GetZoneCount(); ++zone) {
    if (zones_.GetZoneUnlocked(zone)) {
      for (const AreaId area : areas_.GetUnlockedAreas()) {
        // The zone doesn't change the amount, so 2 unlocked zones and 3 unlocked areas add 6
        // terms, with each area's yield counted twice.
        yield += GetYield(area, zone);
      }
    }
  }
  return yield;
}

}  // namespace Game
