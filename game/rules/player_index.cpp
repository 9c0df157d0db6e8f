#include "game/rules/player_index.h"

namespace Game {

namespace CardNames {
ENGINE_ENUMERATION(PlayerIndex, GAME_CARDS);
}

const engine::EnumerationTable& DescribeEnumeration(PlayerIndex card) {
  return CardNames::DescribeEnumeration(card);
}

}  // namespace Game
