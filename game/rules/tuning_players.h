#pragma once

#include <string>

#include "game/rules/enums.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// One level of a skill, the same for all players. The rows of a skill follow each other, from level
// 0 on.
class MetaDataStorageIdleUpgradeSkills final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleUpgradeSkills>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(skillType);
  }

  Skill skillType = Skill::Player_Skill_Pitching_01;
  std::string genericItemId;
  int level = 0;
  bool isActiveLevel = false;
  bool isDefaultState = false;
  // In skill points.
  double cost = 0;
  double hardCurrencyCost = 0;
  float modifierGain = 0;
  // By how much the level improves the skill: with 0.5 it is half as good again.
  float modifier = 0;
  double valueGain = 0;
  double multiplierGain = 0;
  double totalValue = 0;
  double amountGain = 0;
  double totalAmount = 0;
  double rateGain = 0;
  double totalRate = 0;
};

// What the next level of a skill costs a card of the rarity.
class MetaDataStorageIdleSkillsCost final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleSkillsCost>& type);

  std::string GetDisplayName(int index, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(rarity) + "_" + std::to_string(index);
  }

  Rarity rarity = Rarity::Common;
  // Levels above the one that the card came with.
  int levelDiff = 0;
  int skillPointCost = 0;
};

// A card.
class MetaDataStorageIdlePlayers final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdlePlayers>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(playerID);
  }

  // 0 for a value that is no skill.
  int GetSkillStartingLevel(Skill skill) const;
  // What the card's name says; playerArchetype may differ.
  PlayerArchetype GetArchetype() const;

  PlayerIndex playerID{};
  PlayerArchetype playerArchetype = PlayerArchetype::Fielder;
  PlayerGender genderVariant = PlayerGender::Female1;
  // The others can't be won or owned.
  bool inGame = false;
  int pitchingLevel = 0;
  int hitAccuracyLevel = 0;
  int hitPowerLevel = 0;
  int catchingLevel = 0;
  int fieldingLevel = 0;
  int runningLevel = 0;
  bool unlockedAtStart = false;
  PowerUp powerUp = PowerUp::Null;
  PowerUpClass powerClass = PowerUpClass::Null;
  // In each match.
  int powerUses = 0;
  float powerUpModifier = 0;
  // How often packs hold the card, against the others of its rarity.
  float packSpawnWeight = 0;
  Skill powerUpSkill = Skill::Player_Skill_Catching_01;
  Rarity rarity = Rarity::Common;
};

// How much each skill counts for an archetype.
class MetaDataStorageIdlePlayerArchetypes final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdlePlayerArchetypes>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(archetype);
  }

  // 0 for a value that is no skill.
  float GetSkillWeight(Skill skill) const;

  PlayerArchetype archetype = PlayerArchetype::Fielder;
  float pitchingWeight = 0;
  float hittingAccuracyWeight = 0;
  float hittingPowerWeight = 0;
  float catchingWeight = 0;
  float fieldingWeight = 0;
  float runningWeight = 0;
};

}  // namespace Game
