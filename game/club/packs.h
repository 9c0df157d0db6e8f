#pragma once

#include "game/rules/enums.h"

namespace Game {

class Cards;
class EconomyHost;
class IdleKeys;
class Worlds;

// Draws random cards, for example for packs.
class Packs {
 public:
  Packs(EconomyHost& host, const IdleKeys& keys, const Worlds& worlds, const Cards& cards)
      : host_(host), keys_(keys), worlds_(worlds), cards_(cards) {}
  Packs(const Packs&) = delete;
  Packs& operator=(const Packs&) = delete;

  // How many free packs the player can open each day. A day begins at midnight, local time.
  int PullsPerDay() const { return 1; }
  // Also gives the player the free packs of a new day.
  bool CanPullFreePack();
  void PulledFreePack();

  // Draws a random card for a pack. A card's chance is proportional to its weight in the tuning
  // data.
  PlayerIndex GetRandomPlayerRarity(Rarity rarity) const;
  // Returns the card that the random number `weight` selects. `weight` must be between 0 and the
  // sum of the cards' weights.
  PlayerIndex GetPlayerAtWeight(Rarity rarity, float weight) const;
  // The chance that a pack of this rarity contains the card `player`, from 0 to 1.
  float GetPlayerPercentageRate(Rarity rarity, PlayerIndex player) const;

  // Return a random card, even one that only opponents can have. All cards have the same chance.
  // `archetype` is ignored if no card of this rarity has it.
  PlayerIndex GetRandomNonPlayer(Rarity rarity) const;
  PlayerIndex GetRandomNonPlayer(Rarity rarity, PlayerArchetype archetype) const;

 private:
  // If a new day has begun, saves that the player can open all free packs again.
  void RenewFreePacks();
  int GetPullsLeft() const;
  float GetTotalWeight(Rarity rarity) const;

  EconomyHost& host_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  const Cards& cards_;
};

}  // namespace Game
