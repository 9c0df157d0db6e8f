#pragma once

#include "game/idle/opponents.h"

namespace Game {

class IdleGame;

// Creates an opponent with about the home team's rating.
Opponent CreateRandomOpponent(const IdleGame& game);
// Picks nine cards for an opponent, with at least one pitcher. Their rarities depend on the home
// team's rank.
std::vector<PlayerIndex> PickOpponentCards(const IdleGame& game);

}  // namespace Game
