#pragma once

#include <memory>
#include <string>

namespace Game {

class DeferredCurrencyChange;
class EarningRates;
class EconomyHost;
class TuningTables;
class Wallet;

// What an absence pays.
class OfflinePay {
 public:
  OfflinePay(EconomyHost& host, const TuningTables& tables, Wallet& wallet,
             const EarningRates& rates)
      : host_(host), tables_(tables), wallet_(wallet), rates_(rates) {}
  OfflinePay(const OfflinePay&) = delete;
  OfflinePay& operator=(const OfflinePay&) = delete;

  // Durations are in seconds.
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
  EconomyHost& host_;
  const TuningTables& tables_;
  Wallet& wallet_;
  const EarningRates& rates_;
};

}  // namespace Game
