#pragma once

#include <optional>
#include <vector>

#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// Returns the best nine of the player's cards, in the order of FieldPosition: the best pitcher, the
// best catcher, then the cards with the highest levels.
std::vector<PlayerIndex> FindBestTeam(const IdleGame& game);
// If the new card `card` belongs to the best team, returns a clearly weaker team member whose place
// it can take.
std::optional<PlayerIndex> FindReplacedPlayer(const IdleGame& game, PlayerIndex card);
// Makes the best team the home team, with the best hitters batting first.
void AutoFillTeam(IdleGame& game);

// Cards with a higher priority bat earlier.
int GetBattingPriority(const IdleGame& game, PlayerIndex card);

}  // namespace Game
