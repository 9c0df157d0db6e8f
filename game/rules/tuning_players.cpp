#include "game/rules/tuning_players.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleUpgradeSkills::Describe(
    engine::TypeBuilder<MetaDataStorageIdleUpgradeSkills>& type) {
  using Row = MetaDataStorageIdleUpgradeSkills;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("skillType", &Row::skillType);
  type.Member("genericItemId", &Row::genericItemId);
  type.Member("level", &Row::level);
  type.Member("isActiveLevel", &Row::isActiveLevel);
  type.Member("isDefaultState", &Row::isDefaultState);
  type.Member("cost", &Row::cost);
  type.Member("hardCurrencyCost", &Row::hardCurrencyCost);
  type.Member("modifierGain", &Row::modifierGain);
  type.Member("modifier", &Row::modifier);
  type.Member("valueGain", &Row::valueGain);
  type.Member("multiplierGain", &Row::multiplierGain);
  type.Member("totalValue", &Row::totalValue);
  type.Member("amountGain", &Row::amountGain);
  type.Member("totalAmount", &Row::totalAmount);
  type.Member("rateGain", &Row::rateGain);
  type.Member("totalRate", &Row::totalRate);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleUpgradeSkills);

void MetaDataStorageIdleSkillsCost::Describe(
    engine::TypeBuilder<MetaDataStorageIdleSkillsCost>& type) {
  using Row = MetaDataStorageIdleSkillsCost;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("rarity", &Row::rarity);
  type.Member("levelDiff", &Row::levelDiff);
  type.Member("skillPointCost", &Row::skillPointCost);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleSkillsCost);

void MetaDataStorageIdlePlayers::Describe(engine::TypeBuilder<MetaDataStorageIdlePlayers>& type) {
  using Row = MetaDataStorageIdlePlayers;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("playerID", &Row::playerID);
  type.Member("PlayerArchetype", &Row::playerArchetype);
  type.Member("genderVariant", &Row::genderVariant);
  type.Member("inGame", &Row::inGame);
  type.Member("pitchingLevel", &Row::pitchingLevel);
  type.Member("hitAccuracyLevel", &Row::hitAccuracyLevel);
  type.Member("hitPowerLevel", &Row::hitPowerLevel);
  type.Member("catchingLevel", &Row::catchingLevel);
  type.Member("fieldingLevel", &Row::fieldingLevel);
  type.Member("runningLevel", &Row::runningLevel);
  type.Member("unlockedAtStart", &Row::unlockedAtStart);
  type.Member("powerUp", &Row::powerUp);
  type.Member("powerClass", &Row::powerClass);
  type.Member("powerUses", &Row::powerUses);
  type.Member("powerUpModifier", &Row::powerUpModifier);
  type.Member("packSpawnWeight", &Row::packSpawnWeight);
  type.Member("powerUpSkill", &Row::powerUpSkill);
  type.Member("rarity", &Row::rarity);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdlePlayers);

void MetaDataStorageIdlePlayerArchetypes::Describe(
    engine::TypeBuilder<MetaDataStorageIdlePlayerArchetypes>& type) {
  using Row = MetaDataStorageIdlePlayerArchetypes;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("archetype", &Row::archetype);
  type.Member("pitchingWeight", &Row::pitchingWeight);
  type.Member("hittingAccuracyWeight", &Row::hittingAccuracyWeight);
  type.Member("hittingPowerWeight", &Row::hittingPowerWeight);
  type.Member("catchingWeight", &Row::catchingWeight);
  type.Member("fieldingWeight", &Row::fieldingWeight);
  type.Member("runningWeight", &Row::runningWeight);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdlePlayerArchetypes);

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
  return 0;
}

PlayerArchetype MetaDataStorageIdlePlayers::GetArchetype() const {
  using enum PlayerArchetype;
  const std::string name = engine::GetEnumerationName(playerID);
  for (const PlayerArchetype archetype :
       {AllRounder, Fielder, Catcher, PowerHitter, AccurateHitter, Pitcher}) {
    if (name.find(engine::GetEnumerationName(archetype)) != std::string::npos) {
      return archetype;
    }
  }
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
  return 0;
}

}  // namespace Game
