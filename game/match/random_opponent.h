#pragma once

#include "game/idle/opponents.h"

namespace Game {

class IdleGame;

// Creates an opponent with about the home team's rating.
Opponent CreateRandomOpponent(const IdleGame& game);
// Picks the cards for an opponent: nine cards of the rarities that the home team's rank asks for,
// with at least one pitcher.
std::vector<PlayerIndex> PickOpponentCards(const IdleGame& game);

// Whether any card of the opponent's team must be replaced, because the player has won it or uses
// it. Replace such cards before the team comes on, and before a menu shows it.
bool HasUnavailableCards(const IdleGame& game, const std::vector<PlayerIndex>& team);
// Returns whether any card was replaced.
bool ReplaceUnavailableCards(const IdleGame& game, std::vector<PlayerIndex>& team);
// Replaces unavailable cards in the stored team of the next opponent.
void UpdateNextOpponentTeam(const IdleGame& game);

}  // namespace Game
