#pragma once

#include <memory>
#include <string>

#include "game/rules/area_id.h"

namespace Game {

class AreaValues;
class Areas;
class DeferredCurrencyChange;
class EconomyHost;
class MatchValue;
class TuningTables;
class Wallet;

// What the stadium earns over a time, and what of it an absence pays.
class OfflinePay {
 public:
  OfflinePay(EconomyHost& host, const TuningTables& tables, Wallet& wallet, const Areas& areas,
             const AreaValues& values, const MatchValue& matchValue)
      : host_(host),
        tables_(tables),
        wallet_(wallet),
        areas_(areas),
        values_(values),
        matchValue_(matchValue) {}
  OfflinePay(const OfflinePay&) = delete;
  OfflinePay& operator=(const OfflinePay&) = delete;

  // What a seat brings in a second: by its ticket, and for each vendor who serves it.
  double GetSeatEarnings() const;
  double GetServedSeatEarnings() const;
  // What the area earns in a second at its present levels, open or not.
  double GetAreaEarnings(AreaId area) const;

  // Durations are in seconds.
  double GetEstimatedEarnings(int duration) const;
  double GetOfflineReward(int duration) const;
  std::shared_ptr<DeferredCurrencyChange> UpdateOfflineEarnings(int duration);

  // The longest absence that is paid.
  int GetMaximumOfflineTime() const;
  int GetMaximumManagedOfflineTime() const;
  double GetOfflineAdvertMultiplier() const;

  // A moment on both clocks, in seconds: since 1970, and since the device booted. That boot may be
  // unknown.
  struct Moment {
    double realTime = 0;
    double uptime = 0;
    std::string boot = {};
  };
  struct Absence {
    // As it was; negative when the player has set the clock back.
    int measured = 0;
    // What of it is paid; nothing below 1.
    int paid = 0;
    int maximum = 0;
  };
  // The uptime counts, since the player can't set it; after a reboot, the other clock.
  static Absence MeasureAbsence(const Moment& left, const Moment& returned, int maximum);

 private:
  double GetShareOfTicket(float share) const;

  EconomyHost& host_;
  const TuningTables& tables_;
  Wallet& wallet_;
  const Areas& areas_;
  const AreaValues& values_;
  const MatchValue& matchValue_;
};

}  // namespace Game
