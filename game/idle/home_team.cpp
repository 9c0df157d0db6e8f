#include "game/idle/home_team.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/economy/saved_values.h"

namespace Game {

namespace {

constexpr std::string_view hasTeamNameKey = "IdleGameManager_HasTeamNameBeenSetup";
constexpr std::string_view nameKey = "IdleGameManager_customTeamName_";
constexpr std::string_view uniformKey = "IdleGameManager_customUniform_";
constexpr std::string_view previousUniformKey = "IdleGameManager_customPreviousUniform_";
constexpr std::string_view fieldingKey = "IdleGameManager_HomeTeamPlayerPositionFielding_";
constexpr std::string_view battingKey = "IdleGameManager_HomeTeamPlayerPositionBatting_";
constexpr std::string_view opponentColoursKey = "IdleGameManager_CurrentOppponentTeamColours";

constexpr std::string_view givenName = "guest_";

int ToUniform(int stored) {
  const int last = static_cast<int>(engine::GetEnumerationValues<TeamColours>().back());
  return stored >= 0 && stored <= last ? stored : 0;
}

}  // namespace

std::string HomeTeam::GetTeamKey(std::string_view purpose) const {
  return std::string(purpose) + std::to_string(worlds_.GetWorld());
}

std::string HomeTeam::GetPositionKey(std::string_view purpose, PlayerIndex player) const {
  return GetTeamKey(purpose) + "_" + engine::GetEnumerationName(player);
}

std::string HomeTeam::GetHomeTeamName() const {
  return ReadSavedString(teamHost_.GetSaveGameManager(), GetTeamKey(nameKey));
}

void HomeTeam::SetHomeTeamName(const std::string& name) {
  teamHost_.GetSaveGameManager().SetString(GetTeamKey(nameKey), name);
}

void HomeTeam::GiveFirstTeamName() {
  Brumbold::SaveGameManager& saves = teamHost_.GetSaveGameManager();
  if (ReadSavedBoolean(saves, hasTeamNameKey, false)) {
    return;
  }
  saves.SetBoolean(hasTeamNameKey, true);
  constexpr int digits = 6;
  std::string name(givenName);
  for (int digit = 0; digit < digits; ++digit) {
    name += std::to_string(engine::GetService<engine::Random>().Range(0, 10));
  }
  SetHomeTeamName(name);
}

bool HomeTeam::HasGivenTeamName() const {
  return GetHomeTeamName().starts_with(givenName);
}

int HomeTeam::GetHomeCustomUniform() const {
  return ToUniform(ReadSavedInt(teamHost_.GetSaveGameManager(), GetTeamKey(uniformKey), 0));
}

void HomeTeam::SetHomeCustomUniform(int index) {
  teamHost_.GetSaveGameManager().SetInt(GetTeamKey(uniformKey), index);
}

int HomeTeam::GetHomePreviousCustomUniform() const {
  return ToUniform(ReadSavedInt(teamHost_.GetSaveGameManager(), GetTeamKey(previousUniformKey), 0));
}

void HomeTeam::SetHomePreviousCustomUniform(int index) {
  teamHost_.GetSaveGameManager().SetInt(GetTeamKey(previousUniformKey), index);
}

TeamColours HomeTeam::GetOpponentColours() const {
  return ReadSavedEnumeration(teamHost_.GetSaveGameManager(), opponentColoursKey,
                              TeamColours::Team3);
}

void HomeTeam::SetOpponentColours(TeamColours colours) {
  teamHost_.GetSaveGameManager().SetEnumeration(opponentColoursKey, colours);
}

int HomeTeam::GetPosition(std::string_view purpose, PlayerIndex player) const {
  const std::vector<PlayerIndex>& owned = cards_.GetUnlockedPlayers();
  const auto found = std::find(owned.begin(), owned.end(), player);
  const int byDefault = found == owned.end() ? -1 : static_cast<int>(found - owned.begin());
  const int stored =
      ReadSavedInt(teamHost_.GetSaveGameManager(), GetPositionKey(purpose, player), byDefault);
  return stored >= 0 && stored < TeamSlots::slotCount ? stored : byDefault;
}

FieldPosition HomeTeam::GetPlayerFieldingPosition(PlayerIndex player) const {
  return static_cast<FieldPosition>(GetPosition(fieldingKey, player));
}

void HomeTeam::SetPlayerFieldingPosition(PlayerIndex player, FieldPosition position) {
  teamHost_.GetSaveGameManager().SetInt(GetPositionKey(fieldingKey, player),
                                        static_cast<int>(position));
}

int HomeTeam::GetPlayerBattingPosition(PlayerIndex player) const {
  return GetPosition(battingKey, player);
}

void HomeTeam::SetPlayerBattingPosition(PlayerIndex player, int slot) {
  teamHost_.GetSaveGameManager().SetInt(GetPositionKey(battingKey, player), slot);
}

template <typename Position, typename Getter>
PlayerIndex HomeTeam::FindInTeam(Position position, Getter getPosition) const {
  for (const PlayerIndex player : engine::GetEnumerationValues<PlayerIndex>()) {
    if (slots_.PlayerInCurrentTeam(player) && (this->*getPosition)(player) == position) {
      return player;
    }
  }
  return PlayerIndex::Player_T1_AllRounder_1;
}

PlayerIndex HomeTeam::GetPlayerAtFieldingPosition(FieldPosition position) const {
  return FindInTeam(position, &HomeTeam::GetPlayerFieldingPosition);
}

PlayerIndex HomeTeam::GetPlayerAtBattingPosition(int slot) const {
  return FindInTeam(slot, &HomeTeam::GetPlayerBattingPosition);
}

PlayerIndex HomeTeam::GetPlayerOfBest(PlayerArchetype archetype, Skill skill) const {
  PlayerIndex best = PlayerIndex::Player_T1_Pitcher_1;
  int bestLevel = -1;
  for (const PlayerIndex player : engine::GetEnumerationValues<PlayerIndex>()) {
    const engine::Ref<MetaDataStorageIdlePlayers> row = cards_.GetPlayer(player);
    if (!row || row->playerArchetype != archetype || !cards_.GetPlayerUnlocked(player)) {
      continue;
    }
    if (const int level = skills_.GetSkillLevel(player, skill); level >= bestLevel) {
      best = player;
      bestLevel = level;
    }
  }
  return best;
}

}  // namespace Game
