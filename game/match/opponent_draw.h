#pragma once

#include "game/idle/opponents.h"

namespace Game {

class IdleGame;

// Somebody of about the home team's rating.
Opponent DrawOpponent(const IdleGame& game);
// His team: nine cards of the rarities that the home team's rank asks for, one pitcher at least.
std::vector<PlayerIndex> DrawOpponentTeam(const IdleGame& game);

// Since a team was drawn, somebody of it may have joined the player's club. Others take his place:
// before the team comes on, and before a menu shows it.
bool HasLostPlayers(const IdleGame& game, const std::vector<PlayerIndex>& team);
// Whether there were any.
bool ReplaceLostPlayers(const IdleGame& game, std::vector<PlayerIndex>& team);
// Whom the player would meet next, as he is stored.
void RenewNextOpponent(const IdleGame& game);

}  // namespace Game
