#pragma once

#include <map>
#include <vector>

#include "engine/base/event.h"
#include "game/rules/enums.h"

namespace Game {

class Cards;
class EconomyHost;
class IdleKeys;
class SkillPoints;
class TuningTables;
class Worlds;
class Zones;

// The six skills of each card. The player can raise a skill by a fixed number of levels, and by one
// more level for each star of the card.
class Skills {
 public:
  Skills(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds,
         const Zones& zones, const Cards& cards, SkillPoints& points)
      : host_(host),
        tables_(tables),
        keys_(keys),
        worlds_(worlds),
        zones_(zones),
        cards_(cards),
        points_(points) {}
  Skills(const Skills&) = delete;
  Skills& operator=(const Skills&) = delete;

  void SetupSkillsCost();

  // Return the level that the card `player` has in `skill`. GetSkillLevel uses the current world
  // and zone.
  int GetUpgradeLevel(PlayerIndex player, Skill skill, int world, int zone) const;
  int GetSkillLevel(PlayerIndex player, Skill skill) const;
  void SetSkillLevel(Skill skill, PlayerIndex player, int level);
  // The sum of the card's six skill levels.
  int GetPlayerLevel(PlayerIndex player) const;
  // The level before any upgrade. 0 if the player can't own this card.
  int GetUpgradeDefaultLevel(PlayerIndex player, Skill skill) const;
  // The highest level that the card can reach with its current stars, and the highest level that
  // the skill has at all.
  int GetMaximumUpgradeLevel(PlayerIndex player, Skill skill) const;
  int GetMaximumUpgradeLevel(Skill skill) const;
  // How many levels the player can buy for each skill of this card with its current stars.
  int GetMaxSkillDiffLevel(PlayerIndex player) const;
  bool IsUpgradeSkillMaxed(PlayerIndex player, Skill skill) const;

  // Prices in skill points. `boughtLevels` counts the levels above the card's starting level. Call
  // IsUpgradeSkillMaxed first, because there are also prices for levels that the card can't reach
  // yet.
  int GetNextLevelSkillUpgradeCost(PlayerIndex player, int boughtLevels) const;
  int GetSkillPointsUpgradeCost(PlayerIndex player, Skill skill, int world, int zone) const;
  bool CanAffordNextSkillLevelUpgrade(PlayerIndex player, int boughtLevels) const;
  bool CanAffordUpgrade(PlayerIndex player, Skill skill) const;

  // Buys the next level of `skill`. Throws InvalidOperationError if the player doesn't have enough
  // skill points.
  void Upgrade(PlayerIndex player, Skill skill);
  void Upgrade(Skill skill, PlayerIndex player, int world, int zone);
  // For debug tools.
  void UpgradeNoCost(Skill skill, PlayerIndex player, int world, int zone);
  void UpgradeMaxNoCost(Skill skill, PlayerIndex player, int world, int zone);
  engine::Event<PlayerIndex, Skill, int>& PlayerSkillHasChangedLevel() {
    return playerSkillHasChangedLevel_;
  }

  // The factor by which the skill improves the team member's performance in matches.
  double GetSkillModifier(PlayerIndex player, Skill skill) const;
  double GetSkillModifierAtLevel(PlayerIndex player, Skill skill, int level) const;

 private:
  // Like GetUpgradeDefaultLevel, but also works for cards that only opponents can have.
  int GetStartingLevel(PlayerIndex player, Skill skill) const;
  // The prices of all levels above the starting level, in order.
  const std::vector<int>& GetCosts(PlayerIndex player) const;
  void SaveLevel(Skill skill, PlayerIndex player, int world, int zone, int level);

  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  const Zones& zones_;
  const Cards& cards_;
  SkillPoints& points_;
  std::map<Rarity, std::vector<int>> costs_;
  engine::EventSource<PlayerIndex, Skill, int> playerSkillHasChangedLevel_;
};

}  // namespace Game
