#pragma once

#include <vector>

#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// The best nine of all owned cards, by the values of FieldPosition: the pitcher and the catcher by
// their own skills, the others by their levels.
std::vector<PlayerIndex> FindBestTeam(const IdleGame& game);
// Puts them into the home team. The best hitters bat first.
void AutoFillTeam(IdleGame& game);

// Who has more of it bats earlier.
int GetBattingPriority(const IdleGame& game, PlayerIndex card);

}  // namespace Game
