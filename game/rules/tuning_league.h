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

  // 0 for a value that is no rarity.
  int PlayersOfRarity(Rarity rarity) const;

  // The rating at which the rank begins.
  int pointsRequired = 0;
  Rank rank = Rank::Bronze3;
  // Both are added to the rating, after a won and after a lost match: the second is not positive.
  int pointsGain = 0;
  int pointsLost = 0;
  // How many players of each rarity an opponent has.
  int commonPlayers = 0;
  int rarePlayers = 0;
  int epicPlayers = 0;
  int legendaryPlayers = 0;
};

}  // namespace Game
