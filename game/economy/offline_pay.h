#pragma once

#include <memory>
#include <string>

namespace Game {

class DeferredCurrencyChange;
class EarningRates;
class EconomyHost;
class TuningTables;
class Wallet;

// The player's earnings while they are away.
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

  // The longest absence that is paid. It is longer for players who have a manager.
  int GetMaximumOfflineTime() const;
  int GetMaximumManagedOfflineTime() const;
  double GetOfflineAdvertMultiplier() const;

  // A moment on two clocks, in seconds: since 1970, and since the device was started. `boot`
  // identifies that start. It is empty if unknown.
  struct Moment {
    double realTime = 0;
    double uptime = 0;
    std::string boot = {};
  };
  struct Absence {
    // The real length. Negative if the player has set the clock back.
    int measured = 0;
    // The part that is paid. Below 1, nothing is paid.
    int paid = 0;
    int maximum = 0;
  };
  // Goes by the uptime, because the player can't change it. If the device was restarted in between,
  // goes by the real time.
  static Absence MeasureAbsence(const Moment& left, const Moment& returned, int maximum);

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
  Wallet& wallet_;
  const EarningRates& rates_;
};

}  // namespace Game
