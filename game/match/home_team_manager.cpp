/*
 * Brings the player's chosen team onto the field and keeps it in step with later menu changes.
 * Each spawn first copies cards and positions from the stored team into two parallel vectors,
 * which SpawnPlayer then indexes by batting place, so ReadTeam has to run before the base class
 * spawns anybody. StartGame copies the players into a separate batting order, which can be sorted
 * again without moving anybody in players_. New positions wait behind a flag until
 * UpdateFielderPositions applies them. When both teams have left, OnFrame starts the next spawn.
 */
#include "game/match/home_team_manager.h"

#include <algorithm>
#include <functional>

#include "engine/base/object_heap.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/club/cards.h"
#include "game/economy/worlds.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/home_team.h"
#include "game/idle/idle_game.h"
#include "game/match/field_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"

namespace Game {

ENGINE_REGISTER_TYPE(HomeTeamManager);

namespace {

constexpr std::string_view setFirstPositionsKey = "SetFirstPlayerPositions";

// Returns the key of a flag in the saved game. The flag tells whether the team of this world
// (stadium) has already been given its first fielding positions.
std::string GetFirstPositionsKey(int world) {
  // World 0 uses the bare key, and the others add their number: world 2 gives
  // "SetFirstPlayerPositions_2". Changing this format would make existing saves lose their flags,
  // and their teams would be given first positions again.
  const std::string key(setFirstPositionsKey);
  return world == 0 ? key : key + "_" + std::to_string(world);
}

}  // namespace

void HomeTeamManager::Setup(const engine::Ref<FieldManager>& field, TeamColours colours) {
  TeamManager::Setup(field, colours);
  SpawnPlayers();
}

void HomeTeamManager::AssignFirstPositions() {
  IdleGame& game = *GetField().GetGame();
  // PlayersContainPosition searches this list, so entries from an earlier run would make free
  // positions look taken.
  assignedPositions_.clear();
  for (int place = 0; place < TeamCount; ++place) {
    const PlayerIndex card = game.homeTeam->GetPlayerAtBattingPosition(place);
    // This returns a position that isn't in assignedPositions_ yet.
    const FieldPosition position =
        GetAssignedFieldPosition(game.cards->GetPlayer(card)->playerArchetype);
    // Record the position before the next card is handled, or two cards could get the same one.
    assignedPositions_.push_back(position);
    game.homeTeam->SetPlayerFieldingPosition(card, position);
  }
}

bool HomeTeamManager::PlayersContainPosition(FieldPosition position) const {
  return std::find(assignedPositions_.begin(), assignedPositions_.end(), position) !=
         assignedPositions_.end();
}

bool HomeTeamManager::CanNotUsePosition(FieldPosition position) const {
  return position == FieldPosition::Pitcher || position == FieldPosition::Catcher;
}

BattingLineUp& HomeTeamManager::GetLineUp() const {
  return *GetField().GetHomeLineUp();
}

void HomeTeamManager::SpawnPlayers() {
  EndExit();
  ReadTeam();
  SetTeamColours(GetField().GetGame()->customisation->GetCustomColours());
  TeamManager::SpawnPlayers();
}

void HomeTeamManager::ReadTeam() {
  // A pending change needs no separate step here, because the positions read below already include
  // it.
  updatePlayerPositions_ = false;
  IdleGame& game = *GetField().GetGame();
  game.homeTeam->RepairLineUp();
  const std::string firstPositionsKey = GetFirstPositionsKey(game.worlds->GetWorld());
  // This happens once per world. Afterwards the flag protects the positions that the player has
  // chosen from being overwritten.
  if (!ReadSavedBoolean(game.GetSaveGameManager(), firstPositionsKey, false)) {
    AssignFirstPositions();
    game.GetSaveGameManager().SetBoolean(firstPositionsKey, true);
  }
  // Both vectors are refilled together, so that the same index means the same card in each.
  battingOrderCards_.clear();
  fieldPositions_.clear();
  for (int place = 0; place < TeamCount; ++place) {
    const PlayerIndex card = game.homeTeam->GetPlayerAtBattingPosition(place);
    battingOrderCards_.push_back(card);
    fieldPositions_.push_back(game.homeTeam->GetPlayerFieldingPosition(card));
  }
}

void HomeTeamManager::SpawnPlayer(int battingPlace) {
  const auto index = static_cast<std::size_t>(battingPlace);
  const PlayerReference player = CreatePlayer(battingOrderCards_[index], battingPlace);
  player->SetFieldPosition(fieldPositions_[index]);
  player->SetBasePosition();
  player->PrepareForTurn();
  // Keep the team members in batting order.
  const auto playerCount = static_cast<int>(players_.size());
  // The limit keeps the insertion point inside the vector when earlier places are still missing:
  // place 5 with three players present goes to index 3, the end.
  players_.insert(players_.begin() + std::min(battingPlace, playerCount), player);
}

void HomeTeamManager::StartGame(TurnState turn) {
  battingOrder_ = players_;
  // The player may have changed the order while the team was entering the field.
  SortBattingOrder();
  TeamManager::StartGame(turn);
}

void HomeTeamManager::SendToExit(bool won) {
  GetField().GetGame()->homeTeam->SetHomePreviousCustomUniform(static_cast<int>(GetTeamColours()));
  TeamManager::SendToExit(won);
}

void HomeTeamManager::ExitPlayer(const PlayerReference& player) {
  // Take the player out of the team while the object still exists, because the reference is used
  // once more to destroy it.
  RemovePlayer(*player);
  engine::Destroy(player->GetSceneObject());
}

void HomeTeamManager::OnFrame() {
  // Waiting for both teams keeps the home team from spawning while opponents are still walking
  // off.
  if (AllPlayersExited() && GetField().GetAwayTeam()->AllPlayersExited()) {
    SpawnPlayers();
  }
}

TeamManager::PlayerReference HomeTeamManager::GetPlayer(PlayerIndex card) const {
  for (const PlayerReference& player : players_) {
    if (player->GetPlayerIndex() == card) {
      return player;
    }
  }
  // An empty reference means that the card isn't on the field, for example because it joined the
  // team after the last spawn.
  return {};
}

PlayerIndex HomeTeamManager::GetPlayerAtField(FieldPosition position) const {
  return GetField().GetGame()->homeTeam->GetPlayerAtFieldingPosition(position);
}

void HomeTeamManager::UpdateBattingPosition() {
  SortBattingOrder();
  GetField().GetGame()->LogDesignEvent({"Game Info", "Batting Order Changed"});
}

void HomeTeamManager::SortBattingOrder() {
  // Team members from the last match may have been destroyed.
  std::erase_if(battingOrder_, [](const PlayerReference& player) { return !player; });
  const HomeTeam& team = *GetField().GetGame()->homeTeam;
  const auto getChosenPlace = [&team](const PlayerReference& player) {
    return team.GetPlayerBattingPosition(player->GetPlayerIndex());
  };
  // Sorts by the chosen place, not by the current one: players with the places 2, 0 and 1 end up
  // as second, third, first.
  std::ranges::stable_sort(battingOrder_, std::ranges::less(), getChosenPlace);
}

void HomeTeamManager::SetUpdatePlayerPositions(bool update) {
  if (update) {
    GetField().GetGame()->LogDesignEvent({"Game Info", "Field Positions Changed"});
  }
  // While the team bats, the request is dropped instead of stored. The new positions are then
  // picked up by ReadTeam at the next spawn.
  updatePlayerPositions_ = update && IsFielding();
}

void HomeTeamManager::UpdateFielderPositions() {
  updatePlayerPositions_ = false;
  std::vector<PlayerIndex> cards;
  for (const PlayerReference& player : players_) {
    cards.push_back(player->GetPlayerIndex());
  }
  // The result is matched to players_ by index, so the cards must be passed in the order of
  // players_.
  const std::vector<FieldPosition> positions =
      GetField().GetGame()->homeTeam->AssignFieldPositions(cards);
  for (std::size_t index = 0; index < players_.size(); ++index) {
    if (players_[index]->GetFieldPosition() != positions[index]) {
      players_[index]->SetFieldPosition(positions[index]);
    }
  }
  SendTeamToPosition();
  // Somebody else may be the pitcher now.
  if (const PlayerReference pitcher = GetPlayer(FieldPosition::Pitcher)) {
    pitcher->hands.GiveBall();
  }
}

}  // namespace Game
