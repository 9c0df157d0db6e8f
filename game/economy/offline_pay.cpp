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

double OfflinePay::GetShareOfTicket(float share) const {
  const int matchTime = tables_.GetGameGlobals()->averageMatchTime;
  return matchTime > 0 ? matchValue_.GetGameValue() * share / matchTime : 0;
}

double OfflinePay::GetSeatEarnings() const {
  return GetShareOfTicket(tables_.GetGameGlobals()->averageMatchMultiplier);
}

double OfflinePay::GetServedSeatEarnings() const {
  return GetShareOfTicket(tables_.GetGameGlobals()->concessionsEarningsMultiplier);
}

double OfflinePay::GetAreaEarnings(AreaId area) const {
  switch (tables_.GetArea(area)->areaClass) {
    case AreaClass::Area_Stand:
      return values_.GetAreaTotalMisc(area) * GetSeatEarnings();
    case AreaClass::Area_Store:
      return values_.GetAreaProductValue(area) / 60;
    case AreaClass::Area_Vendor:
      return values_.GetUpgradeTotalMisc(areas_.GetAreaRequired(area),
                                         areas_.GetUpgradeRequired(area)) *
             GetServedSeatEarnings();
    case AreaClass::Area_Training:
      break;
  }
  return 0;
}

double OfflinePay::GetEstimatedEarnings(int duration) const {
  double perSecond = 0;
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       tables_.GetAreaControllerList()) {
    if (area->trackEarnings && areas_.GetAreaUnlocked(area->areaId)) {
      perSecond += GetAreaEarnings(area->areaId);
    }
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
