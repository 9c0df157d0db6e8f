#pragma once

#include "game/rules/enums.h"

namespace Game {

class Cards;
class EconomyHost;
class IdleKeys;
class Worlds;

// Draws random cards, mainly for packs.
class Packs {
 public:
  Packs(EconomyHost& host, const IdleKeys& keys, const Worlds& worlds, const Cards& cards)
      : host_(host), keys_(keys), worlds_(worlds), cards_(cards) {}
  Packs(const Packs&) = delete;
  Packs& operator=(const Packs&) = delete;

  // The number of free packs is reset every day at midnight, local time.
  int PullsPerDay() const { return 1; }
  bool CanPullFreePack();
  void PulledFreePack();

  // Whether the player can still gain anything from a pack of this rarity. Cards that have all
  // their stars don't appear in packs any more, unless all cards of the rarity have them.
  bool HasCardsLeft(Rarity rarity) const { return GetTotalWeight(rarity) > 0; }
  // Draws a random card. A card's chance is proportional to its weight in the tuning data.
  PlayerIndex GetRandomPlayerRarity(Rarity rarity) const;
  // Adds up the weights in order, and returns the first card with which the sum reaches `weight`.
  PlayerIndex GetPlayerAtWeight(Rarity rarity, float weight) const;
  // The chance that a pack of this rarity contains the card, from 0 to 1.
  float GetPlayerPercentageRate(Rarity rarity, PlayerIndex player) const;

  // Returns a random card, each with the same chance. If the rarity has no card of the archetype,
  // returns a card of any archetype.
  PlayerIndex GetRandomNonPlayer(Rarity rarity) const;
  PlayerIndex GetRandomNonPlayer(Rarity rarity, PlayerArchetype archetype) const;

 private:
  int GetPullsLeft() const;
  float GetWeight(PlayerIndex player) const;
  float GetTotalWeight(Rarity rarity) const;

  EconomyHost& host_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  const Cards& cards_;
};

}  // namespace Game
