#include "game/rules/tuning_league.h"

#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleELORanking::Describe(
    engine::TypeBuilder<MetaDataStorageIdleELORanking>& type) {
  using Row = MetaDataStorageIdleELORanking;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("pointsRequired", &Row::pointsRequired);
  type.Member("rank", &Row::rank);
  type.Member("pointsGain", &Row::pointsGain);
  type.Member("pointsLost", &Row::pointsLost);
  type.Member("commonPlayers", &Row::commonPlayers);
  type.Member("rarePlayers", &Row::rarePlayers);
  type.Member("epicPlayers", &Row::epicPlayers);
  type.Member("legendaryPlayers", &Row::legendaryPlayers);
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
  return 0;
}

}  // namespace Game
