#pragma once

#include "game/idle/opponents.h"

namespace Game {

class IdleGame;

// Somebody of about the home team's rating.
Opponent DrawOpponent(const IdleGame& game);
// His team: nine cards of the rarities that the home team's rank asks for, one pitcher at least.
std::vector<PlayerIndex> DrawOpponentTeam(const IdleGame& game);

}  // namespace Game
