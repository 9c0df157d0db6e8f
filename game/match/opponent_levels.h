#pragma once

#include <vector>

#include "game/idle/opponents.h"
#include "game/match/player_stats.h"

namespace Game {

class IdleGame;

// How good each of the opponent's players is, in the order of his cards. It is the same whenever it
// is asked, so menus can tell beforehand who comes.
std::vector<PlayerStats::SkillLevels> DealOpponentLevels(const IdleGame& game,
                                                         const Opponent& opponent);

}  // namespace Game
