/*
 * Describes the two tables of global settings to the engine, and looks up settings that depend on
 * an archetype or a rarity. Each setting is a member of its row type, and TuningCheck demands
 * exactly one row of each type. The two lookups choose among these members with a switch, so a new
 * archetype or rarity needs a member, an entry in the member list and a case.
 */
#include "game/rules/tuning_globals.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleGlobals::Describe(engine::TypeBuilder<MetaDataStorageIdleGlobals>& type) {
  using Row = MetaDataStorageIdleGlobals;
  type.Base<MetaDataStorageNodeIdle>();
  // A setting that is missing from this list isn't part of the type's description, even if the
  // class has a member for it.
  ENGINE_MEMBERS(Row, cycleTime, minimumOfflineTime, maximumOfflineTime, maximumManagedOfflineTime,
                 offlineAdvertMultiplier, estimatedEarningsModifier, offlineEarningModifier,
                 bankCollectAdvertMultiplier, useWorldId, crossPromotionDuration, spinsPerDay,
                 spinRewardMultiplier, notification1THours, notification2THours,
                 notification3THours);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleGlobals);

// Unlike MetaDataStorageIdleGlobals, this type has the settings of the stadium and its matches.
void MetaDataStorageIdleGameGlobals::Describe(
    engine::TypeBuilder<MetaDataStorageIdleGameGlobals>& type) {
  using Row = MetaDataStorageIdleGameGlobals;
  type.Base<MetaDataStorageNodeIdle>();
  // Includes the six archetype counts and the four pack prices that the lookups below return.
  ENGINE_MEMBERS(Row, averageMatchTime, concessionSpawnTime, concessionsMaxTime, storesSpawnTime,
                 storesMaxEarningsTime, concessionsEarningsMultiplier, gameWinModifier,
                 ballHitBonusPerc, outPlayerBonusPerc, pitchChanceMultiplier,
                 batterChanceMultiplier, foulThrowBaseMultiplier, safeThrowBaseMultiplier,
                 hitAccuracyBaseMultiplier, hitPowerBaseMultiplier, baseCatchRadius, baseThrowWidth,
                 baseRunSpeed, baseCatchChance, baseInterceptChance, allRounderCount, fielderCount,
                 catcherCount, powerHitterCount, accurateHitterCount, pitcherCount,
                 percentageEqualPointDistribution, averageMatchMultiplier, oppPercentageBoost,
                 oppPowerBaseline, baseTicketValue, maxSkillLevelCap, commonPackCost, rarePackCost,
                 epicPackCost, legendPackCost);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleGameGlobals);

// PlayerArchetype::Pitcher, for example, gives `pitcherCount`. A value without a case counts as 0,
// so no players of it are asked for.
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

// Rarity::Legendary gives `legendPackCost`, whose name is shorter than the rarity's. A value
// without a case costs 1000 and not 0, so it doesn't lead to a free pack. TuningCheck accepts the
// four prices only if they are finite and not negative.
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
  // The rarity is invalid.
  return 1000;
}

}  // namespace Game
