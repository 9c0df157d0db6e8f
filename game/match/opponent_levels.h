#pragma once

#include <vector>

#include "game/idle/opponents.h"
#include "game/match/player_stats.h"

namespace Game {

class IdleGame;

// Returns the skill levels of the opponent's team, in the order of its cards. The cards share the
// levels that the opponent's power adds to their starting levels at random.
std::vector<PlayerStats::SkillLevels> CalculateOpponentLevels(const IdleGame& game,
                                                              const Opponent& opponent);

}  // namespace Game
