#include "game/match/home_team_manager.h"

#include <algorithm>

#include "engine/base/object_heap.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/economy/saved_values.h"
#include "game/idle/idle_game_manager.h"
#include "game/match/field_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"

namespace Game {

ENGINE_REGISTER_TYPE(HomeTeamManager);

namespace {

constexpr std::string_view setFirstPositionsKey = "SetFirstPlayerPositions";

// Each position once: whoever comes first keeps a position that several want. Cards of another
// world have none, and take what is left.
void ShareOutPositions(std::vector<FieldPosition>& positions) {
  std::vector<FieldPosition> free;
  for (const std::int64_t value : engine::GetEnumerationTable<FieldPosition>().GetValues()) {
    if (std::find(positions.begin(), positions.end(), static_cast<FieldPosition>(value)) ==
        positions.end()) {
      free.push_back(static_cast<FieldPosition>(value));
    }
  }
  for (auto position = positions.begin(); position != positions.end(); ++position) {
    const bool isTaken = std::find(positions.begin(), position, *position) != position;
    if ((isTaken || static_cast<int>(*position) < 0) && !free.empty()) {
      *position = free.back();
      free.pop_back();
    }
  }
}

}  // namespace

void HomeTeamManager::Setup(const engine::Ref<FieldManager>& field, TeamColours colours) {
  TeamManager::Setup(field, colours);
  Brumbold::SaveGameManager& saves = field->GetSaveGameManager();
  if (!ReadSavedBoolean(saves, setFirstPositionsKey, false)) {
    AssignFirstPositions();
    saves.SetBoolean(setFirstPositionsKey, true);
  }
  SpawnPlayers();
}

void HomeTeamManager::AssignFirstPositions() {
  IdleGameManager& game = *GetField().GetGameManager();
  assigned_.clear();
  for (int place = 0; place < TeamCount; ++place) {
    const PlayerIndex card = game.GetPlayerAtBattingPosition(place);
    const FieldPosition position = GetAssignedFieldPosition(game.GetPlayer(card)->playerArchetype);
    game.SetPlayerFieldingPosition(card, position);
    game.SetPlayerInTeam(card, place);
    assigned_.push_back(position);
  }
}

bool HomeTeamManager::PlayersContainPosition(FieldPosition position) const {
  return std::find(assigned_.begin(), assigned_.end(), position) != assigned_.end();
}

bool HomeTeamManager::CanNotUsePosition(FieldPosition position) const {
  return position == FieldPosition::Pitcher || position == FieldPosition::Catcher;
}

BattingLineUp& HomeTeamManager::GetLineUp() const {
  return *GetField().GetHomeLineUp();
}

void HomeTeamManager::SpawnPlayers() {
  if (players_.empty() && !IsSpawning()) {
    ReadTeam();
    SetTeamColours(GetField().GetGameManager()->GetCustomisationProfile().GetCustomColours());
  }
  EndExit();
  TeamManager::SpawnPlayers();
}

void HomeTeamManager::ReadTeam() {
  IdleGameManager& game = *GetField().GetGameManager();
  battingOrderCards_.clear();
  for (int slot = 0; slot < TeamCount; ++slot) {
    battingOrderCards_.push_back(game.GetPlayerInTeam(slot));
  }
  std::stable_sort(battingOrderCards_.begin(), battingOrderCards_.end(),
                   [&game](PlayerIndex first, PlayerIndex second) {
                     return game.GetPlayerBattingPosition(first) <
                            game.GetPlayerBattingPosition(second);
                   });
  fieldPositions_.clear();
  for (int place = 0; place < TeamCount; ++place) {
    const PlayerIndex card = battingOrderCards_[static_cast<std::size_t>(place)];
    game.SetPlayerBattingPosition(card, place);
    fieldPositions_.push_back(game.GetPlayerFieldingPosition(card));
  }
  ShareOutPositions(fieldPositions_);
}

void HomeTeamManager::SpawnPlayer(int index) {
  const std::size_t place = static_cast<std::size_t>(index);
  const PlayerReference player = CreatePlayer(battingOrderCards_[place], index);
  player->SetFieldPosition(fieldPositions_[place]);
  player->SetBasePosition();
  player->outfit.Update(*player);
  players_.insert(players_.begin() + static_cast<std::ptrdiff_t>(std::min(place, players_.size())),
                  player);
}

void HomeTeamManager::StartGame(TurnState turn) {
  battingOrder_ = players_;
  TeamManager::StartGame(turn);
}

void HomeTeamManager::SendToExit(bool won) {
  GetField().GetGameManager()->SetHomePreviousCustomUniform(static_cast<int>(GetTeamColours()));
  TeamManager::SendToExit(won);
}

void HomeTeamManager::ExitPlayer(const PlayerReference& player) {
  RemovePlayer(*player);
  engine::Destroy(player->GetSceneObject());
  TeamManager::ExitPlayer(player);
}

void HomeTeamManager::OnFrame() {
  if (IsExiting() && AllPlayersExited() && GetField().GetAwayTeam()->AllPlayersExited()) {
    SpawnPlayers();
  }
}

TeamManager::PlayerReference HomeTeamManager::GetPlayer(PlayerIndex card) const {
  for (const PlayerReference& player : players_) {
    if (player->GetPlayerIndex() == card) {
      return player;
    }
  }
  return {};
}

PlayerIndex HomeTeamManager::GetPlayerAtField(FieldPosition position) const {
  return GetField().GetGameManager()->GetPlayerAtFieldingPosition(position);
}

void HomeTeamManager::UpdateBattingPosition() {
  IdleGameManager& game = *GetField().GetGameManager();
  // Those of the last match have gone.
  std::erase_if(battingOrder_, [](const PlayerReference& player) { return !player; });
  std::stable_sort(battingOrder_.begin(), battingOrder_.end(),
                   [&game](const PlayerReference& first, const PlayerReference& second) {
                     return game.GetPlayerBattingPosition(first->GetPlayerIndex()) <
                            game.GetPlayerBattingPosition(second->GetPlayerIndex());
                   });
  for (std::size_t place = 0; place < battingOrder_.size(); ++place) {
    battingOrder_[place]->SetBattingLineUpPosition(static_cast<int>(place));
  }
  game.LogDesignEvent({"Game Info", "Batting Order Changed"});
}

void HomeTeamManager::SetUpdatePlayerPositions(bool update) {
  if (update) {
    GetField().GetGameManager()->LogDesignEvent({"Game Info", "Field Positions Changed"});
  }
  updatePlayerPositions_ = update && IsFielding();
}

void HomeTeamManager::UpdateFielderPositions() {
  updatePlayerPositions_ = false;
  std::vector<FieldPosition> positions;
  for (const PlayerReference& player : players_) {
    positions.push_back(
        GetField().GetGameManager()->GetPlayerFieldingPosition(player->GetPlayerIndex()));
  }
  ShareOutPositions(positions);
  for (std::size_t index = 0; index < players_.size(); ++index) {
    if (players_[index]->GetFieldPosition() != positions[index]) {
      players_[index]->SetFieldPosition(positions[index]);
    }
  }
  SendTeamToPosition();
  GetPlayer(FieldPosition::Pitcher)->hands.GiveBall();
}

}  // namespace Game
