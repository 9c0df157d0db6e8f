#pragma once

#include "game/idle/opponents.h"

namespace Game {

class IdleGame;

// Creates an opponent with about the home team's rating.
Opponent CreateRandomOpponent(const IdleGame& game);
// Picks nine cards for an opponent, with at least one pitcher. Their rarities depend on the home
// team's rank.
std::vector<PlayerIndex> PickOpponentCards(const IdleGame& game);

// Whether any card of the opponent's team must be replaced, because the player has won it or uses
// it. Call ReplaceUnavailableCards before the team enters the field, and before a menu shows the
// team.
bool HasUnavailableCards(const IdleGame& game, const std::vector<PlayerIndex>& team);
// Replaces the unavailable cards in `team`. Returns whether the team has changed.
bool ReplaceUnavailableCards(const IdleGame& game, std::vector<PlayerIndex>& team);
// Replaces unavailable cards in the stored team of the next opponent.
void UpdateNextOpponentTeam(const IdleGame& game);

}  // namespace Game
