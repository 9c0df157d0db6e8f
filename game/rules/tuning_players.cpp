/*
 * Describes four kinds of rows to the type system: skill levels, skill prices, cards and archetype
 * weights. It also holds the lookups that turn a Skill into the matching field of a card or an
 * archetype, and the one that derives an archetype from a card's ID. The lookups only read their
 * own row and report nothing when a value is invalid.
 */
#include "game/rules/tuning_players.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleUpgradeSkills::Describe(
    engine::TypeBuilder<MetaDataStorageIdleUpgradeSkills>& type) {
  using Row = MetaDataStorageIdleUpgradeSkills;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, skillType, genericItemId, level, isActiveLevel, isDefaultState, cost,
                 hardCurrencyCost, modifierGain, modifier, valueGain, multiplierGain, totalValue,
                 amountGain, totalAmount, rateGain, totalRate);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleUpgradeSkills);

void MetaDataStorageIdleSkillsCost::Describe(
    engine::TypeBuilder<MetaDataStorageIdleSkillsCost>& type) {
  using Row = MetaDataStorageIdleSkillsCost;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, rarity, levelDiff, skillPointCost);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleSkillsCost);

void MetaDataStorageIdlePlayers::Describe(engine::TypeBuilder<MetaDataStorageIdlePlayers>& type) {
  using Row = MetaDataStorageIdlePlayers;
  type.Base<MetaDataStorageNodeIdle>();
  // ENGINE_MEMBERS uses the name of the field as the name in the data files, so renaming a field
  // here also changes which data it matches. Only Member takes a separate name.
  ENGINE_MEMBERS(Row, playerID);
  // In the data files, this name begins with a capital letter, unlike the others.
  type.Member("PlayerArchetype", &Row::playerArchetype);
  ENGINE_MEMBERS(Row, genderVariant, inGame, pitchingLevel, hitAccuracyLevel, hitPowerLevel,
                 catchingLevel, fieldingLevel, runningLevel, unlockedAtStart, powerUp, powerClass,
                 powerUses, powerUpModifier, packSpawnWeight, powerUpSkill, rarity);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdlePlayers);

void MetaDataStorageIdlePlayerArchetypes::Describe(
    engine::TypeBuilder<MetaDataStorageIdlePlayerArchetypes>& type) {
  using Row = MetaDataStorageIdlePlayerArchetypes;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, archetype, pitchingWeight, hittingAccuracyWeight, hittingPowerWeight,
                 catchingWeight, fieldingWeight, runningWeight);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdlePlayerArchetypes);

// A skill needs a case both here and in GetSkillWeight. With a case in only one of them, it would
// have a starting level but no weight, or the reverse.
int MetaDataStorageIdlePlayers::GetSkillStartingLevel(Skill skill) const {
  switch (skill) {
    case Skill::Player_Skill_Pitching_01:
      return pitchingLevel;
    case Skill::Player_Skill_Fielding_01:
      return fieldingLevel;
    case Skill::Player_Skill_Catching_01:
      return catchingLevel;
    case Skill::Player_Skill_HitAccuracy_01:
      return hitAccuracyLevel;
    case Skill::Player_Skill_HitPower_01:
      return hitPowerLevel;
    case Skill::Player_Skill_Running_01:
      return runningLevel;
  }
  // Callers can't tell this result from a card that really starts at level 0.
  return 0;
}

// Compares names as text, so the result depends on how the enumerators of PlayerIndex and
// PlayerArchetype are spelled, including upper and lower case.
PlayerArchetype MetaDataStorageIdlePlayers::GetArchetype() const {
  using enum PlayerArchetype;
  const std::string name = engine::GetEnumerationName(playerID);
  // The first match wins. None of these six names contains another, so the order doesn't matter
  // now. It would if a name such as Hitter were added, because that also occurs in PowerHitter and
  // AccurateHitter.
  for (const PlayerArchetype archetype :
       {AllRounder, Fielder, Catcher, PowerHitter, AccurateHitter, Pitcher}) {
    // For Player_T1_Pitcher_1, the first five names aren't found, and Pitcher is found at position
    // 10.
    if (name.find(engine::GetEnumerationName(archetype)) != std::string::npos) {
      return archetype;
    }
  }
  // The names of event cards, such as Player_T3_Event_Santa, contain no archetype.
  return AllRounder;
}

float MetaDataStorageIdlePlayerArchetypes::GetSkillWeight(Skill skill) const {
  switch (skill) {
    case Skill::Player_Skill_Pitching_01:
      return pitchingWeight;
    case Skill::Player_Skill_Fielding_01:
      return fieldingWeight;
    case Skill::Player_Skill_Catching_01:
      return catchingWeight;
    case Skill::Player_Skill_HitAccuracy_01:
      return hittingAccuracyWeight;
    case Skill::Player_Skill_HitPower_01:
      return hittingPowerWeight;
    case Skill::Player_Skill_Running_01:
      return runningWeight;
  }
  // As a weight, 0 adds nothing to a sum of weights.
  return 0;
}

}  // namespace Game
