#pragma once

#include <string>

#include "game/rules/enums.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// A rank of the league.
class MetaDataStorageIdleELORanking final : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleELORanking>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(rank);
  }

  // Returns 0 for an invalid rarity.
  int PlayersOfRarity(Rarity rarity) const;

  // The rating at which the rank begins.
  int pointsRequired = 0;
  Rank rank = Rank::Bronze3;
  // What a won and a lost match add to the rating. pointsLost is negative or 0.
  int pointsGain = 0;
  int pointsLost = 0;
  // How many cards of each rarity an opponent's team has.
  int commonPlayers = 0;
  int rarePlayers = 0;
  int epicPlayers = 0;
  int legendaryPlayers = 0;
};

}  // namespace Game
