#pragma once

#include <vector>

#include "game/rules/enums.h"

namespace Game {

class IdleGameManager;

// Nine cards of the rarities that the home team's rank asks for, one pitcher at least.
std::vector<PlayerIndex> DrawOpponentTeam(const IdleGameManager& game);

}  // namespace Game
