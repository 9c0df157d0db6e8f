#include "game/idle/home_team.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/club/cards.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/economy_host.h"
#include "game/economy/worlds.h"
#include "game/rules/player_index.h"

namespace Game {

namespace {

constexpr std::string_view hasTeamNameKey = "IdleGameManager_HasTeamNameBeenSetup";
constexpr std::string_view nameKey = "IdleGameManager_customTeamName_";
constexpr std::string_view uniformKey = "IdleGameManager_customUniform_";
constexpr std::string_view previousUniformKey = "IdleGameManager_customPreviousUniform_";
constexpr std::string_view fieldingKey = "IdleGameManager_HomeTeamPlayerPositionFielding_";
constexpr std::string_view battingKey = "IdleGameManager_HomeTeamPlayerPositionBatting_";

constexpr std::string_view generatedPrefix = "guest_";
// In UTF-16 code units.
constexpr std::size_t minNameLength = 2;
constexpr std::size_t maxNameLength = 39;

const int lastUniform = static_cast<int>(engine::GetEnumerationValues<TeamColours>().back());

}  // namespace

std::string HomeTeam::GetTeamKey(std::string_view purpose) const {
  return std::string(purpose) + std::to_string(worlds_.GetWorld());
}

std::string HomeTeam::GetPositionKey(std::string_view purpose, PlayerIndex player) const {
  return GetTeamKey(purpose) + "_" + engine::GetEnumerationName(player);
}

bool HomeTeam::IsValidTeamName(std::string_view name) {
  const std::size_t length = engine::ToUtf16(name).size();
  return length >= minNameLength && length <= maxNameLength && engine::Trim(name) == name &&
         std::none_of(name.begin(), name.end(),
                      [](char byte) { return static_cast<unsigned char>(byte) < ' '; });
}

std::string HomeTeam::GetHomeTeamName() const {
  for (int world = worlds_.GetWorld(); world >= 0; --world) {
    // Remove spaces around the name, because older versions saved them.
    std::string name(engine::Trim(
        ReadSavedString(host_.GetSaveGameManager(), std::string(nameKey) + std::to_string(world))));
    if (IsValidTeamName(name)) {
      return name;
    }
  }
  return {};
}

void HomeTeam::SetHomeTeamName(const std::string& name) {
  host_.GetSaveGameManager().SetString(GetTeamKey(nameKey), name);
}

void HomeTeam::GenerateTeamName() {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  if (ReadSavedBoolean(saves, hasTeamNameKey, false) && !GetHomeTeamName().empty()) {
    return;
  }
  saves.SetBoolean(hasTeamNameKey, true);
  constexpr int digits = 6;
  std::string name(generatedPrefix);
  for (int digit = 0; digit < digits; ++digit) {
    name += std::to_string(engine::GetService<engine::Random>().Range(0, 10));
  }
  SetHomeTeamName(name);
}

bool HomeTeam::HasGeneratedTeamName() const {
  return GetHomeTeamName().starts_with(generatedPrefix);
}

int HomeTeam::GetHomeCustomUniform() const {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  for (int world = worlds_.GetWorld(); world >= 0; --world) {
    const std::string key = std::string(uniformKey) + std::to_string(world);
    if (saves.HasKey(key)) {
      return ReadSavedInt(saves, key, 0, 0, lastUniform);
    }
  }
  return 0;
}

void HomeTeam::SetHomeCustomUniform(int index) {
  host_.GetSaveGameManager().SetInt(GetTeamKey(uniformKey), index);
}

int HomeTeam::GetHomePreviousCustomUniform() const {
  const int previous =
      ReadSavedInt(host_.GetSaveGameManager(), GetTeamKey(previousUniformKey), 0, 0, lastUniform);
  // Never return the present uniform, because the team wears the previous one when the opponent has
  // the colours of the present one.
  const int present = GetHomeCustomUniform();
  return previous != present ? previous : (present + 1) % (lastUniform + 1);
}

void HomeTeam::SetHomePreviousCustomUniform(int index) {
  host_.GetSaveGameManager().SetInt(GetTeamKey(previousUniformKey), index);
}

int HomeTeam::GetPosition(std::string_view purpose, PlayerIndex player) const {
  const std::vector<PlayerIndex>& owned = cards_.GetUnlockedPlayers();
  const auto found = std::find(owned.begin(), owned.end(), player);
  const std::ptrdiff_t place = found - owned.begin();
  // Only the first nine cards have a default place, because only nine can play.
  const int byDefault =
      found != owned.end() && place < TeamSlots::slotCount ? static_cast<int>(place) : -1;
  const int stored = ReadSavedInt(host_.GetSaveGameManager(), GetPositionKey(purpose, player),
                                  byDefault, -1, TeamSlots::slotCount);
  return stored >= 0 && stored < TeamSlots::slotCount ? stored : byDefault;
}

FieldPosition HomeTeam::GetPlayerFieldingPosition(PlayerIndex player) const {
  return static_cast<FieldPosition>(GetPosition(fieldingKey, player));
}

void HomeTeam::SetPlayerFieldingPosition(PlayerIndex player, FieldPosition position) {
  host_.GetSaveGameManager().SetInt(GetPositionKey(fieldingKey, player),
                                    static_cast<int>(position));
}

int HomeTeam::GetPlayerBattingPosition(PlayerIndex player) const {
  return GetPosition(battingKey, player);
}

void HomeTeam::SetPlayerBattingPosition(PlayerIndex player, int slot) {
  host_.GetSaveGameManager().SetInt(GetPositionKey(battingKey, player), slot);
}

std::vector<int> HomeTeam::AssignPlaces(std::string_view purpose,
                                        const std::vector<PlayerIndex>& cards) const {
  std::vector<int> places;
  std::vector<int> free;
  for (const PlayerIndex card : cards) {
    places.push_back(GetPosition(purpose, card));
  }
  for (int place = 0; place < TeamSlots::slotCount; ++place) {
    if (std::find(places.begin(), places.end(), place) == places.end()) {
      free.push_back(place);
    }
  }
  for (auto place = places.begin(); place != places.end(); ++place) {
    const bool isTaken = std::find(places.begin(), place, *place) != place;
    if ((isTaken || *place < 0) && !free.empty()) {
      *place = free.back();
      free.pop_back();
    }
  }
  return places;
}

std::vector<FieldPosition> HomeTeam::AssignFieldPositions(
    const std::vector<PlayerIndex>& cards) const {
  std::vector<FieldPosition> positions;
  for (const int place : AssignPlaces(fieldingKey, cards)) {
    positions.push_back(static_cast<FieldPosition>(place));
  }
  return positions;
}

void HomeTeam::RepairLineUp() {
  const auto contains = [](const std::vector<PlayerIndex>& cards, PlayerIndex card) {
    return std::find(cards.begin(), cards.end(), card) != cards.end();
  };
  const std::vector<PlayerIndex> owned = cards_.GetUnlockedPlayers();
  std::vector<PlayerIndex> team;
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    PlayerIndex card = slots_.GetPlayerInTeam(slot);
    if (!contains(owned, card) || contains(team, card)) {
      const auto substitute = std::find_if(owned.begin(), owned.end(), [this](PlayerIndex other) {
        return !slots_.PlayerInCurrentTeam(other);
      });
      if (substitute != owned.end()) {
        card = *substitute;
      }
    }
    slots_.SetPlayerInTeam(card, slot);
    team.push_back(card);
  }
  for (const std::string_view purpose : {fieldingKey, battingKey}) {
    const std::vector<int> places = AssignPlaces(purpose, team);
    for (std::size_t index = 0; index < team.size(); ++index) {
      host_.GetSaveGameManager().SetInt(GetPositionKey(purpose, team[index]), places[index]);
    }
  }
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
