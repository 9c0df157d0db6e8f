#pragma once

#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// Makes the best nine of the player's cards the home team: the best pitcher, the best catcher, then
// the cards with the highest levels. The best hitters bat first.
void AutoFillTeam(IdleGame& game);

// Cards with a higher priority bat earlier.
int GetBattingPriority(const IdleGame& game, PlayerIndex card);

}  // namespace Game
