/*
 * Puts the current opponent together from three places: the saved game holds the colours, the
 * ticket price holds the power, and the rest stays in memory. Setting an opponent writes to all
 * three.
 */
#include "game/idle/opponents.h"

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/ticket_price.h"

namespace Game {

namespace {

// Don't correct the spelling, or the game can't read older saved games.
constexpr std::string_view coloursKey = "IdleGameManager_CurrentOppponentTeamColours";

}  // namespace

Opponent Opponents::GetOpponent() const {
  Opponent opponent = opponent_;
  // Colours and power can be changed without SetOpponent, so the copies in `opponent_` may be
  // outdated and are replaced here.
  opponent.colours = GetOpponentColours();
  opponent.power = ticketPrice_.GetOpponentPower();
  return opponent;
}

void Opponents::SetOpponent(const Opponent& opponent) {
  opponent_ = opponent;
  SetOpponentColours(opponent.colours);
  ticketPrice_.SetOpponentPower(opponent.power);
}

TeamColours Opponents::GetOpponentColours() const {
  // Without saved colours, the opponent wears those of Team3.
  return ReadSavedEnumeration(host_.GetSaveGameManager(), coloursKey, TeamColours::Team3);
}

void Opponents::SetOpponentColours(TeamColours colours) {
  host_.GetSaveGameManager().SetEnumeration(coloursKey, colours);
}

}  // namespace Game
