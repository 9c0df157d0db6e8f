#pragma once

#include "game/rules/enums.h"

namespace Game {

class Cards;
class EconomyHost;
class IdleKeys;
class Worlds;

// Random cards: from packs, and for the teams of opponents.
class Packs {
 public:
  Packs(EconomyHost& host, const IdleKeys& keys, const Worlds& worlds, const Cards& cards)
      : host_(host), keys_(keys), worlds_(worlds), cards_(cards) {}
  Packs(const Packs&) = delete;
  Packs& operator=(const Packs&) = delete;

  // Free packs come with the local calendar day.
  int PullsPerDay() const { return 1; }
  bool CanPullFreePack();
  void PulledFreePack();

  // A complete card is in no pack as long as another one can gain from it. When none can, a pack
  // brings nothing more.
  bool HasCardsLeft(Rarity rarity) const { return GetTotalWeight(rarity) > 0; }
  // By the cards' weights.
  PlayerIndex GetRandomPlayerRarity(Rarity rarity) const;
  // The first card with which the weights, summed up in order, reach this one.
  PlayerIndex GetPlayerAtWeight(Rarity rarity, float weight) const;
  // The share of the rarity's packs that hold the card.
  float GetPlayerPercentageRate(Rarity rarity, PlayerIndex player) const;

  // Any card, each as likely as the others. Without one of the archetype, any of the rarity.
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
