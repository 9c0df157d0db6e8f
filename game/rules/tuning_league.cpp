/*
 * Describes the rows of league ranks to the type system and picks a rank's number of cards by
 * rarity.
 */
#include "game/rules/tuning_league.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleELORanking::Describe(
    engine::TypeBuilder<MetaDataStorageIdleELORanking>& type) {
  using Row = MetaDataStorageIdleELORanking;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, pointsRequired, rank, pointsGain, pointsLost, commonPlayers, rarePlayers,
                 epicPlayers, legendaryPlayers);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleELORanking);

int MetaDataStorageIdleELORanking::PlayersOfRarity(Rarity rarity) const {
  switch (rarity) {
    case Rarity::Common:
      return commonPlayers;
    case Rarity::Rare:
      return rarePlayers;
    case Rarity::Epic:
      return epicPlayers;
    case Rarity::Legendary:
      return legendaryPlayers;
  }
  // Reached only by a value that matches no case. A rarity added to the enumeration without a case
  // here would silently count 0 cards.
  return 0;
}

}  // namespace Game
