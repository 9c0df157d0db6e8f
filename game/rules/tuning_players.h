#pragma once

#include <string>

#include "game/rules/enums.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// One level of a skill, the same for all cards. All levels of a skill must be in consecutive rows,
// starting with level 0.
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
  // The game uses the prices in MetaDataStorageIdleSkillsCost instead of this one.
  double cost = 0;
  double hardCurrencyCost = 0;
  float modifierGain = 0;
  // How much better the skill is than without any level: 0.5 means 50 % better.
  float modifier = 0;
  double valueGain = 0;
  double multiplierGain = 0;
  double totalValue = 0;
  double amountGain = 0;
  double totalAmount = 0;
  double rateGain = 0;
  double totalRate = 0;
};

// The price of a skill's next level, for cards of one rarity.
class MetaDataStorageIdleSkillsCost final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleSkillsCost>& type);

  std::string GetDisplayName(int index, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(rarity) + "_" + std::to_string(index);
  }

  Rarity rarity = Rarity::Common;
  // The number of the level, counted from the card's starting level: 1 is the first level that the
  // player can buy.
  int levelDiff = 0;
  int skillPointCost = 0;
};

// A card, which stands for a baseball player.
class MetaDataStorageIdlePlayers final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdlePlayers>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(playerID);
  }

  // Returns 0 for an invalid skill.
  int GetSkillStartingLevel(Skill skill) const;
  // Reads the archetype from the card's ID: returns Pitcher for Player_T1_Pitcher_1. The game
  // itself uses playerArchetype instead.
  PlayerArchetype GetArchetype() const;

  PlayerIndex playerID{};
  PlayerArchetype playerArchetype = PlayerArchetype::Fielder;
  PlayerGender genderVariant = PlayerGender::Female1;
  // Whether the card can be won and owned.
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
  // How often the power-up can be used in each match.
  int powerUses = 0;
  float powerUpModifier = 0;
  // How likely a pack contains the card, compared with other cards of its rarity.
  float packSpawnWeight = 0;
  Skill powerUpSkill = Skill::Player_Skill_Catching_01;
  Rarity rarity = Rarity::Common;
};

// How the skill points of an opponent's team are distributed. For each archetype, the weights tell
// how likely each skill is to get the next point.
class MetaDataStorageIdlePlayerArchetypes final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdlePlayerArchetypes>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(archetype);
  }

  // Returns 0 for an invalid skill.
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
