#pragma once

#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// Puts the best of all owned cards into the home team: the pitcher and the catcher by their own
// skills, the others by their levels. The best hitters bat first.
void AutoFillTeam(IdleGame& game);

// Who has more of it bats earlier.
int GetBattingPriority(const IdleGame& game, PlayerIndex card);

}  // namespace Game
