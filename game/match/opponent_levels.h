#pragma once

#include <vector>

#include "game/idle/opponents.h"
#include "game/match/player_stats.h"

namespace Game {

class IdleGame;

// Returns the skill levels of the opponent's team, in the order of its cards. They are always the
// same for the same opponent, so that menus can show them before the match.
std::vector<PlayerStats::SkillLevels> CalculateOpponentLevels(const IdleGame& game,
                                                              const Opponent& opponent);

}  // namespace Game
