#include "game/economy/offline_pay.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "game/economy/deferred_change.h"
#include "game/economy/earning_rates.h"
#include "game/economy/economy_host.h"
#include "game/economy/tuning_tables.h"

namespace Game {

double OfflinePay::GetOfflineReward(int duration) const {
  return rates_.GetEstimatedEarnings(duration) * tables_.GetGlobals()->offlineEarningModifier;
}

std::shared_ptr<DeferredCurrencyChange> OfflinePay::UpdateOfflineEarnings(int duration) {
  return std::make_shared<DeferredCurrencyChange>(wallet_, GetOfflineReward(duration));
}

int OfflinePay::GetMaximumOfflineTime() const {
  return host_.HasManager() ? GetMaximumManagedOfflineTime()
                            : tables_.GetGlobals()->maximumOfflineTime;
}

int OfflinePay::GetMaximumManagedOfflineTime() const {
  return tables_.GetGlobals()->maximumManagedOfflineTime;
}

double OfflinePay::GetOfflineAdvertMultiplier() const {
  return tables_.GetGlobals()->offlineAdvertMultiplier;
}

OfflinePay::Absence OfflinePay::MeasureAbsence(const Moment& left, const Moment& returned,
                                               int maximum) {
  const bool isBootKnown = !left.boot.empty() && !returned.boot.empty();
  // Without the IDs, only a lower uptime shows that the device was rebooted.
  const bool isSameBoot = isBootKnown ? left.boot == returned.boot : returned.uptime > left.uptime;
  // Prefer the uptime, because the player can't change it. But it restarts at 0 with each boot.
  const double seconds =
      isSameBoot ? returned.uptime - left.uptime : returned.realTime - left.realTime;
  // If the player has set the clock back, this is negative. They are then paid nothing.
  const int measured = engine::SaturatingCast<int>(seconds);
  return {.measured = measured, .paid = std::min(measured, maximum), .maximum = maximum};
}

}  // namespace Game
