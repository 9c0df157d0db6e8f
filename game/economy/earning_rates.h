#pragma once

#include "game/rules/area_id.h"

namespace Game {

class AreaValues;
class Areas;
class TicketPrice;
class TuningTables;

// The stadium's earnings while the game is running. Rates are per second.
class EarningRates {
 public:
  EarningRates(const TuningTables& tables, const Areas& areas, const AreaValues& values,
               const TicketPrice& ticketPrice)
      : tables_(tables), areas_(areas), values_(values), ticketPrice_(ticketPrice) {}
  EarningRates(const EarningRates&) = delete;
  EarningRates& operator=(const EarningRates&) = delete;

  // Average earnings per seat. GetSeatRate returns the earnings from the ticket, and
  // GetVendorRatePerSeat those from the vendor who serves the seat.
  double GetSeatRate() const;
  double GetVendorRatePerSeat() const;
  // Returns what the area earns with its current upgrades, even if it isn't unlocked yet.
  double GetAreaRate(AreaId area) const;
  // What all unlocked areas earn together in this time.
  double GetEstimatedEarnings(int seconds) const;

 private:
  double GetTicketFractionPerSecond(float fraction) const;

  const TuningTables& tables_;
  const Areas& areas_;
  const AreaValues& values_;
  const TicketPrice& ticketPrice_;
};

}  // namespace Game
