#include "game/rules/tuning_globals.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleGlobals::Describe(engine::TypeBuilder<MetaDataStorageIdleGlobals>& type) {
  using Row = MetaDataStorageIdleGlobals;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("cycleTime", &Row::cycleTime);
  type.Member("minimumOfflineTime", &Row::minimumOfflineTime);
  type.Member("maximumOfflineTime", &Row::maximumOfflineTime);
  type.Member("maximumManagedOfflineTime", &Row::maximumManagedOfflineTime);
  type.Member("offlineAdvertMultiplier", &Row::offlineAdvertMultiplier);
  type.Member("estimatedEarningsModifier", &Row::estimatedEarningsModifier);
  type.Member("offlineEarningModifier", &Row::offlineEarningModifier);
  type.Member("bankCollectAdvertMultiplier", &Row::bankCollectAdvertMultiplier);
  type.Member("useWorldId", &Row::useWorldId);
  type.Member("crossPromotionDuration", &Row::crossPromotionDuration);
  type.Member("spinsPerDay", &Row::spinsPerDay);
  type.Member("spinRewardMultiplier", &Row::spinRewardMultiplier);
  type.Member("notification1THours", &Row::notification1THours);
  type.Member("notification2THours", &Row::notification2THours);
  type.Member("notification3THours", &Row::notification3THours);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleGlobals);

void MetaDataStorageIdleGameGlobals::Describe(
    engine::TypeBuilder<MetaDataStorageIdleGameGlobals>& type) {
  using Row = MetaDataStorageIdleGameGlobals;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("averageMatchTime", &Row::averageMatchTime);
  type.Member("concessionSpawnTime", &Row::concessionSpawnTime);
  type.Member("concessionsMaxTime", &Row::concessionsMaxTime);
  type.Member("storesSpawnTime", &Row::storesSpawnTime);
  type.Member("storesMaxEarningsTime", &Row::storesMaxEarningsTime);
  type.Member("concessionsEarningsMultiplier", &Row::concessionsEarningsMultiplier);
  type.Member("gameWinModifier", &Row::gameWinModifier);
  type.Member("ballHitBonusPerc", &Row::ballHitBonusPerc);
  type.Member("outPlayerBonusPerc", &Row::outPlayerBonusPerc);
  type.Member("pitchChanceMultiplier", &Row::pitchChanceMultiplier);
  type.Member("batterChanceMultiplier", &Row::batterChanceMultiplier);
  type.Member("foulThrowBaseMultiplier", &Row::foulThrowBaseMultiplier);
  type.Member("safeThrowBaseMultiplier", &Row::safeThrowBaseMultiplier);
  type.Member("hitAccuracyBaseMultiplier", &Row::hitAccuracyBaseMultiplier);
  type.Member("hitPowerBaseMultiplier", &Row::hitPowerBaseMultiplier);
  type.Member("baseCatchRadius", &Row::baseCatchRadius);
  type.Member("baseThrowWidth", &Row::baseThrowWidth);
  type.Member("baseRunSpeed", &Row::baseRunSpeed);
  type.Member("baseCatchChance", &Row::baseCatchChance);
  type.Member("baseInterceptChance", &Row::baseInterceptChance);
  type.Member("allRounderCount", &Row::allRounderCount);
  type.Member("fielderCount", &Row::fielderCount);
  type.Member("catcherCount", &Row::catcherCount);
  type.Member("powerHitterCount", &Row::powerHitterCount);
  type.Member("accurateHitterCount", &Row::accurateHitterCount);
  type.Member("pitcherCount", &Row::pitcherCount);
  type.Member("percentageEqualPointDistribution", &Row::percentageEqualPointDistribution);
  type.Member("averageMatchMultiplier", &Row::averageMatchMultiplier);
  type.Member("oppPercentageBoost", &Row::oppPercentageBoost);
  type.Member("oppPowerBaseline", &Row::oppPowerBaseline);
  type.Member("baseTicketValue", &Row::baseTicketValue);
  type.Member("maxSkillLevelCap", &Row::maxSkillLevelCap);
  type.Member("commonPackCost", &Row::commonPackCost);
  type.Member("rarePackCost", &Row::rarePackCost);
  type.Member("epicPackCost", &Row::epicPackCost);
  type.Member("legendPackCost", &Row::legendPackCost);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleGameGlobals);

int MetaDataStorageIdleGameGlobals::GetArchetypeCount(PlayerArchetype archetype) const {
  switch (archetype) {
    case PlayerArchetype::Fielder:
      return fielderCount;
    case PlayerArchetype::Pitcher:
      return pitcherCount;
    case PlayerArchetype::Catcher:
      return catcherCount;
    case PlayerArchetype::AllRounder:
      return allRounderCount;
    case PlayerArchetype::PowerHitter:
      return powerHitterCount;
    case PlayerArchetype::AccurateHitter:
      return accurateHitterCount;
  }
  return 0;
}

double MetaDataStorageIdleGameGlobals::GetPackCost(Rarity rarity) const {
  switch (rarity) {
    case Rarity::Common:
      return commonPackCost;
    case Rarity::Rare:
      return rarePackCost;
    case Rarity::Epic:
      return epicPackCost;
    case Rarity::Legendary:
      return legendPackCost;
  }
  return 1000;
}

}  // namespace Game
