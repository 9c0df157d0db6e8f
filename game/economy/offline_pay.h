#pragma once

#include <memory>
#include <string>

namespace Game {

class DeferredCurrencyChange;
class EarningRates;
class EconomyHost;
class TuningTables;
class Wallet;

// Pays the player for the time when the game wasn't running.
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

  // The longest absence that the player is paid for, in seconds, without the extra hours from the
  // advertising campaign.
  int GetMaximumOfflineTime() const;
  // What GetMaximumOfflineTime returns once the player has bought a manager.
  int GetMaximumManagedOfflineTime() const;
  double GetOfflineAdvertMultiplier() const;

  // A moment, measured with two clocks: in seconds since 1970, and in seconds since the device was
  // booted. `boot` is an ID that changes whenever the device is booted. It is empty if unknown.
  struct Moment {
    double realTime = 0;
    double uptime = 0;
    std::string boot = {};
  };
  struct Absence {
    // How long the player was away, in seconds. Negative if they have set the clock back.
    int measured = 0;
    // The seconds that the player is paid for. If this is below 1, they get nothing.
    int paid = 0;
    int maximum = 0;
  };
  // Measures the absence with the device's uptime, because the player can't change it. If the
  // device was rebooted during the absence, uses the real time instead.
  static Absence MeasureAbsence(const Moment& left, const Moment& returned, int maximum);

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
  Wallet& wallet_;
  const EarningRates& rates_;
};

}  // namespace Game
