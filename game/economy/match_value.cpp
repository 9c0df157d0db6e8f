/*
 * Derives the ticket price from the opponent's saved power. The power is saved as given, and its
 * range from 0 to maxPower is applied when it is read.
 */
#include "game/economy/match_value.h"

#include <algorithm>

#include "framework/persistence/save/save_game_manager.h"
#include "game/economy/economy_host.h"
#include "game/economy/saved_values.h"
#include "game/economy/tuning_tables.h"

namespace Game {

namespace {

constexpr std::string_view opponentPowerKey = "IdleGameManager_CurrentOppponentTotalPower";

}  // namespace

int MatchValue::GetOpponentPower() const {
  return ReadSavedInt(host_.GetSaveGameManager(), opponentPowerKey,
                      tables_.GetGameGlobals()->oppPowerBaseline, 0, maxPower);
}

void MatchValue::SetOpponentPower(int power) {
  host_.GetSaveGameManager().SetInt(opponentPowerKey, power);
}

double MatchValue::GetGameValue(int opponentPower) const {
  const MetaDataStorageIdleGameGlobals& globals = *tables_.GetGameGlobals();
  // Use an integer division, so that the price only rises at whole multiples of the baseline.
  const int multiple = globals.oppPowerBaseline > 0 ? opponentPower / globals.oppPowerBaseline : 0;
  // With a baseline of 100 and a base value of 5, a power of 250 gives 2 * 5 = 10. A power of 50
  // gives 0, which is raised to 1, so the price is 5.
  return globals.baseTicketValue * std::max(1, multiple);
}

}  // namespace Game
