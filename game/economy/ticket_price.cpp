#include "game/economy/ticket_price.h"

#include <algorithm>

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/tuning_tables.h"

namespace Game {

namespace {

// Don't correct the spelling, or the game can't read older saved games.
constexpr std::string_view opponentPowerKey = "IdleGameManager_CurrentOppponentTotalPower";

}  // namespace

int TicketPrice::GetOpponentPower() const {
  return ReadSavedInt(host_.GetSaveGameManager(), opponentPowerKey,
                      tables_.GetGameGlobals()->oppPowerBaseline, 0, maxOpponentPower);
}

void TicketPrice::SetOpponentPower(int power) {
  host_.GetSaveGameManager().SetInt(opponentPowerKey, power);
}

double TicketPrice::GetGameValue(int opponentPower) const {
  const MetaDataStorageIdleGameGlobals& globals = *tables_.GetGameGlobals();
  // Use an integer division, so that the price only rises when `opponentPower` reaches the next
  // multiple of `oppPowerBaseline`.
  const int multiple = globals.oppPowerBaseline > 0 ? opponentPower / globals.oppPowerBaseline : 0;
  return globals.baseTicketValue * std::max(1, multiple);
}

}  // namespace Game
