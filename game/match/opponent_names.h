#pragma once

#include <vector>

#include "game/rules/enums.h"

namespace Game {

class Cards;

// Returns the card whose name the opponent `card` of this team has. That is the card itself, unless
// the player owns it. Then it is a similar card that neither of them has, because a batter who has
// the same name as one of the player's team would be confusing.
PlayerIndex FindCardWithOpponentName(const Cards& cards, const std::vector<PlayerIndex>& team,
                                     PlayerIndex card);

}  // namespace Game
