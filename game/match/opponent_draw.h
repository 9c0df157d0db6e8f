#pragma once

#include "game/idle/opponents.h"

namespace Game {

class IdleGameManager;

// Somebody of about the home team's rating.
Opponent DrawOpponent(const IdleGameManager& game);
// His team: nine cards of the rarities that the home team's rank asks for, one pitcher at least.
std::vector<PlayerIndex> DrawOpponentTeam(const IdleGameManager& game);

}  // namespace Game
