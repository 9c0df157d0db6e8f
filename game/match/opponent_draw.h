#pragma once

#include "game/idle/opponents.h"

namespace Game {

class IdleGame;

// Draws an opponent with about the home team's rating.
Opponent DrawOpponent(const IdleGame& game);
// Draws a team for an opponent: nine cards of the rarities that the home team's rank asks for, with
// at least one pitcher.
std::vector<PlayerIndex> DrawOpponentTeam(const IdleGame& game);

// Since the opponent's team was drawn, the player may have won some of its cards. These must be
// replaced before the team comes on, and before a menu shows it.
bool HasLostPlayers(const IdleGame& game, const std::vector<PlayerIndex>& team);
// Returns whether any card was replaced.
bool ReplaceLostPlayers(const IdleGame& game, std::vector<PlayerIndex>& team);
// Replaces lost players in the stored team of the next opponent.
void RenewNextOpponent(const IdleGame& game);

}  // namespace Game
