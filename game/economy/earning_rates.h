#pragma once

#include "game/rules/area_id.h"

namespace Game {

class AreaValues;
class Areas;
class MatchValue;
class TuningTables;

// What the stadium earns while somebody plays. The rates are by the second.
class EarningRates {
 public:
  EarningRates(const TuningTables& tables, const Areas& areas, const AreaValues& values,
               const MatchValue& matchValue)
      : tables_(tables), areas_(areas), values_(values), matchValue_(matchValue) {}
  EarningRates(const EarningRates&) = delete;
  EarningRates& operator=(const EarningRates&) = delete;

  // What each seat brings by its ticket, and what a vendor takes for each seat that he serves.
  double GetSeatRate() const;
  double GetVendorRatePerSeat() const;
  // At its present levels, whether or not the area is open.
  double GetAreaRate(AreaId area) const;
  // What all open areas bring in so many seconds.
  double GetEstimatedEarnings(int duration) const;

 private:
  double GetShareOfTicket(float share) const;

  const TuningTables& tables_;
  const Areas& areas_;
  const AreaValues& values_;
  const MatchValue& matchValue_;
};

}  // namespace Game
