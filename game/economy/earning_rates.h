#pragma once

#include "game/rules/area_id.h"

namespace Game {

class AreaValues;
class Areas;
class MatchValue;
class TuningTables;

// What the stadium earns over a time.
class EarningRates {
 public:
  EarningRates(const TuningTables& tables, const Areas& areas, const AreaValues& values,
               const MatchValue& matchValue)
      : tables_(tables), areas_(areas), values_(values), matchValue_(matchValue) {}
  EarningRates(const EarningRates&) = delete;
  EarningRates& operator=(const EarningRates&) = delete;

  // What a seat brings in a second: by its ticket, and for each vendor who serves it.
  double GetSeatEarnings() const;
  double GetServedSeatEarnings() const;
  // What the area earns in a second at its present levels, open or not.
  double GetAreaEarnings(AreaId area) const;
  // Of all open areas. The duration is in seconds.
  double GetEstimatedEarnings(int duration) const;

 private:
  double GetShareOfTicket(float share) const;

  const TuningTables& tables_;
  const Areas& areas_;
  const AreaValues& values_;
  const MatchValue& matchValue_;
};

}  // namespace Game
