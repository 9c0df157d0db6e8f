#include "game/club/team_slots.h"

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/club/cards.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/worlds.h"
#include "game/rules/player_index.h"

namespace Game {

PlayerIndex TeamSlots::GetPlayerInTeam(int index) const {
  // Until the player changes the team, it consists of the first cards that they own. They own
  // enough cards from the start, so the all-rounder is only needed if the tuning data is wrong.
  const std::vector<PlayerIndex>& owned = cards_.GetUnlockedPlayers();
  const bool hasDefaultCard = index >= 0 && index < static_cast<int>(owned.size());
  const PlayerIndex defaultCard =
      hasDefaultCard ? owned[static_cast<std::size_t>(index)] : PlayerIndex::Player_T1_AllRounder_1;
  return ReadSavedEnumeration(host_.GetSaveGameManager(), GetKey(index), defaultCard);
}

void TeamSlots::SetPlayerInTeam(PlayerIndex player, int index) {
  host_.GetSaveGameManager().SetString(GetKey(index), engine::GetEnumerationName(player));
}

bool TeamSlots::PlayerInCurrentTeam(PlayerIndex player) const {
  for (int index = 0; index < slotCount; ++index) {
    if (GetPlayerInTeam(index) == player) {
      return true;
    }
  }
  return false;
}

std::string TeamSlots::GetKey(int index) const {
  return keys_.GetWorldKey("IdleGameManager_TeamPlayerAtIndex_index_", std::to_string(index),
                           worlds_.GetWorld());
}

}  // namespace Game
