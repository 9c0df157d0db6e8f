/*
 * Estimates average earnings from the tuning data and the current upgrades, without changing any
 * state. GetEstimatedEarnings sums GetAreaRate over the areas, and GetAreaRate chooses a formula
 * by the area's class. Stands and vendors are paid per seat, as a fraction of the ticket price
 * spread over a match, while stores have their own value.
 */
#include "game/economy/earning_rates.h"

#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"

namespace Game {

double EarningRates::GetTicketFractionPerSecond(float fraction) const {
  const int matchTime = tables_.GetGameGlobals()->averageMatchTime;
  // A ticket price of 10, a fraction of 0.5 and a match time of 50 give 0.1 per second. A match
  // time of 0 or less gives 0, which avoids a division by zero.
  return matchTime > 0 ? ticketPrice_.GetGameValue() * fraction / matchTime : 0;
}

double EarningRates::GetSeatRate() const {
  return GetTicketFractionPerSecond(tables_.GetGameGlobals()->averageMatchMultiplier);
}

double EarningRates::GetVendorRatePerSeat() const {
  return GetTicketFractionPerSecond(tables_.GetGameGlobals()->concessionsEarningsMultiplier);
}

double EarningRates::GetAreaRate(AreaId area) const {
  switch (tables_.GetArea(area)->areaClass) {
    case AreaClass::Area_Stand: {
      const double seats = values_.GetAreaTotalMisc(area);
      return seats * GetSeatRate();
    }
    case AreaClass::Area_Store: {
      const double coinsPerMinute = values_.GetAreaProductValue(area);
      return coinsPerMinute / 60;
    }
    case AreaClass::Area_Vendor: {
      // Vendors serve the block of seats that must exist before they can be hired.
      const double servedSeats = values_.GetUpgradeTotalMisc(areas_.GetAreaRequired(area),
                                                             areas_.GetUpgradeRequired(area));
      return servedSeats * GetVendorRatePerSeat();
    }
    case AreaClass::Area_Training:
      // This area produces skill points, not coins.
      break;
  }
  return 0;
}

double EarningRates::GetEstimatedEarnings(int seconds) const {
  double perSecond = 0;
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       tables_.GetAreaControllerList()) {
    // GetAreaRate doesn't check whether the area is unlocked, so this must.
    if (area->trackEarnings && areas_.GetAreaUnlocked(area->areaId)) {
      perSecond += GetAreaRate(area->areaId);
    }
  }
  return perSecond * seconds * tables_.GetGlobals()->estimatedEarningsModifier;
}

}  // namespace Game
