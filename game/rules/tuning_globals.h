#pragma once

#include <string>

#include "game/rules/enums.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// Settings that every idle game has. This table has a single row.
class MetaDataStorageIdleGlobals final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleGlobals>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return "Globals";
  }

  static constexpr int hourToSeconds = 3600;

  // Returns when each reminder appears, in seconds after the player has left the game.
  int GetNotification1Time() const { return notification1THours * hourToSeconds; }
  int GetNotification2Time() const { return notification2THours * hourToSeconds; }
  int GetNotification3Time() const { return notification3THours * hourToSeconds; }

  float cycleTime = 15;
  // In seconds. After a shorter absence, the player gets their earnings without a popup.
  int minimumOfflineTime = 0;
  // In seconds. Players who are away for longer are only paid for this time.
  int maximumOfflineTime = 0;
  // Replaces maximumOfflineTime for players who have bought a manager.
  int maximumManagedOfflineTime = 0;
  double offlineAdvertMultiplier = 0;
  float estimatedEarningsModifier = 0;
  float offlineEarningModifier = 0;
  double bankCollectAdvertMultiplier = 3;
  // Whether the saved game's keys for a world contain the world's ID instead of its number.
  bool useWorldId = false;
  double crossPromotionDuration = 60;
  int spinsPerDay = 3;
  int spinRewardMultiplier = 2;
  int notification1THours = 12;
  int notification2THours = 24;
  int notification3THours = 48;
};

// Settings of the baseball game. This table has a single row.
class MetaDataStorageIdleGameGlobals final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleGameGlobals>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return "Globals";
  }

  // Returns 0 for an invalid archetype.
  int GetArchetypeCount(PlayerArchetype archetype) const;
  // Returns 1000 for an invalid rarity.
  double GetPackCost(Rarity rarity) const;

  // This and the next four are in seconds.
  int averageMatchTime = 0;
  int concessionSpawnTime = 0;
  int concessionsMaxTime = 0;
  int storesSpawnTime = 0;
  float storesMaxEarningsTime = 0;
  float concessionsEarningsMultiplier = 0;
  float gameWinModifier = 0;
  float ballHitBonusPerc = 0;
  float outPlayerBonusPerc = 0;
  float pitchChanceMultiplier = 0;
  float batterChanceMultiplier = 0;
  float foulThrowBaseMultiplier = 0;
  float safeThrowBaseMultiplier = 0;
  float hitAccuracyBaseMultiplier = 0;
  float hitPowerBaseMultiplier = 0;
  float baseCatchRadius = 0;
  float baseThrowWidth = 0;
  float baseRunSpeed = 0;
  float baseCatchChance = 0;
  float baseInterceptChance = 0;
  // How many team members of each archetype a team should have. The game doesn't use these numbers
  // yet.
  int allRounderCount = 0;
  int fielderCount = 0;
  int catcherCount = 0;
  int powerHitterCount = 0;
  int accurateHitterCount = 0;
  int pitcherCount = 0;
  // Which share of an opponent's skill points is divided equally among the team. The rest is given
  // out at random.
  float percentageEqualPointDistribution = 0;
  float averageMatchMultiplier = 0;
  float oppPercentageBoost = 0;
  int oppPowerBaseline = 0;
  double baseTicketValue = 0;
  // How many levels a skill can rise above its starting level while the card has no stars.
  int maxSkillLevelCap = 0;
  double commonPackCost = 0;
  double rarePackCost = 0;
  double epicPackCost = 0;
  double legendPackCost = 0;
};

}  // namespace Game
