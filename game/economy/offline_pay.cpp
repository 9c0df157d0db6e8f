#include "game/economy/offline_pay.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/deferred_change.h"
#include "game/economy/economy_host.h"
#include "game/economy/match_value.h"
#include "game/economy/tuning_tables.h"

namespace Game {

double OfflinePay::GetEstimatedEarnings(int duration) const {
  const MetaDataStorageIdleGameGlobals& globals = *tables_.GetGameGlobals();
  const double gameValue = matchValue_.GetGameValue();
  double seats = 0;
  double vendorSeats = 0;
  double storesPerMinute = 0;
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       tables_.GetAreaControllerList()) {
    if (!area->trackEarnings || !areas_.GetAreaUnlocked(area->areaId)) {
      continue;
    }
    switch (area->areaClass) {
      case AreaClass::Area_Stand:
        seats += values_.GetAreaTotalMisc(area->areaId);
        break;
      case AreaClass::Area_Store:
        storesPerMinute += values_.GetAreaProductValue(area->areaId);
        break;
      case AreaClass::Area_Vendor:
        vendorSeats += values_.GetUpgradeTotalMisc(areas_.GetAreaRequired(area->areaId),
                                                   areas_.GetUpgradeRequired(area->areaId));
        break;
      case AreaClass::Area_Training:
        break;
    }
  }
  double perSecond = storesPerMinute / 60;
  if (globals.averageMatchTime > 0) {
    perSecond += gameValue *
                 (seats * globals.averageMatchMultiplier +
                  vendorSeats * globals.concessionsEarningsMultiplier) /
                 globals.averageMatchTime;
  }
  return perSecond * duration * tables_.GetGlobals()->estimatedEarningsModifier;
}

double OfflinePay::GetOfflineReward(int duration) const {
  return GetEstimatedEarnings(duration) * tables_.GetGlobals()->offlineEarningModifier;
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
  const bool isSameBoot = isBootKnown ? left.boot == returned.boot : returned.uptime > left.uptime;
  const int measured = engine::SaturatingCast<int>(isSameBoot ? returned.uptime - left.uptime
                                                              : returned.realTime - left.realTime);
  return {measured, std::min(measured, maximum), maximum};
}

}  // namespace Game
